import { normalizeTableCode } from './joinCode'

/** The running match that the player has agreed to leave, and the code of the friend's table. */
let agreed: { matchId: string; code: string } | null = null

/** True if the page at this path joins a friend's table. */
export const isInvitation = (path: string): boolean => /^\/r\/|[?&]join=/.test(path)

/**
 * Called when the player agrees to leave a running match for an invitation. The match ends only once the player has a
 * seat at the friend's table.
 */
export function agreeToInvitation(matchId: string, path: string): void {
  agreed = { matchId, code: normalizeTableCode(path) }
}

/** Called when the player is back at the match. */
export function forgetAgreement(): void {
  agreed = null
}

/** Returns whether the player has agreed to leave this match for this table. The page of the table asks only once. */
export function takeAgreement(matchId: string, code: string): boolean {
  const hasAgreed = agreed?.matchId === matchId && agreed.code === code
  forgetAgreement()
  return hasAgreed
}
