import type { SuitLetter } from '../../cardart/suitLetters'
import { TableCard } from '../../cardart/TableCard'
import type { Rank } from '../../engine/rules/cards'
import { KESTANI_BIDS } from '../../game29/rules/bids'
import '../../learn/onboarding/CinematicStage.css'
import './StepDrawings.css'

type DrawnCard = readonly [Rank, SuitLetter]

const FIRST_FOUR: readonly DrawnCard[] = [
  ['J', 'H'],
  ['9', 'H'],
  ['A', 'S'],
  ['10', 'D'],
]
const CARD_WIDTH = 112

const FaceUpCard = ({ card: [rank, suit] }: { card: DrawnCard }) => (
  <TableCard rank={rank} suit={suit} width={CARD_WIDTH} />
)
const FaceDownCard = () => <TableCard back cardBackId="back_kolam" width={CARD_WIDTH} />

/** Shows the first four cards in the player's hand, and behind them the four cards that are dealt later. */
export const DealDrawing = () => (
  <div className="k29-ob-deal">
    <div className="cinema-fan k29-ob-fan">
      {FIRST_FOUR.map((card) => (
        <FaceUpCard key={card.join('')} card={card} />
      ))}
    </div>
    <div className="cinema-fan k29-ob-fan">
      {FIRST_FOUR.map(([rank]) => (
        <FaceDownCard key={rank} />
      ))}
    </div>
  </div>
)

/** Shows the first four cards of the player who bids. The card that is face down determines the trump suit. */
export const TrumpDrawing = () => (
  <div className="cinema-fan k29-ob-fan k29-ob-trump">
    {FIRST_FOUR.slice(1).map((card) => (
      <FaceUpCard key={card.join('')} card={card} />
    ))}
    <FaceDownCard />
  </div>
)

const STAIR_WIDTH = 25
const HIGHEST_BID = 28

/** Shows all possible bids as stairs. A gap separates the first from the second round of bidding. */
export const BidDrawing = () => (
  <svg className="k29-ob-stairs" viewBox="0 0 330 190">
    {Object.values(KESTANI_BIDS).flatMap((bids, bidRound) =>
      bids.map((bid) => {
        const height = 34 + (bid - 16) * 10
        const x = (bid - 16) * STAIR_WIDTH + 3
        return (
          <g key={bid} data-auction={bidRound} data-highest={bid === HIGHEST_BID || undefined}>
            <rect x={x} y={166 - height} width={STAIR_WIDTH - 3} height={height} rx={4} />
            <text x={x + (STAIR_WIDTH - 3) / 2} y={182 - height}>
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
