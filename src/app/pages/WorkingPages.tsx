/*
 * Renders a plain start page with three groups of links: to matches, to the player's own pages,
 * and to further pages. Only the sign-in link depends on the session.
 */
import { Link } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { kestaniRoutesEnabled } from '../kestaniRoutes'
import { KESTANI_PAGES, MAIN_PAGES } from '../pages'
import './WorkingPages.css'

/**
 * The order matters, because the first entry is highlighted. Both lead to the match on this
 * device, since neither query names a room.
 */
const MATCHES = [
  { to: '/game', name: 'Play now', text: 'You and three computer players' },
  { to: '/game?mode=practice', name: 'Practice', text: 'With tips and more time to think' },
]

/** Reached from elsewhere: above, out of another page, or by the system itself. */
const NOT_LISTED = ['/game', '/play', '/profile', '/signin', '/launch', '/signin/phone', '/auth/native-callback']

/** Stands at "/" until the landing page exists: the way to a match first, then to everything else that works. */
export function WorkingPages() {
  // Every status except `authenticated` shows the sign-in link, so it is also there while the
  // session is not yet known to be signed in.
  const { status } = useAuth()
  const others = (kestaniRoutesEnabled ? [...MAIN_PAGES, ...KESTANI_PAGES] : MAIN_PAGES).filter(
    ({ path, load }) => load && !path.includes(':') && !NOT_LISTED.includes(path),
  )
  return (
    <main className="working-pages" data-testid="working-pages">
      <h1>Velmora 304</h1>
      <p>Four players, two teams, one hidden trump.</p>
      <nav className="working-pages-matches" aria-label="Play">
        {MATCHES.map(({ to, name, text }, index) => (
          <Link key={to} to={to} className={index === 0 ? 'is-first' : undefined}>
            <b>{name}</b>
            <span>{text}</span>
          </Link>
        ))}
      </nav>
      <nav className="working-pages-player" aria-label="You">
        <Link to="/profile">Profile</Link>
        {status !== 'authenticated' && <Link to="/signin">Sign in</Link>}
      </nav>
      <nav className="working-pages-others" aria-label="More">
        {others.map(({ path, name }) => (
          <Link key={path} to={path}>
            {name}
          </Link>
        ))}
      </nav>
    </main>
  )
}
