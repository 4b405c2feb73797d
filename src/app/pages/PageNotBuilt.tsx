/*
 * Shows a placeholder with the page's name and ways out of it. Back appears only if the tab's
 * history has another entry, and Home replaces the placeholder in the history.
 */
import { useNavigate } from 'react-router'
import { Button, ButtonLink } from '../../shell/controls/Button'

export function PageNotBuilt({ name }: { name: string }) {
  const navigate = useNavigate()
  return (
    <main className="page-problem" data-testid="page-not-built">
      <h1>{name}</h1>
      <p>This page is not built yet.</p>
      <div className="page-problem-ways">
        {window.history.length > 1 && (
          <Button tone="gold" onClick={() => navigate(-1)}>
            Back
          </Button>
        )}
        <ButtonLink to="/" replace>
          Home
        </ButtonLink>
      </div>
    </main>
  )
}
