/*
 * Keeps a record of the keyboard-focused card and uses it after each render to refocus the hand
 * when that card has gone. The layout effect has no dependency list, so each run first compares
 * the old record with the new `ids`, then renews the record and the listener.
 */
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { findCardElement } from './findCardElement'

/** Moves the focus to the next card after the focused one was played, so that keyboard users stay in the hand. */
export function useRestoreHandFocus(fan: RefObject<HTMLElement | null>, ids: readonly string[]): void {
  const focusedCard = useRef<{ id: string; index: number } | null>(null)
  useLayoutEffect(() => {
    const element = fan.current
    if (!element) return
    const lastFocused = focusedCard.current
    if (lastFocused && !ids.includes(lastFocused.id) && document.activeElement === document.body) {
      // The cards after the played one move up, so the same index is its right-hand neighbour.
      // Playing index 2 of 5 focuses the new index 2.
      const next = ids[Math.min(lastFocused.index, ids.length - 1)]
      findCardElement(element, next)?.focus({ preventScroll: true })
    }
    const saveFocusedCard = () => {
      const { activeElement } = document
      // Focus that does not match `:focus-visible` clears the record, so such a card is not
      // replaced when it goes.
      const isKeyboardFocus =
        activeElement && element.contains(activeElement) && activeElement.matches(':focus-visible')
      const id = isKeyboardFocus ? activeElement.closest<HTMLElement>('[data-card-id]')?.dataset.cardId : undefined
      focusedCard.current = id === undefined ? null : { id, index: ids.indexOf(id) }
    }
    saveFocusedCard()
    element.addEventListener('focusin', saveFocusedCard)
    return () => element.removeEventListener('focusin', saveFocusedCard)
  })
}
