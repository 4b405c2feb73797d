import { Link, useNavigate } from 'react-router'

export function PageNotBuilt({ name }: { name: string }) {
  const navigate = useNavigate()
  return (
    <main className="page-problem" data-testid="page-not-built">
      <h1>{name}</h1>
      <p>This page is not built yet.</p>
      <div className="page-problem-ways">
        {window.history.length > 1 && (
          <button type="button" onClick={() => navigate(-1)}>
            Back
          </button>
        )}
        <Link to="/" replace>
          Home
        </Link>
      </div>
    </main>
  )
}
