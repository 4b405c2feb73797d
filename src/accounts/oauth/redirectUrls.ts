import { PUBLIC_ORIGIN } from '../../shell/product/hosts'
import { SIGN_IN_BRIDGE_PATH } from '../redirect/signInParams'

/** The same id is in `capacitor.config.json`. */
const APP_PACKAGE_ID = 'com.ravizidezoze.velmora304'
const APP_AUTH_PREFIX = `${APP_PACKAGE_ID}://auth/`
export const APP_CALLBACK_URL = `${APP_AUTH_PREFIX}callback`

/**
 * Returns the page to which providers redirect sign-ins from the phone app. It is on the product's web site and passes
 * the response on to the app.
 */
export function nativeCallbackWebUrl(): string {
  const origin = PUBLIC_ORIGIN ?? (typeof window === 'undefined' ? '' : window.location.origin)
  return `${origin}${SIGN_IN_BRIDGE_PATH}`
}

const FORWARDED_OAUTH_PARAMS = ['code', 'state', 'error', 'error_code', 'error_description'] as const

type ResponseParams = { query: URLSearchParams; fragment: URLSearchParams }

/** Returns the parameters of a provider's redirect URL. Some providers use the query, others the fragment. */
function parseResponseParams(url: unknown): ResponseParams | null {
  if (typeof url !== 'string' || url === '') return null
  try {
    const { searchParams, hash } = new URL(url)
    return { query: searchParams, fragment: new URLSearchParams(hash.slice(1)) }
  } catch {
    return null
  }
}

const findErrorParameter = ({ query, fragment }: ResponseParams) =>
  query.get('error') || fragment.get('error') || query.get('error_code') || fragment.get('error_code')

export type OAuthCallbackParse =
  { kind: 'code'; code: string } | { kind: 'error'; error: string; description: string | null } | { kind: 'ignore' }

/**
 * Parses a URL that has opened the phone app. URLs that do not belong to a sign-in, such as invite links, are ignored.
 */
export function parseOAuthCallbackUrl(url: unknown): OAuthCallbackParse {
  const result = parseResponseParams(url)
  if (!result || typeof url !== 'string' || !url.startsWith(APP_AUTH_PREFIX)) return { kind: 'ignore' }
  const { query, fragment } = result
  const error = findErrorParameter(result)
  if (error)
    return {
      kind: 'error',
      error,
      description: query.get('error_description') || fragment.get('error_description') || null,
    }
  const code = query.get('code')
  return code ? { kind: 'code', code } : { kind: 'ignore' }
}

export type BridgeArrival = 'error' | 'callback' | 'direct_visit'

export function classifyBridgeArrival(url: unknown): BridgeArrival {
  const result = parseResponseParams(url)
  if (!result) return 'direct_visit'
  if (findErrorParameter(result)) return 'error'
  return result.query.get('code') || result.fragment.get('code') ? 'callback' : 'direct_visit'
}

/** Returns a URL with the app's own scheme that contains the provider's response. */
export function buildCustomSchemeReturnUrl(responseUrl: unknown, target = APP_CALLBACK_URL): string | null {
  const result = parseResponseParams(responseUrl)
  if (!result) return null
  const url = new URL(target)
  for (const name of FORWARDED_OAUTH_PARAMS) {
    const value = result.query.get(name) ?? result.fragment.get(name)
    if (value) url.searchParams.set(name, value)
  }
  url.searchParams.set('bridge', '1')
  return url.toString()
}

/** Returns an intent URL. Android browsers open these even if they block custom URL schemes. */
export function buildAndroidIntentUrl(
  customSchemeUrl: unknown,
  packageId = APP_PACKAGE_ID,
  fallbackUrl = nativeCallbackWebUrl(),
): string | null {
  if (typeof customSchemeUrl !== 'string') return null
  try {
    const { protocol, host, pathname, search } = new URL(customSchemeUrl)
    const intentExtras = [
      `scheme=${protocol.slice(0, -1)}`,
      `package=${packageId}`,
      `S.browser_fallback_url=${encodeURIComponent(fallbackUrl)}`,
    ]
    return `intent://${host}${pathname}${search}#Intent;${intentExtras.join(';')};end`
  } catch {
    return null
  }
}
