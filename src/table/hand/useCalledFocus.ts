import { useContext, useEffect, useRef } from 'react'
import { afterFrame } from '../../shell/hooks/afterFrame'
import { ShownTableContext } from '../stage/shownTable'

/** A player who has touched nothing yet may be one with a keyboard. */
let playsByKey = true
if (typeof window !== 'undefined') {
  window.addEventListener('pointerdown', () => (playsByKey = false), { capture: true, passive: true })
  window.addEventListener('keydown', () => (playsByKey = true), { capture: true, passive: true })
}

/**
 * Brings the focus of a player at the keyboard to what the table asks for, with each new `call`. It comes from nowhere,
 * from the bidding or from the hand; whoever writes in the chat is left alone. Taking the focus before the frame is
 * shown would have the browser lay the table out once more.
 */
export function useCalledFocus(call: string | null, find: () => HTMLElement | null | undefined): void {
  const latest = useRef(find)
  latest.current = find
  const isOnlyShown = useContext(ShownTableContext)
  useEffect(() => {
    if (call === null || !playsByKey || isOnlyShown) return
    return afterFrame(() => {
      const { activeElement: focused, body } = document
      const isFree = focused === null || focused === body || focused.closest('.pt-bid-panel, .pt-hand-fan') !== null
      if (isFree) latest.current()?.focus({ preventScroll: true })
    })
  }, [call, isOnlyShown])
}
