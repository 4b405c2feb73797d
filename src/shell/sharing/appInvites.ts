import type { SharePayload } from './shareWithFallback'
import { encodeUrlPart, frontPageOrigin } from './siteOrigin'

const FALLBACK_NAME = 'Velmora 304 player'
const MAX_NAME_LENGTH = 40
const REFERRAL_CODE = /^[2-9A-HJKMNP-TV-Z]{8}$/

/** Player names that look like an e-mail address, an id or a secret are left out of invitations. */
const FORBIDDEN_NAME_PATTERNS = [
  /@\S/,
  /\b[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}\b/i,
  /\beyJ[\w-]+\.[\w-]+\.[\w-]+/,
  /\b[0-9a-f]{32,}\b/i,
  /reconnect|session|access|refresh|service|secret|token|jwt|password|api[-_ ]?key/i,
  /^\s*[a-z0-9._-]+\s*:\s*\S/i,
]

export function sanitizeShareDisplayName(value: unknown): string {
  if (typeof value !== 'string') return FALLBACK_NAME
  const name = value
    // biome-ignore lint/suspicious/noControlCharactersInRegex: removes control characters
    .replace(/[\u0000-\u001f\u007f]+/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
  if (name === '' || FORBIDDEN_NAME_PATTERNS.some((pattern) => pattern.test(name))) return FALLBACK_NAME
  return [...name].slice(0, MAX_NAME_LENGTH).join('')
}

/** Returns the code in its stored form: 8 letters and digits, without characters that are easily confused. */
export function normalizeReferralCode(value: unknown): string | undefined {
  const code = typeof value === 'string' ? value.trim().toUpperCase() : ''
  return REFERRAL_CODE.test(code) ? code : undefined
}

/** Returns the address of friends' invitations, whose preview in messengers is an invitation, too. */
export const appInviteOrigin = () => `${frontPageOrigin()}/invite`

export function appInviteUrl(origin = frontPageOrigin(), handle?: string, referralCode?: string): string {
  const name = sanitizeShareDisplayName(handle)
  const code = normalizeReferralCode(referralCode)
  const parameters = [
    ...(name === FALLBACK_NAME ? [] : [`from=${encodeUrlPart(name)}`]),
    ...(code === undefined ? [] : [`ref=${code}`]),
  ]
  return parameters.length === 0 ? origin : `${origin}/?${parameters.join('&')}`
}

export function appInviteText(displayName?: string, url?: string, referralCode?: string): string {
  const invitation = normalizeReferralCode(referralCode)
    ? "Join me on Velmora 304 — create an account, and we'll BOTH get 2,000 Velmora Coins."
    : "Join me on Velmora 304 and let's play a private table."
  return [
    invitation,
    `Add me: ${sanitizeShareDisplayName(displayName)}`,
    url ?? appInviteUrl(undefined, displayName, referralCode),
  ].join('\n')
}

export function appInviteSharePayload(displayName?: string, origin?: string, referralCode?: string): SharePayload {
  const url = appInviteUrl(origin, displayName, referralCode)
  return { title: 'Velmora 304', text: appInviteText(displayName, url, referralCode), url }
}
