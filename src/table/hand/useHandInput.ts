import { type KeyboardEvent, type PointerEvent, type RefObject, type SyntheticEvent, useRef, useState } from 'react'
import type { CardView } from '../../engine/view/tableView'
import { HAND_CARD_WIDTH } from '../stage/tableGeometry'
import { OVER_TRICK_SCALE } from './draggedCard'
import { findCardElement } from './findCardElement'
import { saveReleasePosition } from './playedCardPosition'
import { isKeyMeantElsewhere } from './requestFocus'
import type { VisibleReason } from './UnplayableBubble'
import type { UnplayableReasons } from './unplayableReasons'
import { useCardDrag } from './useCardDrag'

interface Hand {
  cards: readonly CardView[]
  /** The angle of each card in the fan. */
  angles: readonly number[]
  pickingTrump: boolean
  unplayableReasons?: UnplayableReasons
  onPlayCard: (card: CardView) => void
  onPickTrump?: (card: CardView) => void
  onDragOverChange?: (isOver: boolean) => void
}

/** A tap within this time after playing a card is the second half of a double tap and is ignored. */
const DOUBLE_TAP_MS = 500

/**
 * Handles touch, mouse and keyboard input for the cards in the hand. The returned `handlers` belong on the fan's
 * element.
 */
export function useHandInput(fan: RefObject<HTMLElement | null>, hand: Hand) {
  const { cards, angles, pickingTrump, unplayableReasons, onPickTrump } = hand
  const [pressingId, setPressingId] = useState<string | null>(null)
  const [pointedId, setPointedId] = useState<string | null>(null)
  const playedAtMs = useRef(Number.NEGATIVE_INFINITY)
  const [unplayableReason, setReason] = useState<VisibleReason | null>(null)
  // Hides the explanation above an unplayable card when it no longer applies, for example when the player's turn
  // starts.
  if (unplayableReason && unplayableReasons?.[unplayableReason.cardId] !== unplayableReason.text) setReason(null)

  const { dragged, drag } = useCardDrag(cards, {
    onDrop: (card, element) => {
      saveReleasePosition(card.id, element, HAND_CARD_WIDTH * OVER_TRICK_SCALE, 0)
      hand.onPlayCard(card)
    },
    onOverChange: (isOver) => hand.onDragOverChange?.(isOver),
  })

  const isEnabled = (card: CardView) => pickingTrump || card.legalToPlay === true
  const cardUnder = ({ target }: SyntheticEvent) => {
    const id = target instanceof Element && target.closest<HTMLElement>('[data-card-id]')?.dataset.cardId
    return cards.find((card) => card.id === id)
  }
  const elementOf = (card: CardView) => findCardElement(fan.current, card.id)
  const innerElementOf = (card: CardView) => elementOf(card)?.querySelector<HTMLElement>('.pt-hand-card__lift')

  const activate = (card: CardView) => {
    if (!isEnabled(card)) {
      const text = unplayableReasons?.[card.id]
      const isSecondTap = performance.now() - playedAtMs.current < DOUBLE_TAP_MS
      if (text && !isSecondTap) setReason((before) => ({ text, cardId: card.id, count: (before?.count ?? 0) + 1 }))
    } else if (pickingTrump && onPickTrump) onPickTrump(card)
    else {
      const innerElement = innerElementOf(card)
      if (innerElement) saveReleasePosition(card.id, innerElement, HAND_CARD_WIDTH, angles[cards.indexOf(card)])
      playedAtMs.current = performance.now()
      hand.onPlayCard(card)
    }
  }

  const endPress = () => setPressingId(null)

  return {
    dragged,
    pressingId,
    pointedId,
    unplayableReason,
    hideUnplayableReason: () => setReason(null),
    isEnabled,
    handlers: {
      onClick(event: SyntheticEvent) {
        const card = cardUnder(event)
        endPress()
        if (card && !drag.ignoresClick()) activate(card)
      },
      onKeyDown(event: KeyboardEvent) {
        const card = cardUnder(event)
        if (!card || (event.key !== 'Enter' && event.key !== ' ')) return
        event.preventDefault()
        const isIntended = !event.repeat && (pickingTrump || !isKeyMeantElsewhere(event.key))
        if (isIntended) activate(card)
      },
      // Prevents the browser from moving the focus when a drag starts, which would force a layout.
      onMouseDown: (event: SyntheticEvent) => event.preventDefault(),
      onPointerDown(event: PointerEvent<HTMLElement>) {
        const card = cardUnder(event)
        const innerElement = card && innerElementOf(card)
        if (!innerElement) return
        setReason(null)
        if (isEnabled(card)) setPressingId(card.id)
        if (card.legalToPlay && !pickingTrump) drag.press(event, card, innerElement, angles[cards.indexOf(card)])
      },
      onPointerMove(event: PointerEvent) {
        drag.move(event)
        if (event.pointerType === 'mouse' && event.buttons === 0) setPointedId(cardUnder(event)?.id ?? null)
      },
      onPointerUp(event: PointerEvent<HTMLElement>) {
        // The card is released only after the click event, so that the release and the click cause a single render.
        setTimeout(endPress)
        drag.release(event)
      },
      onPointerCancel(event: PointerEvent<HTMLElement>) {
        endPress()
        drag.cancel(event)
      },
      onPointerLeave: () => setPointedId(null),
    },
  }
}
