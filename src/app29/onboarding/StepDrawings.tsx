import type { SuitLetter } from '../../cardart/suitLetters'
import { TableCard } from '../../cardart/TableCard'
import type { Rank } from '../../engine/rules/cards'
import { KESTANI_BIDS } from '../../game29/rules/bids'
import '../../learn/onboarding/CinematicStage.css'
import './StepDrawings.css'

type Drawn = readonly [Rank, SuitLetter]

const FIRST_FOUR: readonly Drawn[] = [
  ['J', 'H'],
  ['9', 'H'],
  ['A', 'S'],
  ['10', 'D'],
]
const WIDTH = 112

const Open = ({ card: [rank, suit] }: { card: Drawn }) => <TableCard rank={rank} suit={suit} width={WIDTH} />
const Closed = () => <TableCard back cardBackId="back_kolam" width={WIDTH} />

/** Shows the first four cards in the player's hand, and behind them the four cards that are dealt later. */
export const DealDrawing = () => (
  <div className="k29-ob-deal">
    <div className="cinema-fan k29-ob-fan">
      {FIRST_FOUR.map((card) => (
        <Open key={card.join('')} card={card} />
      ))}
    </div>
    <div className="cinema-fan k29-ob-fan">
      {FIRST_FOUR.map(([rank]) => (
        <Closed key={rank} />
      ))}
    </div>
  </div>
)

/** Shows the first four cards of the player who bids. The card that is face down determines the trump suit. */
export const TrumpDrawing = () => (
  <div className="cinema-fan k29-ob-fan k29-ob-trump">
    {FIRST_FOUR.slice(1).map((card) => (
      <Open key={card.join('')} card={card} />
    ))}
    <Closed />
  </div>
)

const STEP = 25
const HIGHEST = 28

/** Shows all possible bids as stairs. A gap separates the first from the second round of bidding. */
export const BidDrawing = () => (
  <svg className="k29-ob-stairs" viewBox="0 0 330 190">
    {Object.values(KESTANI_BIDS).flatMap((bids, auction) =>
      bids.map((bid) => {
        const height = 34 + (bid - 16) * 10
        const x = (bid - 16) * STEP + 3
        return (
          <g key={bid} data-auction={auction} data-highest={bid === HIGHEST || undefined}>
            <rect x={x} y={166 - height} width={STEP - 3} height={height} rx={4} />
            <text x={x + (STEP - 3) / 2} y={182 - height}>
              {bid}
            </text>
          </g>
        )
      }),
    )}
    <text className="k29-ob-lot" x={50} y={183}>
      four cards
    </text>
    <text className="k29-ob-lot" x={226} y={183}>
      all eight cards
    </text>
  </svg>
)
