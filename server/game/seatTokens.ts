import { createHash, randomBytes } from 'node:crypto'

/** A page that closes again and again before it stores an answer leaves this many tokens behind, no more. */
const MOST_TOKENS = 5

/**
 * The reconnect tokens of one seat, oldest first, kept as hashes. A page may close before it has stored a new token, so
 * the one before it stays valid until the new one is used.
 */
export type SeatTokens = readonly string[]

export function hashToken(token: string): string {
  return createHash('sha256').update(token).digest('base64url')
}

export function issueToken(tokens: SeatTokens): { token: string; tokens: SeatTokens } {
  const token = randomBytes(32).toString('base64url')
  return { token, tokens: [...tokens, hashToken(token)].slice(-MOST_TOKENS) }
}

/** Whoever shows a token has no need of the older ones. */
export function dropOlderTokens(tokens: SeatTokens, hash: string): SeatTokens {
  return tokens.slice(Math.max(0, tokens.indexOf(hash)))
}
