/*
 * Holds the colours that portraits share and builds the ids that tie a figure to its SVG gradients
 * and clip path. Team palettes supply uniform, trim, hair and jewel colours, the ink colours are
 * the same for both teams, and `PortraitFigureProps` bundles what a figure needs to draw itself.
 */
import type { PortraitArchetype } from './portraitArchetype'
import type { PortraitStyle } from './portraitStyles'

export type PortraitTeam = 'A' | 'B'

/**
 * `PortraitFace` compares the palette's skin with this value: if they are equal, the gradient
 * stays visible, otherwise the other tone is painted over it.
 */
export const PORTRAIT_SKIN = '#f0d8b8'
const SKIN_COLOURS = { skin: PORTRAIT_SKIN, skinShade: '#b88c5a', skinHighlight: '#fbeed4' }

/** Team A is crimson and gold, team B navy and silver. */
export const PORTRAIT_TEAM_PALETTES = {
  A: {
    uniform: '#9c1e2e',
    uniformShade: '#5a0e1a',
    uniformHighlight: '#d44a5a',
    trim: '#d4a838',
    trimShade: '#7a5e18',
    trimHighlight: '#f6e08a',
    ...SKIN_COLOURS,
    hair: '#3a2410',
    hairMid: '#7a4818',
    hairHighlight: '#c4894c',
    jewelCore: '#7e1322',
    jewelGlow: '#ff8090',
  },
  B: {
    uniform: '#1d3a78',
    uniformShade: '#091a44',
    uniformHighlight: '#4a72bc',
    trim: '#c8c8d8',
    trimShade: '#6a6a7c',
    trimHighlight: '#ffffff',
    ...SKIN_COLOURS,
    hair: '#1e1810',
    hairMid: '#3e3424',
    hairHighlight: '#7a6444',
    jewelCore: '#13284a',
    jewelGlow: '#8eb4ff',
  },
} as const satisfies Record<PortraitTeam, Record<string, string>>

/**
 * The values are widened to `string`, so a palette with other skin or hair colours fits as well.
 * The keys are those that both teams have; a colour added to one team only would not appear here.
 */
export type PortraitPalette = Readonly<Record<keyof (typeof PORTRAIT_TEAM_PALETTES)[PortraitTeam], string>>

export const portraitEyeColor = { A: '#7a4218', B: '#365a8a' } as const satisfies Record<PortraitTeam, string>

export const PORTRAIT_INK = {
  outline: '#15090a',
  eyeWhite: '#fafafa',
  pupil: '#0a0a18',
  lips: '#a83838',
  lipsHighlight: '#d86878',
  brassLight: '#f6e6a8',
  brass: '#b8862e',
  brassDark: '#5a3e10',
  backdrop: '#0a0e10',
  greyDark: '#5a5a64',
  grey: '#a8a8b0',
  greyLight: '#dfdfe6',
} as const

/**
 * `PortraitIds` is derived from this list, so a new name here does not compile until `portraitIds`
 * returns it too.
 */
const SVG_DEF_NAMES = ['frame', 'inner', 'uni', 'helm', 'brass', 'skin', 'jewel', 'clip'] as const

export type PortraitIds = Record<(typeof SVG_DEF_NAMES)[number], string>

/**
 * Returns the ids of the SVG definitions for a portrait. All portraits with the same archetype and team have the same
 * ids, and so share the definitions.
 */
export function portraitIds(archetype: PortraitArchetype, team: PortraitTeam): PortraitIds {
  // For a knight of team A, the part "skin" becomes `aip-skin-knight-A`.
  const id = (part: (typeof SVG_DEF_NAMES)[number]) => `aip-${part}-${archetype}-${team}`
  return {
    frame: id('frame'),
    inner: id('inner'),
    uni: id('uni'),
    helm: id('helm'),
    brass: id('brass'),
    skin: id('skin'),
    jewel: id('jewel'),
    clip: id('clip'),
  }
}

export { portraitIds as portraitGradientIds }

export interface PortraitFigureProps {
  ids: PortraitIds
  palette: PortraitPalette
  eyeColor: string
  style: PortraitStyle
}
