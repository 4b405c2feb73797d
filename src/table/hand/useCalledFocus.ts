import { useContext, useEffect, useRef } from 'react'
import { ShownTableContext } from '../stage/shownTable'
import { callFocus } from './callFocus'

/** Moves the focus of a keyboard user to an element once, whenever `call` changes. */
export function useCalledFocus(call: string | null, find: () => HTMLElement | null | undefined): void {
  const latest = useRef(find)
  latest.current = find
  const isOnlyShown = useContext(ShownTableContext)
  useEffect(() => {
    if (call !== null && !isOnlyShown) return callFocus({ find: () => latest.current() })
  }, [call, isOnlyShown])
}
