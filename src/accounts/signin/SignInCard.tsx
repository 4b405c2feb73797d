import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { isOAuthDiagPanelEnabled } from '../oauth/oauthDiagLog'
import { authUserLabel } from '../session/authUser'
import { getOAuthProviders, PROVIDER_NAMES } from '../session/oauthProviders'
import { bringIntoView } from './bringIntoView'
import { EmailForm } from './EmailForm'
import { OAuthDiagPanel } from './OAuthDiagPanel'
import { ProviderButton } from './ProviderButton'
import { useProviderTrouble } from './useProviderTrouble'
import type { SignInForm, SignInTexts } from './useSignInForm'

export type SignInWords = SignInTexts & {
  /** What screen readers say for "Enter as Guest". */
  guestLabel: string
  guestNote: string
  /** Goes on after "Sign in to save progress." */
  benefit: string
  /** Leads to the sign-in by phone; absent: not offered here. */
  phoneLink?: string
}

export type SignInCardProps = {
  form: SignInForm
  words: SignInWords
  /** Above and below the heading "Welcome". */
  head?: ReactNode
  line?: ReactNode
  /** Speaks up when a provider's page does not open, and offers another try in the phone app. */
  watchesProviders?: boolean
}

export function SignInCard({ form, words, head, line, watchesProviders = false }: SignInCardProps) {
  const id = useTestId()
  const { routes } = currentProduct()
  const { auth, mode, error, info, busy, redirecting } = form
  const [providers] = useState(getOAuthProviders)
  const [isDiagOn] = useState(isOAuthDiagPanelEnabled)
  const trouble = useProviderTrouble(form)
  const startProvider = watchesProviders ? trouble.start : form.startProvider

  return (
    <>
      {head}
      <h2 id="signin-welcome" className="signin-welcome">
        Welcome
      </h2>
      {line && <p className="signin-line">{line}</p>}

      {auth.status === 'authenticated' && (
        <div className="signin-returning" data-testid={id('signin-returning-banner')}>
          <span>
            Welcome back, <strong>{authUserLabel(auth.user)}</strong>.
          </span>
          <Link className="v-link" to={routes.lobby} data-testid={id('signin-returning-continue')}>
            Continue to Lobby →
          </Link>
          <button type="button" className="v-link" data-testid={id('signin-returning-signout')} onClick={auth.signOut}>
            Sign out
          </button>
        </div>
      )}

      <ButtonLink
        to={routes.lobby}
        tone="gold"
        className="signin-guest v-awaits"
        aria-label={words.guestLabel}
        data-testid={id('play-as-guest')}
      >
        Enter as Guest <span aria-hidden="true">→</span>
      </ButtonLink>
      <p className="signin-guest-note">{words.guestNote}</p>

      <div className="signin-providers" data-testid={id('signin-provider-row')}>
        {[providers.google, providers.facebook].map((provider) => (
          <ProviderButton
            key={provider.id}
            provider={provider}
            live={provider.enabled && auth.isConfigured}
            busy={busy}
            className="signin-provider"
            testId={id('signin-provider')}
            onStart={() => startProvider(provider.id)}
          />
        ))}
      </div>
      {redirecting && (
        <div
          className="signin-redirecting"
          role="status"
          aria-live="polite"
          data-testid={id('signin-oauth-redirecting')}
        >
          Redirecting to {PROVIDER_NAMES[redirecting]}…
        </div>
      )}
      {trouble.visible && (
        <div className="v-note signin-trouble" data-testid={id('signin-oauth-trouble-fallback')}>
          <Button
            tone="green"
            disabled={trouble.relaunching}
            data-testid={id('signin-oauth-trouble-fallback-button')}
            onClick={trouble.relaunch}
          >
            {trouble.relaunching
              ? 'Opening…'
              : `Try ${trouble.lastProvider ? PROVIDER_NAMES[trouble.lastProvider] : 'Sign-in'} again in browser`}
          </Button>
          <small>The previous browser session may have stalled — this opens a fresh one.</small>
        </div>
      )}

      <div className="signin-divider">
        <span>or use email</span>
      </div>
      <EmailForm form={form} />
      {words.phoneLink && (
        <Link to={routes.phoneSignIn} className="v-link signin-phone" data-testid={id('signin-phone-link')}>
          {words.phoneLink}
        </Link>
      )}

      <p className="v-note signin-benefit" data-testid={id('signin-benefit-note')}>
        <strong>Sign in to save progress.</strong> {words.benefit}
      </p>
      {error && (
        <div ref={bringIntoView} className="v-notice" data-tone="danger" role="alert" data-testid={id('signin-error')}>
          <span>{error}</span>
        </div>
      )}
      {watchesProviders && isDiagOn && <OAuthDiagPanel />}
      {info && !error && (
        <div ref={bringIntoView} className="v-notice" role="status" data-testid={id('signin-info')}>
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
