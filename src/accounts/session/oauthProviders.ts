/*
 * Turns the build's settings into the data of the Google and Facebook sign-in buttons.
 * `getOAuthProviders` reads them when it is called, unless the caller passes other settings.
 */
import type { AuthProviderId } from './authClient'

export type OAuthProvider = { id: AuthProviderId; enabled: boolean; label: string }
export type OAuthProviders = { google: OAuthProvider; facebook: OAuthProvider; anyEnabled: boolean }

type ProviderSettings = { VITE_OAUTH_GOOGLE?: unknown; VITE_OAUTH_FACEBOOK?: unknown }

/** The local backend supports Google and Facebook, because it simulates them with its own consent page. */
const buildSettings = (): ProviderSettings =>
  import.meta.env.VITE_LOCAL_BACKEND === '1'
    ? { VITE_OAUTH_GOOGLE: 'true', VITE_OAUTH_FACEBOOK: 'true' }
    : {
        VITE_OAUTH_GOOGLE: import.meta.env.VITE_OAUTH_GOOGLE,
        VITE_OAUTH_FACEBOOK: import.meta.env.VITE_OAUTH_FACEBOOK,
      }

/**
 * Only the text "true" enables a provider, whatever its case and outer spaces: " TRUE " does, but
 * "1", a boolean or a missing setting does not.
 */
const isEnabledSetting = (setting: unknown) => typeof setting === 'string' && setting.trim().toLowerCase() === 'true'

export function getOAuthProviders(settings: ProviderSettings = buildSettings()): OAuthProviders {
  const google = isEnabledSetting(settings.VITE_OAUTH_GOOGLE)
  const facebook = isEnabledSetting(settings.VITE_OAUTH_FACEBOOK)
  return {
    google: { id: 'google', enabled: google, label: 'Continue with Google' },
    facebook: { id: 'facebook', enabled: facebook, label: 'Continue with Facebook' },
    anyEnabled: google || facebook,
  }
}

/**
 * The Record type makes the compiler demand a name for every provider id.
 */
export const PROVIDER_NAMES: Record<AuthProviderId, string> = { google: 'Google', facebook: 'Facebook' }
