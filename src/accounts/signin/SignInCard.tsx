/*
 * Arranges the ways into the game in one card: as a guest, with a provider, by e-mail and, on some
 * pages, by phone. It holds almost no state: `form` supplies the mode, the messages and the
 * account state, and the same object goes to the provider buttons and the e-mail form. Whatever
 * those do comes back as a new `form`, from which the notices at the bottom are chosen.
 */
import { type ReactNode, useState } from 'react'
import { ButtonLink } from '../../shell/controls/Button'
import { LazyExtra } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { isOAuthDiagPanelEnabled } from '../oauth/oauthDiagLog'
import { LINK_PROGRESS } from '../redirect/loadPendingSignIn'
import { EmailForm } from './EmailForm'
import { nextPage, signInUrl } from './nextPage'
import { SignInProviders } from './SignInProviders'
import { scrollFormIntoView } from './scrollFormIntoView'
import type { SignInForm, SignInTexts } from './useSignInForm'
import { WelcomeBack } from './WelcomeBack'

/** Only developers and testers see this log. */
const DIAG_PANEL = lazyComponent(() => import('./OAuthDiagPanel').then((m) => m.OAuthDiagPanel))

/**
 * One object serves two readers: `SignInBody` passes it to `useSignInForm`, which needs the
 * `SignInTexts` part, and to this card, which shows the rest.
 */
export type SignInCopy = SignInTexts & {
  /** Accessible name of the "Enter as Guest" button. */
  guestLabel: string
  guestNote: string
  /** Text after "Sign in to save progress." */
  benefit: string
  /** URL of the phone sign-in. Without it there is no phone sign-in on this page. */
  phoneLink?: string
}

export type SignInCardProps = {
  form: SignInForm
  copy: SignInCopy
  /** Content above the heading "Welcome". */
  head?: ReactNode
  subtitle?: ReactNode
  /** Shows an error if a provider's page does not open, with a retry button in the phone app. */
  showsProviderErrors?: boolean
}

/**
 * `copy.phoneLink` is drawn as the visible text of the phone link, and its presence switches the
 * link on. The address is built from `routes.phoneSignIn` and `nextPage()`.
 */
export function SignInCard({ form, copy, head, subtitle, showsProviderErrors = false }: SignInCardProps) {
  const id = useTestId()
  const { routes } = currentProduct()
  // `error` outranks the other notices: while it is set, neither `info` nor the note about a
  // backend that is not configured appears. `link` is independent of them and shows its progress
  // for any value but "none".
  const { auth, mode, error, info, link } = form
  // The function itself is passed, so React calls it once for the first render. Switching the log
  // on or off later has no effect until the card is mounted again. The panel also needs
  // `showsProviderErrors`.
  const [isDiagOn] = useState(isOAuthDiagPanelEnabled)

  // The guest button is there for signed-in players too, below the `WelcomeBack` part.
  // `scrollFormIntoView` is a ref on the notices, so it runs when a notice appears, but not when
  // only the text of a visible one changes. Errors use the role "alert", which screen readers
  // announce at once, and `info` the more patient "status".
  return (
    <>
      {head}
      <h2 id="signin-welcome" className="signin-welcome">
        Welcome
      </h2>
      {subtitle && <p className="signin-line">{subtitle}</p>}

      {auth.status === 'authenticated' && <WelcomeBack auth={auth} />}

      <ButtonLink
        to={routes.lobby}
        tone="gold"
        className="signin-guest v-awaits"
        aria-label={copy.guestLabel}
        data-testid={id('play-as-guest')}
      >
        Enter as Guest <span aria-hidden="true">→</span>
      </ButtonLink>
      <p className="signin-guest-note">{copy.guestNote}</p>

      <SignInProviders form={form} showsProviderErrors={showsProviderErrors} />

      <div className="signin-divider">
        <span>or use email</span>
      </div>
      <EmailForm form={form} />
      {copy.phoneLink && (
        <Link
          to={signInUrl(routes.phoneSignIn, nextPage())}
          className="v-link signin-phone"
          data-testid={id('signin-phone-link')}
        >
          {copy.phoneLink}
        </Link>
      )}

      <p className="v-note signin-benefit" data-testid={id('signin-benefit-note')}>
        <strong>Sign in to save progress.</strong> {copy.benefit}
      </p>
      {link !== 'none' && <LazyExtra code={LINK_PROGRESS} props={{ isUnreachable: link === 'unreachable' }} />}
      {error && (
        <div
          ref={scrollFormIntoView}
          className="v-notice"
          data-tone="danger"
          role="alert"
          data-testid={id('signin-error')}
        >
          <span>{error}</span>
        </div>
      )}
      {showsProviderErrors && isDiagOn && <LazyExtra code={DIAG_PANEL} props={{}} />}
      {info && !error && (
        <div ref={scrollFormIntoView} className="v-notice" role="status" data-testid={id('signin-info')}>
          <span>{info}</span>
        </div>
      )}
      {!auth.isConfigured && !error && (
        <div className="v-notice" data-testid={id('signin-disabled-note')}>
          <span>
            {mode === 'signin' ? 'Account sign-in' : 'Account creation'} is coming soon — use{' '}
            <strong>Enter as Guest</strong> for now.
          </span>
        </div>
      )}
    </>
  )
}
