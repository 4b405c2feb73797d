/** The reactions of the table, in the order of the tray. The label names each glyph's button. */
export const REACTIONS = [
  { glyph: '👍', label: 'Thumbs up' },
  { glyph: '👏', label: 'Applause' },
  { glyph: '🔥', label: 'Nice play' },
  { glyph: '😎', label: 'Smooth' },
  { glyph: '😄', label: 'Happy' },
  { glyph: '😂', label: 'Funny' },
  { glyph: '🤔', label: 'Thinking' },
  { glyph: '😮', label: 'Surprised' },
  { glyph: '🙌', label: 'Big win' },
  { glyph: '🙏', label: 'Thanks / well played' },
  { glyph: '💪', label: 'Strong move' },
  { glyph: '🎉', label: 'Celebrate' },
] as const

const REACTION_GLYPHS: ReadonlySet<string> = new Set(REACTIONS.map(({ glyph }) => glyph))

/** How long a table votes on a rematch. Late votes count, but nobody waits for them. */
export const REMATCH_WINDOW_MS = 30_000

/** Votes on a rematch and the code of its table travel as reactions; no seat shows them. */
export function isRematchControlGlyph(glyph: string): boolean {
  return glyph.startsWith('RM:') || glyph.startsWith('RC:')
}

export function parseRematchVote(glyph: string): 'yes' | 'no' | null {
  if (glyph === 'RM:yes') return 'yes'
  return glyph === 'RM:no' ? 'no' : null
}

/** The code of the next table. */
export function parseRematchRoomCode(glyph: string): string | null {
  if (!glyph.startsWith('RC:')) return null
  const code = glyph.slice(3).trim()
  return /^[A-Z0-9]{4,12}$/.test(code) ? code : null
}

/** What may leave the page as a reaction. */
export function isSendableReaction(glyph: string): boolean {
  return REACTION_GLYPHS.has(glyph) || parseRematchVote(glyph) !== null || parseRematchRoomCode(glyph) !== null
}
