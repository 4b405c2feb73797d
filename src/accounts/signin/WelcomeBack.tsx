/*
 * Shows the label of the user in `auth` with a link to the current product's lobby and a button
 * that signs out. It does not check whether anybody is signed in, so the caller must decide when
 * to render it.
 */
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { authUserLabel } from '../session/authUser'
import type { AuthState } from '../session/useAuth'

/** Greeting for players who are already signed in. */
export function WelcomeBack({ auth }: { auth: AuthState }) {
  const id = useTestId()
  return (
    <div className="signin-returning" data-testid={id('signin-returning-banner')}>
      <span>
        Welcome back, <strong translate="no">{authUserLabel(auth.user)}</strong>.
      </span>
      <Link className="v-link" to={currentProduct().routes.lobby} data-testid={id('signin-returning-continue')}>
        Continue to Lobby →
      </Link>
      <button type="button" className="v-link" data-testid={id('signin-returning-signout')} onClick={auth.signOut}>
        Sign out
      </button>
    </div>
  )
}
