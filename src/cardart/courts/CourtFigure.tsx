import type { ComponentType } from 'react'
import type { SuitLetter } from '../suitLetters'
import { SUIT_ART, type SuitArt } from './courtArt'
import { rhombi } from './engraving'
import { JackFigure } from './JackFigure'
import { KingFigure } from './KingFigure'
import { QueenFigure } from './QueenFigure'

const FIGURE_OF_RANK = new Map<string, ComponentType<{ suit: SuitArt }>>([
  ['K', KingFigure],
  ['Q', QueenFigure],
  ['J', JackFigure],
])

const STUDS = rhombi(
  Array.from({ length: 13 }, (_, i) => [17 + 5.5 * i, 133.4] as const),
  2,
  1.6,
)

interface CourtFigureProps {
  rank: string
  suit: SuitLetter
}

/**
 * The figure of a king, queen or jack, without the panel behind it. The figure is 100 units wide, and its lower edge is
 * at y = 132.
 */
export function CourtFigure({ rank, suit }: CourtFigureProps) {
  const Figure = FIGURE_OF_RANK.get(rank)
  const art = SUIT_ART[suit] ?? SUIT_ART.C
  return (
    <g strokeLinejoin="round" strokeLinecap="round">
      {Figure && (
        <>
          <Figure suit={art} />
          <Parapet suit={art} />
        </>
      )}
    </g>
  )
}

/** The ledge in front of the figure, at the lower edge of the panel. */
function Parapet({ suit }: { suit: SuitArt }) {
  return (
    <>
      <path d="M13.2 131.6H86.8V135.1H13.2Z" fill={suit.accent} stroke={suit.ink} strokeWidth={0.4} />
      <path d={STUDS} fill={suit.ink} />
      <path d="M14 132.2H86" stroke="#fff" strokeWidth={0.3} opacity={0.6} />
    </>
  )
}
