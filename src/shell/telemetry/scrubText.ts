import { djb2 } from '../texts/djb2'

const LONGEST_MESSAGE = 1000
const LONGEST_DETAIL = 256

/** What a player holds, scores or signs in with never leaves with an error. */
const SENSITIVE = new Set([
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

/** Takes tokens and e-mail addresses out of a text. */
export function scrubTelemetryText(text: unknown): string {
  if (typeof text !== 'string') return ''
  return text
    .replace(/eyJ[\w-]+\.[\w-]+\.[\w-]+/g, '<token>')
    .replace(/(authorization\s*:\s*bearer\s+)\S+/gi, '$1<token>')
    .replace(/[\w.+-]+@[\w-]+\.[a-z]{2,}/gi, '<email>')
    .slice(0, LONGEST_MESSAGE)
}

/**
 * Addresses among the values lose their query and fragment, at any depth: codes of sign-ins and invitations
 * stand there.
 */
export function withoutQueries<T extends object>(values: T): T {
  const clean = (value: unknown) => {
    if (typeof value === 'string') return /^(https?:\/)?\//i.test(value) ? value.replace(/[?#].*$/s, '') : value
    const isPlain = value !== null && typeof value === 'object' && Object.getPrototypeOf(value) === Object.prototype
    return isPlain ? withoutQueries(value) : value
  }
  return Object.assign({ ...values }, Object.fromEntries(Object.entries(values).map(([key, v]) => [key, clean(v)])))
}

export function scrubTelemetryMetadata(context: Record<string, unknown>): Record<string, unknown> {
  const kept = Object.entries(context).filter(([key]) => !SENSITIVE.has(key))
  return Object.fromEntries(
    kept.map(([key, value]) => {
      if (typeof value !== 'string') return [key, value]
      const text = scrubTelemetryText(value)
      return [key, text.length > LONGEST_DETAIL ? `${text.slice(0, LONGEST_DETAIL)}…` : text]
    }),
  )
}

/** Eight digits that are the same wherever the same error is thrown. */
export function errorStackSignature(error: unknown): string | null {
  if (!(error instanceof Error) || !error.stack) return null
  const top = error.stack.split('\n').slice(0, 4).join('\n')
  return (djb2(top) >>> 0).toString(16).padStart(8, '0')
}

export function describeError(error: unknown): string {
  if (error === null || error === undefined) return 'unknown'
  if (error instanceof Error) return error.message || error.name || 'error'
  if (typeof error === 'string') return error
  try {
    const text = JSON.stringify(error)
    return text === undefined ? 'unserialisable error' : text.slice(0, LONGEST_MESSAGE)
  } catch {
    return 'unserialisable error'
  }
}
