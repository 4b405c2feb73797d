import {
  type FocusEvent,
  type KeyboardEvent,
  type RefObject,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
} from 'react'
import { DisplayOnlyContext } from '../stage/displayOnlyTable'
import { findCardElement } from './findCardElement'
import { isFocusFree, isFocusLost, isKeyboardInUse, moveFocus } from './requestFocus'

/**
 * After the deal, the bid panel or a dialog has this time to take the focus first. The cards are announced a moment
 * later, because some screen readers stop speaking when the focus moves.
 */
const AFTER_DEAL_MS = 100

const ARROWS: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 }

interface HandFocusOptions<Card> {
  /** True while cards are being dealt or hidden. */
  isBusy: boolean
  isEnabled: (card: Card) => boolean
}

/**
 * Moves the focus through the hand with the arrow keys, and keeps it there while the player has nothing to decide.
 * Players can therefore read their cards at any time, and screen readers do not start again at the top of the page when
 * a played card or a button disappears. Returns the event handlers for the element that contains the cards.
 */
export function useHandFocus<Card extends { readonly id: string }>(
  fan: RefObject<HTMLElement | null>,
  cards: readonly Card[],
  { isBusy, isEnabled }: HandFocusOptions<Card>,
) {
  const isInactive = useContext(DisplayOnlyContext) || isBusy
  const lastFocused = useRef({ id: '', index: 0 })
  const elementOf = (card?: Card) => card && findCardElement(fan.current, card.id)
  const moveToHand = (isHidden?: boolean) => {
    const { id, index } = lastFocused.current
    const rememberedCard = cards.find((card) => card.id === id) ?? cards[Math.min(index, cards.length - 1)]
    const element = elementOf([rememberedCard, ...cards].find((card) => card && isEnabled(card)) ?? rememberedCard)
    if (element) moveFocus(element, isHidden)
  }
  // Runs after every change of the table, because each of them can remove the focused element.
  useLayoutEffect(() => {
    if (!isInactive && isFocusLost()) moveToHand()
  })
  const latestMove = useRef(moveToHand)
  latestMove.current = moveToHand
  useEffect(() => {
    if (isInactive) return
    const takeFreeFocus = () => {
      if (isFocusFree()) latestMove.current(!isKeyboardInUse())
    }
    const timer = setTimeout(takeFreeFocus, AFTER_DEAL_MS)
    // The application removes the focus from cards when the player returns from another window.
    document.addEventListener('visibilitychange', takeFreeFocus)
    return () => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', takeFreeFocus)
    }
  }, [isInactive])

  const indexOfTarget = ({ target }: { target: EventTarget }) => {
    const id = target instanceof Element && target.closest<HTMLElement>('[data-card-id]')?.dataset.cardId
    return cards.findIndex((card) => card.id === id)
  }
  return {
    onFocus(event: FocusEvent) {
      const index = indexOfTarget(event)
      if (index >= 0) lastFocused.current = { id: cards[index].id, index }
    },
    onKeyDownCapture(event: KeyboardEvent) {
      const index = indexOfTarget(event)
      if (event.key in ARROWS && index >= 0) elementOf(cards[index + ARROWS[event.key]])?.focus()
    },
  }
}
