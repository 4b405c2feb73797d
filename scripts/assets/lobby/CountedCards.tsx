/*
 * Draws a row of laid cards and gives each a points disc in the same turned coordinate system, so
 * the disc tilts with its card. Later cards in the list paint over earlier ones and their discs.
 */
import type { SuitLetter } from '../../../src/cardart/suitLetters'
import type { Rank } from '../../../src/engine/rules/cards'
import { LaidCard } from './SingleCard'

type CountedCard = {
  /**
   * Also the React key, so a rank may occur only once in a list.
   */
  rank: Rank
  suit: SuitLetter
  points: number
  x: number
  y: number
  turn: number
  /**
   * Half the card's height is 0.7 times this, which centres the disc on the top edge: 58.8 units
   * from the middle at width 84.
   */
  width: number
}

/** Playing cards with a disc above each that shows the card's points. `ground` is the colour of the discs. */
export const CountedCards = ({ cards, ground }: { cards: readonly CountedCard[]; ground: string }) =>
  cards.map(({ rank, suit, points, x, y, turn, width }) => (
    <g key={rank}>
      <LaidCard rank={rank} suit={suit} width={width} x={x} y={y} turn={turn} />
      <g transform={`translate(${x} ${y}) rotate(${turn}) translate(0 ${-width * 0.7})`}>
        <circle cy={2} r={19} opacity={0.4} />
        <circle r={18} fill={ground} stroke="#f1d27a" strokeWidth={2.4} />
        <circle r={14.4} fill="none" stroke="#f1d27a" strokeWidth={0.8} opacity={0.6} />
        <text
          textAnchor="middle"
          dominantBaseline="central"
          fontFamily="Arial, sans-serif"
          fontSize={17}
          fontWeight={700}
          fill="#ffe9ac"
        >
          {points}
        </text>
      </g>
    </g>
  ))
