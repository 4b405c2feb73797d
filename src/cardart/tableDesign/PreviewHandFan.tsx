/*
 * Shows a hand of cards as a sorted, overlapping fan of buttons. Each card is paired with its
 * index in the caller's array before sorting, and previewFanLayout then supplies a position for
 * each place in the sorted row. Selection, playability, test ids and the click callback use the
 * caller's index; only placement and stacking use the sorted place.
 */
import { type CSSProperties, useMemo } from 'react'
import { SUIT_LETTER_GLYPHS, type SuitLetter } from '../suitLetters'
import { TableCard } from '../TableCard'
import { comparePreviewCards, type PreviewCard, previewFanLayout, previewSuitOrder } from './previewCards'
import './PreviewHandFan.css'

interface PreviewHandFanProps {
  cards: readonly PreviewCard[]
  trumpSuit?: SuitLetter
  trumpRevealed?: boolean
  selectedIndex?: number
  /**
   * When omitted, every card is playable; an empty array makes none playable.
   */
  playableIndices?: readonly number[]
  scale?: number
  onCardClick?: (index: number, card: PreviewCard) => void
}

export function PreviewHandFan({
  cards,
  trumpSuit,
  trumpRevealed = false,
  selectedIndex = -1,
  playableIndices,
  scale = 1,
  onCardClick,
}: PreviewHandFanProps) {
  // The order is recomputed only when a dependency changes, so a hand that is mutated in place
  // keeps its old order.
  const sorted = useMemo(() => {
    const order = previewSuitOrder(trumpSuit, trumpRevealed)
    // map builds a new array, so sort leaves the readonly prop untouched. In PREVIEW_SAMPLE_HAND
    // the only club has index 3, but lands at place 2, after the two diamonds.
    return cards
      .map((card, index) => ({ card, index }))
      .sort((first, second) => comparePreviewCards(order, first.card, second.card))
  }, [cards, trumpSuit, trumpRevealed])
  // Eight cards at scale 1 are 150 wide with a step of 52.5, which gives a width of 7 × 52.5 + 150
  // = 517.5.
  const { cardWidth, width, positions } = previewFanLayout(cards.length, scale)
  return (
    <div className="vp-fan" data-testid="v304-hand-fan" style={{ width }}>
      {sorted.map(({ card, index }, i) => {
        const isPlayable = playableIndices?.includes(index) ?? true
        const { left, turn, rise } = positions[i]
        // zIndex grows from left to right, so each card covers the edge of the one before it. The
        // rise is negated because it counts upwards, whereas CSS lengths count downwards.
        const style: CSSProperties & Record<`--${string}`, string> = {
          left,
          zIndex: i + 1,
          '--turn': `${turn}deg`,
          '--rise': `${-rise}px`,
        }
        // aria-disabled, unlike disabled, leaves an unplayable card focusable; it ignores clicks
        // because it gets no handler.
        return (
          <button
            key={index}
            type="button"
            className="vp-fan__card"
            data-testid={`v304-fan-card-${index}`}
            data-selected={index === selectedIndex}
            data-playable={isPlayable}
            data-trump={trumpRevealed && card.suit === trumpSuit}
            aria-label={card.rank + SUIT_LETTER_GLYPHS[card.suit]}
            aria-disabled={!isPlayable}
            style={style}
            onClick={isPlayable ? () => onCardClick?.(index, card) : undefined}
          >
            <TableCard rank={card.rank} suit={card.suit} width={cardWidth} />
          </button>
        )
      })}
    </div>
  )
}
