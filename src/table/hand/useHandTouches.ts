import { type KeyboardEvent, type PointerEvent, type RefObject, type SyntheticEvent, useRef, useState } from 'react'
import type { CardView } from '../../engine/view/tableView'
import { HAND_CARD_WIDTH } from '../stage/tableGeometry'
import { isFocusJustTaken } from './callFocus'
import { cardInFan } from './cardInFan'
import { OVER_SCALE } from './heldCard'
import type { PlayRefusals } from './playRefusals'
import type { ShownRefusal } from './RefusalBubble'
import { noteThrow } from './thrownCards'
import { useCardDrag } from './useCardDrag'

interface Hand {
  cards: readonly CardView[]
  /** The angle of each card in the fan. */
  angles: readonly number[]
  pickingTrump: boolean
  refusals?: PlayRefusals
  onPlayCard: (card: CardView) => void
  onPickTrump?: (card: CardView) => void
  onDragOverChange?: (isOver: boolean) => void
}

/** A tap within this time after playing a card is the second half of a double tap and is ignored. */
const DOUBLE_TAP_MS = 500

const ARROWS: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 }

/**
 * Handles touch, mouse and keyboard input for the cards in the hand. The returned `handlers` belong on the fan's
 * element.
 */
export function useHandTouches(fan: RefObject<HTMLElement | null>, hand: Hand) {
  const { cards, angles, pickingTrump, refusals, onPickTrump } = hand
  const [pressingId, setPressingId] = useState<string | null>(null)
  const [pointedId, setPointedId] = useState<string | null>(null)
  const playedAtMs = useRef(Number.NEGATIVE_INFINITY)
  const [refusal, setRefusal] = useState<ShownRefusal | null>(null)
  // Hides the explanation above an unplayable card when it no longer applies, for example when the player's turn
  // starts.
  if (refusal && refusals?.[refusal.cardId] !== refusal.text) setRefusal(null)

  const { dragged, drag } = useCardDrag(cards, {
    onDrop: (card, element) => {
      noteThrow(card.id, element, HAND_CARD_WIDTH * OVER_SCALE, 0)
      hand.onPlayCard(card)
    },
    onOverChange: (isOver) => hand.onDragOverChange?.(isOver),
  })

  const isEnabled = (card: CardView) => pickingTrump || card.legalToPlay === true
  const cardUnder = ({ target }: SyntheticEvent) => {
    const id = target instanceof Element && target.closest<HTMLElement>('[data-card-id]')?.dataset.cardId
    return cards.find((card) => card.id === id)
  }
  const elementOf = (card: CardView) => cardInFan(fan.current, card.id)
  const liftOf = (card: CardView) => elementOf(card)?.querySelector<HTMLElement>('.pt-hand-card__lift')

  const activate = (card: CardView) => {
    if (!isEnabled(card)) {
      const text = refusals?.[card.id]
      const isSecondTap = performance.now() - playedAtMs.current < DOUBLE_TAP_MS
      if (text && !isSecondTap) setRefusal((before) => ({ text, cardId: card.id, count: (before?.count ?? 0) + 1 }))
    } else if (pickingTrump && onPickTrump) onPickTrump(card)
    else {
      const lift = liftOf(card)
      if (lift) noteThrow(card.id, lift, HAND_CARD_WIDTH, angles[cards.indexOf(card)])
      playedAtMs.current = performance.now()
      hand.onPlayCard(card)
    }
  }

  const letGo = () => setPressingId(null)

  return {
    dragged,
    pressingId,
    pointedId,
    refusal,
    forgetRefusal: () => setRefusal(null),
    isEnabled,
    handlers: {
      onClick(event: SyntheticEvent) {
        const card = cardUnder(event)
        letGo()
        if (card && !drag.swallowsClick()) activate(card)
      },
      onKeyDown(event: KeyboardEvent) {
        const card = cardUnder(event)
        if (!card) return
        if (event.key === 'Enter' || event.key === ' ') {
          event.preventDefault()
          const isMeant = !event.repeat && (pickingTrump || !isFocusJustTaken())
          if (isMeant) activate(card)
        } else if (event.key in ARROWS) {
          const next = cards[cards.indexOf(card) + ARROWS[event.key]]
          if (next) elementOf(next)?.focus()
        }
      },
      // Keeps the focus where it is when a drag starts. Moving it would force a layout.
      onMouseDown: (event: SyntheticEvent) => event.preventDefault(),
      onPointerDown(event: PointerEvent<HTMLElement>) {
        const card = cardUnder(event)
        const lift = card && liftOf(card)
        if (!lift) return
        setRefusal(null)
        if (isEnabled(card)) setPressingId(card.id)
        if (card.legalToPlay && !pickingTrump) drag.press(event, card, lift, angles[cards.indexOf(card)])
      },
      onPointerMove(event: PointerEvent) {
        drag.move(event)
        if (event.pointerType === 'mouse' && event.buttons === 0) setPointedId(cardUnder(event)?.id ?? null)
      },
      onPointerUp(event: PointerEvent<HTMLElement>) {
        // Delayed, so that the click event that follows is handled in the same render.
        setTimeout(letGo)
        drag.release(event)
      },
      onPointerCancel(event: PointerEvent<HTMLElement>) {
        letGo()
        drag.cancel(event)
      },
      onPointerLeave: () => setPointedId(null),
    },
  }
}
