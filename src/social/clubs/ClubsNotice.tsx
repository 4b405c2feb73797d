import { Button, ButtonLink } from '../../shell/controls/Button'
import { Notice } from '../../shell/controls/Notice'
import { currentProduct } from '../../shell/product/product'

/**
 * Error message on the clubs page. Its button repeats the request, or leads signed-out visitors to the sign-in page.
 */
export function ClubsError({
  text,
  isSignedOut,
  onRetry,
}: {
  text: string
  isSignedOut: boolean
  onRetry?: () => void
}) {
  const retryButton = onRetry && (
    <Button size="small" onClick={onRetry}>
      Retry
    </Button>
  )
  return (
    <Notice tone="danger" action={isSignedOut ? <SignInLink /> : retryButton} data-testid="clubs-error">
      {text}
    </Notice>
  )
}

/** Notice with a sign-in button for signed-out visitors, who can view clubs, but not join them. */
export const SignInNotice = ({ children }: { children: string }) => (
  <Notice action={<SignInLink />} data-testid="clubs-visitor">
    {children}
  </Notice>
)

const SignInLink = () => (
  <ButtonLink to={currentProduct().routes.signIn} size="small" data-testid="clubs-signin">
    Sign In
  </ButtonLink>
)
