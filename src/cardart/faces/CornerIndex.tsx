import type { Rank } from '../../engine/rules/cards'
import { Lettering } from '../Lettering'
import type { SuitLetter } from '../suitLetters'
import { indexInk } from './facePaints'
import { SuitGlyph } from './SuitGlyph'

/** The wide ranks are set narrower, or they would run over the frame or under a court's panel. */
const NARROWED: Partial<Record<Rank, number>> = { '10': 0.76, Q: 0.84, K: 0.88 }

type CornerIndexProps = { rank: Rank; suit: SuitLetter; embossed: boolean }

/** The rank on its baseline at the origin, its suit beneath; embossed, with light caught on the lower edge. */
export function CornerIndex({ rank, suit, embossed }: CornerIndexProps) {
  return (
    <>
      {embossed && (
        <g transform="translate(0 1.4)" opacity={0.65}>
          <Signs rank={rank} suit={suit} ink="#fff" edge="#fff" />
        </g>
      )}
      <Signs rank={rank} suit={suit} ink={indexInk(suit)} edge="#1a0f02" />
    </>
  )
}

function Signs({ rank, suit, ink, edge }: { rank: Rank; suit: SuitLetter; ink: string; edge: string }) {
  return (
    <>
      <Lettering text={rank} size={129} y={0} standing narrow={NARROWED[rank]} fill={ink} edge={edge} edgeWidth={2.6} />
      <SuitGlyph suit={suit} fill={ink} transform="translate(0 130) scale(0.99)" />
    </>
  )
}
