import { Button, ButtonLink } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'

/** What went wrong, with the way out of it: another try, or for a visitor the sign-in. */
export function ClubsError({ text, isVisitor, onRetry }: { text: string; isVisitor: boolean; onRetry?: () => void }) {
  return (
    <div className="clubs-notice" data-tone="danger" role="alert" data-testid="clubs-error">
      <span>{text}</span>
      {isVisitor ? (
        <SignInLink />
      ) : (
        onRetry && (
          <Button size="small" onClick={onRetry}>
            Retry
          </Button>
        )
      )}
    </div>
  )
}

/** Clubs are open to every eye; only players belong to them. */
export const VisitorNotice = () => (
  <div className="clubs-notice" data-testid="clubs-visitor">
    <span>Look around — sign in to found a club or join one.</span>
    <SignInLink />
  </div>
)

const SignInLink = () => (
  <ButtonLink to={currentProduct().routes.signIn} size="small" data-testid="clubs-signin">
    Sign In
  </ButtonLink>
)
