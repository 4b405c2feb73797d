/*
 * Adapts the general `Jewel` to portraits: position, radius and gradient id pass through
 * unchanged, the glow comes from the palette and the cut is fixed.
 */
import { Jewel, type JewelCut } from '../courts/Jewel'
import type { PortraitPalette } from './portraitPalettes'

const PORTRAIT_JEWEL_CUT: JewelCut = { glowRadius: 1.7, glowOpacity: 0.18, outlineWidth: 0.35, specular: [0.35, 0.22] }

interface PortraitJewelProps {
  cx: number
  cy: number
  r: number
  palette: PortraitPalette
  gradientId: string
}

export function PortraitJewel({ palette, ...place }: PortraitJewelProps) {
  return <Jewel {...place} glow={palette.jewelGlow} cut={PORTRAIT_JEWEL_CUT} />
}
