/*
 * Remembers which card in the fan holds keyboard focus and, after a render in which that card has
 * left `ids`, focuses the card now at its position. The ref carries the memory from one render to
 * the next, so the check for a lost card must come before `remember` overwrites it.
 */
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { cardInFan } from './cardInFan'

/** Moves the focus to the next card after the focused one was played, so that keyboard users stay in the hand. */
export function useKeptFocus(fan: RefObject<HTMLElement | null>, ids: readonly string[]): void {
  const focused = useRef<{ id: string; index: number } | null>(null)
  useLayoutEffect(() => {
    const element = fan.current
    if (!element) return
    // The body is the active element once the focused card has been removed. If focus has already
    // gone elsewhere, it is left there.
    const lost = focused.current && !ids.includes(focused.current.id) && document.activeElement === document.body
    if (lost && focused.current) {
      // With 8 cards and the last one (index 7) played, min(7, 6) picks the new last card.
      const next = ids[Math.min(focused.current.index, ids.length - 1)]
      cardInFan(element, next)?.focus({ preventScroll: true })
    }
    const remember = () => {
      const { activeElement } = document
      const isByKey = activeElement && element.contains(activeElement) && activeElement.matches(':focus-visible')
      const id = isByKey ? activeElement.closest<HTMLElement>('[data-card-id]')?.dataset.cardId : undefined
      focused.current = id === undefined ? null : { id, index: ids.indexOf(id) }
    }
    remember()
    element.addEventListener('focusin', remember)
    return () => element.removeEventListener('focusin', remember)
  })
}
