import { Link } from 'react-router'

export function PageNotBuilt({ name }: { name: string }) {
  return (
    <main className="page-problem" data-testid="page-not-built">
      <h1>{name}</h1>
      <p>This page is not built yet.</p>
      <div className="page-problem-ways">
        <Link to="/" replace>
          Home
        </Link>
      </div>
    </main>
  )
}
