import { djb2Hash } from '../../shell/texts/djb2'
import type { PortraitPalette } from './portraitPalettes'

/** Colours that distinguish portraits of the same archetype: skin, hair, beard and the feathers of the knight. */
export interface PortraitStyle {
  readonly colours: Partial<Pick<PortraitPalette, 'skin' | 'skinShade' | 'skinHighlight' | HairColour>>
  /** Dark, medium and light colour of a veteran's beard. */
  readonly beard: readonly [string, string, string]
  /** Colours of the outer and inner feathers; by default the team's colours. */
  readonly crest?: readonly [string, string]
}

type HairColour = 'hair' | 'hairMid' | 'hairHighlight'

const skin = (tone: string, shade: string, highlight: string) => ({
  skin: tone,
  skinShade: shade,
  skinHighlight: highlight,
})
const hair = (dark: string, middle: string, light: string) => ({ hair: dark, hairMid: middle, hairHighlight: light })

const GREY_HAIR = ['#5a5a64', '#a8a8b0', '#dfdfe6'] as const
const BLACK_HAIR = ['#17130f', '#332b24', '#6b5c4c'] as const
const BROWN_HAIR = ['#2b1a10', '#5a3820', '#94663e'] as const
const RED_HAIR = ['#7a2f10', '#b4521c', '#eb9a52'] as const
const WHITE_HAIR = ['#a9a498', '#e4dfd2', '#ffffff'] as const
const FAIR_HAIR = ['#8a6420', '#c99a3c', '#f4d88a'] as const

const PORTRAIT_STYLES: readonly PortraitStyle[] = [
  { colours: {}, beard: GREY_HAIR },
  {
    colours: { ...skin('#8d5b3a', '#5b3520', '#b57f58'), ...hair(...BLACK_HAIR) },
    beard: BLACK_HAIR,
    crest: ['#f3ead2', '#c9b98e'],
  },
  {
    colours: { ...skin('#f3d3b6', '#b98560', '#fdeedd'), ...hair(...RED_HAIR) },
    beard: RED_HAIR,
    crest: ['#f0c65a', '#a8741e'],
  },
  {
    colours: { ...skin('#c08a5c', '#855532', '#dfb084'), ...hair(...BROWN_HAIR) },
    beard: WHITE_HAIR,
    crest: ['#3f8f63', '#1d5a3a'],
  },
  {
    colours: { ...skin('#d8a878', '#976842', '#efcca4'), ...hair(...FAIR_HAIR) },
    beard: FAIR_HAIR,
    crest: ['#9a6bc0', '#56307a'],
  },
  {
    colours: { ...skin('#6b412a', '#3f2415', '#946348'), ...hair(...BLACK_HAIR) },
    beard: WHITE_HAIR,
    crest: ['#4a4a54', '#1c1c22'],
  },
  {
    colours: { ...skin('#f6e0cc', '#c49878', '#fff4e8'), ...hair(...FAIR_HAIR) },
    beard: FAIR_HAIR,
    crest: ['#e08a4a', '#94461a'],
  },
]

/**
 * Returns the colours of a bot's portrait. Two bots with the same figure have different colours if they can meet at one
 * table.
 */
export function portraitStyleFor(name: string | null | undefined): PortraitStyle {
  return PORTRAIT_STYLES[name ? Math.floor(djb2Hash(name) / 4) % PORTRAIT_STYLES.length : 0]
}
