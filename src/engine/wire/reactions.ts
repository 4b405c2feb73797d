import { parseRematchRoomCode, parseRematchVote } from './rematch'

/** The reactions in the order of the tray. `label` is the accessible name of the button. */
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

/** True if the page may send the text as a reaction. */
export function isSendableReaction(glyph: string): boolean {
  return REACTION_GLYPHS.has(glyph) || parseRematchVote(glyph) !== null || parseRematchRoomCode(glyph) !== null
}
