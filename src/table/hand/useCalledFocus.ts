import { useContext, useEffect, useRef } from 'react'
import { ShownTableContext } from '../stage/shownTable'
import { callFocus } from './callFocus'

/** Brings the focus of a player at the keyboard to what the table asks for, once with each new `call`. */
export function useCalledFocus(call: string | null, find: () => HTMLElement | null | undefined): void {
  const latest = useRef(find)
  latest.current = find
  const isOnlyShown = useContext(ShownTableContext)
  useEffect(() => {
    if (call !== null && !isOnlyShown) return callFocus({ find: () => latest.current() })
  }, [call, isOnlyShown])
}
