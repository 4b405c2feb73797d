/**
 * The time in ms that players have to vote on a rematch. Later votes count as well, but the rematch does not wait for
 * them.
 */
export const REMATCH_WINDOW_MS = 30_000

/** True for rematch votes and room codes, which are sent as reactions but never shown at a seat. */
export function isRematchControlGlyph(glyph: string): boolean {
  return glyph.startsWith('RM:') || glyph.startsWith('RC:')
}

export function parseRematchVote(glyph: string): 'yes' | 'no' | null {
  if (glyph === 'RM:yes') return 'yes'
  return glyph === 'RM:no' ? 'no' : null
}

/** Returns the room code of the rematch; null if the reaction contains none. */
export function parseRematchRoomCode(glyph: string): string | null {
  if (!glyph.startsWith('RC:')) return null
  const code = glyph.slice(3).trim()
  return /^[A-Z0-9]{4,12}$/.test(code) ? code : null
}
