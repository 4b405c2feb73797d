/*
 * Renders one button for Google and one for Facebook, with notices below them that depend on the
 * state of the form. A click reaches the form's `startProvider` either directly or through
 * `useProviderError`, which calls it and then watches whether the provider's page opens. The form
 * supplies the busy and redirecting states, while the hook supplies the state of the retry button.
 */
import { useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { isEmbeddedBrowser } from '../../shell/device/embeddedBrowser'
import { useTestId } from '../../shell/product/testIds'
import { getOAuthProviders, PROVIDER_NAMES } from '../session/oauthProviders'
import { ProviderButton } from './ProviderButton'
import { useProviderError } from './useProviderError'
import type { SignInForm } from './useSignInForm'

type SignInProvidersProps = {
  form: SignInForm
  /** Shows an error if a provider's page does not open, with a retry button in the phone app. */
  showsProviderErrors: boolean
}

/** Buttons to sign in with another service. */
export function SignInProviders({ form, showsProviderErrors }: SignInProvidersProps) {
  const id = useTestId()
  const { auth, busy, redirecting } = form
  // React calls the function itself on the first render, so the list stays the same while the
  // component is mounted.
  const [providers] = useState(getOAuthProviders)
  // The note is limited to cases in which the Google button is live. The button stays live beside
  // it.
  const isGoogleRefused = providers.google.enabled && auth.isConfigured && isEmbeddedBrowser()
  // Hooks must run on every render, so this one is called even if `showsProviderErrors` is false.
  // Its `start` then never runs, so `visible` stays false and no retry button appears.
  const providerError = useProviderError(form)
  const startProvider = showsProviderErrors ? providerError.start : form.startProvider
  return (
    <>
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
      {isGoogleRefused && (
        <p className="v-note" data-testid={id('signin-embedded-browser')}>
          Google refuses sign-ins inside another app. Choose “Open in browser” in the menu at the top.
        </p>
      )}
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
      {providerError.visible && (
        <div className="v-note signin-trouble" data-testid={id('signin-oauth-trouble-fallback')}>
          <Button
            tone="green"
            disabled={providerError.relaunching}
            data-testid={id('signin-oauth-trouble-fallback-button')}
            onClick={providerError.relaunch}
          >
            {providerError.relaunching
              ? 'Opening…'
              : `Try ${providerError.lastProvider ? PROVIDER_NAMES[providerError.lastProvider] : 'Sign-in'} again in browser`}
          </Button>
          <small>The previous browser session may have stalled — this opens a fresh one.</small>
        </div>
      )}
    </>
  )
}
