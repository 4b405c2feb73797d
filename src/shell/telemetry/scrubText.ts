import { djb2 } from '../texts/djb2'

const MAX_MESSAGE_LENGTH = 1000
const MAX_DETAIL_LENGTH = 256

/** Error reports must not contain a player's cards, scores or credentials. */
const SENSITIVE_FIELDS = new Set([
  'hand',
  'hands',
  'trump',
  'trumpCard',
  'closedTrumpCard',
  'scores',
  'score',
  'score_detail',
  'accessToken',
  'access_token',
  'refreshToken',
  'refresh_token',
  'authorization',
  'password',
  'secret',
])

/** Removes tokens and e-mail addresses from a text. */
export function scrubTelemetryText(text: unknown): string {
  if (typeof text !== 'string') return ''
  return text
    .replace(/eyJ[\w-]+\.[\w-]+\.[\w-]+/g, '<token>')
    .replace(/(authorization\s*:\s*bearer\s+)\S+/gi, '$1<token>')
    .replace(/[\w.+-]+@[\w-]+\.[a-z]{2,}/gi, '<email>')
    .slice(0, MAX_MESSAGE_LENGTH)
}

/** Removes the query and fragment from all URLs in an object, because they may contain sign-in or invite codes. */
export function withoutQueries<T extends object>(values: T): T {
  const withoutQuery = (value: unknown) => {
    if (typeof value === 'string') return /^(https?:\/)?\//i.test(value) ? value.replace(/[?#].*$/s, '') : value
    const isPlain = value !== null && typeof value === 'object' && Object.getPrototypeOf(value) === Object.prototype
    return isPlain ? withoutQueries(value) : value
  }
  return Object.assign(
    { ...values },
    Object.fromEntries(Object.entries(values).map(([key, v]) => [key, withoutQuery(v)])),
  )
}

export function scrubTelemetryMetadata(context: Record<string, unknown>): Record<string, unknown> {
  const allowedEntries = Object.entries(context).filter(([key]) => !SENSITIVE_FIELDS.has(key))
  return Object.fromEntries(
    allowedEntries.map(([key, value]) => {
      if (typeof value !== 'string') return [key, value]
      const text = scrubTelemetryText(value)
      return [key, text.length > MAX_DETAIL_LENGTH ? `${text.slice(0, MAX_DETAIL_LENGTH)}…` : text]
    }),
  )
}

/** Returns an eight-digit hash that is the same for errors thrown at the same place. */
export function errorStackSignature(error: unknown): string | null {
  if (!(error instanceof Error) || !error.stack) return null
  const topFrames = error.stack.split('\n').slice(0, 4).join('\n')
  return (djb2(topFrames) >>> 0).toString(16).padStart(8, '0')
}

export function describeError(error: unknown): string {
  if (error === null || error === undefined) return 'unknown'
  if (error instanceof Error) return error.message || error.name || 'error'
  if (typeof error === 'string') return error
  try {
    const text = JSON.stringify(error)
    return text === undefined ? 'unserialisable error' : text.slice(0, MAX_MESSAGE_LENGTH)
  } catch {
    return 'unserialisable error'
  }
}
