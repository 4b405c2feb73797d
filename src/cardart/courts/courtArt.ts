import type { SuitLetter } from '../suitLetters'

export type CourtRank = 'K' | 'Q' | 'J'

export const OUTLINE = '#15090a'
export const HIGHLIGHT_CREAM = '#FFF1B8'

/**
 * Colour of the lines in the faces of red court cards. It is dark brown, because red lines would look like inflamed
 * skin.
 */
export const RED_SUITS_FACE_INK = '#2E1512'

const FIGURE_COLOURS = { accent: '#E5B859', panelFill: '#F8F1DF' }
const RED_SUIT = { ...FIGURE_COLOURS, color: 'red', ink: '#A22A2A' }
const BLACK_SUIT = { ...FIGURE_COLOURS, color: 'black', ink: '#1A1410' }

/** Colours of the court figures, by suit. */
export const SUIT_ART = {
  H: { id: 'hearts', glyph: '♥', ...RED_SUIT },
  D: { id: 'diamonds', glyph: '♦', ...RED_SUIT },
  S: { id: 'spades', glyph: '♠', ...BLACK_SUIT },
  C: { id: 'clubs', glyph: '♣', ...BLACK_SUIT },
} as const satisfies Record<SuitLetter, Record<string, string>>

export type SuitArt = (typeof SUIT_ART)[SuitLetter]

/** Colours of a court card's frame: silver for spades, gold for the other suits. */
export interface CourtPalette {
  trim: string
  trimShade: string
  trimLight: string
  cape: string
  accent: string
  accentGlow: string
}

const GOLD_TRIM = { trim: '#d4a838', trimShade: '#6a4818', trimLight: '#f6e6a8' }
const SILVER_TRIM = { trim: '#c8c8d8', trimShade: '#5a5a6c', trimLight: '#ffffff' }

export const COURT_PALETTES: Record<SuitLetter, CourtPalette> = {
  H: { ...GOLD_TRIM, cape: '#7c0a18', accent: '#a51e2d', accentGlow: '#ff7a8a' },
  D: { ...GOLD_TRIM, cape: '#7a4a14', accent: '#b87028', accentGlow: '#ffba6a' },
  S: { ...SILVER_TRIM, cape: '#091a44', accent: '#1d3a78', accentGlow: '#8eb4ff' },
  C: { ...GOLD_TRIM, cape: '#0a3020', accent: '#1d5a3a', accentGlow: '#7adc9a' },
}

export interface CourtArtIds {
  trim: string
  jewel: string
  bg: string
  damask: string
}

/**
 * Returns the ids of the SVG definitions for a court card. All copies of the card on a page have the same ids, and so
 * share the definitions.
 */
export function courtArtIds(rank: string, suit: SuitLetter): CourtArtIds {
  const prefix = `cc-${rank}-${suit}`
  return { trim: `${prefix}-trim`, jewel: `${prefix}-jewel`, bg: `${prefix}-bg`, damask: `${prefix}-damask` }
}
