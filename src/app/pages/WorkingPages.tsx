import { Link } from 'react-router'
import { kestaniRoutesEnabled } from '../kestaniRoutes'
import { KESTANI_PAGES, MAIN_PAGES } from '../pages'
import './WorkingPages.css'

/** Stands at "/" and "/lobby" until those pages exist: the way to everything that works. */
export function WorkingPages() {
  const pages = (kestaniRoutesEnabled ? [...MAIN_PAGES, ...KESTANI_PAGES] : MAIN_PAGES).filter(
    (page) => page.load && !page.path.includes(':'),
  )
  return (
    <main className="working-pages" data-testid="working-pages">
      <h1>Velmora 304</h1>
      <p>Four players, two teams, one hidden trump.</p>
      <nav>
        {pages.map((page) => (
          <Link key={page.path} to={page.path}>
            {page.name}
          </Link>
        ))}
      </nav>
    </main>
  )
}
