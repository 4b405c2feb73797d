/*
 * Fixes one cut for the jewels of the court frame, so callers pass just position, radius and
 * colours.
 */
import { Jewel, type JewelCut } from './Jewel'

const COURT_JEWEL_CUT: JewelCut = { glowRadius: 1.55, glowOpacity: 0.22, outlineWidth: 0.5, specular: [0.4, 0.26] }

interface CourtJewelProps {
  cx: number
  cy: number
  r: number
  gradientId: string
  glow: string
}

export function CourtJewel(props: CourtJewelProps) {
  return <Jewel {...props} cut={COURT_JEWEL_CUT} />
}
