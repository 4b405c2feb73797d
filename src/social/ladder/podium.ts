/**
 * Fixes the colours of the three podium places and their order on screen, where first place stands
 * in the middle between second and third.
 */
export type PodiumRank = 1 | 2 | 3

type PodiumPalette = Readonly<{ mid: string; dark: string; glyph: string }>

export const PODIUM_PALETTES: Readonly<Record<PodiumRank, PodiumPalette>> = Object.freeze({
  1: { mid: '#f1d27a', dark: '#8a6418', glyph: '#3a2210' },
  2: { mid: '#c8d0d8', dark: '#5a6068', glyph: '#2a2e34' },
  3: { mid: '#c4763a', dark: '#5a2e10', glyph: '#2a1408' },
})

/** Ranks on the podium from left to right. */
export const PODIUM_ORDER: readonly PodiumRank[] = Object.freeze([2, 1, 3])
