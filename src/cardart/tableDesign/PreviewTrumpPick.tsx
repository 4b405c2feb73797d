/*
 * Offers cards as buttons for choosing the trump. The selection belongs to the caller: a click
 * only reports the card through onPick, and the highlight moves once a new selectedIndex comes in.
 */
import { SUIT_LETTER_GLYPHS } from '../suitLetters'
import { TableCard } from '../TableCard'
import type { PreviewCard } from './previewCards'
import './PreviewTrumpPick.css'

export interface PreviewTrumpPickProps {
  label?: string
  cards: readonly PreviewCard[]
  /**
   * Position in cards, which are shown unsorted. When omitted, no card is marked as pressed.
   */
  selectedIndex?: number
  cardWidth?: number
  onPick?: (index: number, card: PreviewCard) => void
}

export function PreviewTrumpPick({
  label = 'Choose trump card',
  cards,
  selectedIndex,
  cardWidth = 70,
  onPick,
}: PreviewTrumpPickProps) {
  // The caption is fixed, whereas label changes with the phase of the bidding.
  return (
    <section className="vp-pick vp-plate" data-testid="v304-trump-pick">
      <span className="vp-caption">CHOOSE YOUR TRUMP</span>
      <p>{label}</p>
      <div>
        {cards.map((card, index) => (
          <button
            key={index}
            type="button"
            data-testid={`v304-pick-card-${index}`}
            aria-label={card.rank + SUIT_LETTER_GLYPHS[card.suit]}
            aria-pressed={index === selectedIndex}
            onClick={() => onPick?.(index, card)}
          >
            <TableCard rank={card.rank} suit={card.suit} width={cardWidth} />
          </button>
        ))}
      </div>
    </section>
  )
}
