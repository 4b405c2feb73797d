import { createHash, randomBytes } from 'node:crypto'

/**
 * The maximum number of valid tokens for each seat. Without a limit, a page that keeps closing before it stores its
 * token would add more and more of them.
 */
const MAX_TOKENS = 5

/**
 * The hashes of a seat's reconnect tokens, oldest first. A page may close before it has stored a new token, so the
 * previous one stays valid until the new one is used.
 */
export type SeatTokens = readonly string[]

export function hashToken(token: string): string {
  return createHash('sha256').update(token).digest('base64url')
}

export function issueToken(tokens: SeatTokens): { token: string; tokens: SeatTokens } {
  const token = randomBytes(32).toString('base64url')
  return { token, tokens: [...tokens, hashToken(token)].slice(-MAX_TOKENS) }
}

/** Removes all tokens that are older than the one that was just used. */
export function dropOlderTokens(tokens: SeatTokens, hash: string): SeatTokens {
  return tokens.slice(Math.max(0, tokens.indexOf(hash)))
}
