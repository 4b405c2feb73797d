import { type FocusEvent, type RefObject, useContext, useEffect, useLayoutEffect, useRef } from 'react'
import type { CardView } from '../../engine/view/tableView'
import { DisplayOnlyContext } from '../stage/displayOnlyTable'
import { findCardElement } from './findCardElement'
import { isFocusLost, moveFocus } from './requestFocus'

/** After the deal, a dialog of the table has this time to take the focus first. */
const AFTER_DEAL_MS = 400

/**
 * Keeps the focus in the hand while the player has nothing to decide. Players can then read their cards with the arrow
 * keys, and screen readers do not start again at the top of the page when a played card or a button disappears. Returns
 * the handler for the `focus` events of the fan.
 */
export function useRestingFocus(
  fan: RefObject<HTMLElement | null>,
  cards: readonly CardView[],
  { isDealing, isEnabled }: { isDealing: boolean; isEnabled: (card: CardView) => boolean },
) {
  const isInactive = useContext(DisplayOnlyContext) || isDealing
  const lastFocused = useRef({ id: '', index: 0 })
  const moveToHand = () => {
    const { id, index } = lastFocused.current
    const rememberedCard = cards.find((card) => card.id === id) ?? cards[Math.min(index, cards.length - 1)]
    const next = [rememberedCard, ...cards].find((card) => card && isEnabled(card)) ?? rememberedCard
    const element = next && findCardElement(fan.current, next.id)
    if (element) moveFocus(element)
  }
  // Runs after every change of the table, because each of them can remove the focused element.
  useLayoutEffect(() => {
    if (!isInactive && isFocusLost()) moveToHand()
  })
  const latestMove = useRef(moveToHand)
  latestMove.current = moveToHand
  useEffect(() => {
    if (isInactive) return
    const timer = setTimeout(() => document.activeElement === document.body && latestMove.current(), AFTER_DEAL_MS)
    return () => clearTimeout(timer)
  }, [isInactive])
  return ({ target }: FocusEvent) => {
    const id = target.closest<HTMLElement>('[data-card-id]')?.dataset.cardId
    if (id) lastFocused.current = { id, index: cards.findIndex((card) => card.id === id) }
  }
}
