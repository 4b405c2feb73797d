import { useContext, useEffect, useRef } from 'react'
import { DisplayOnlyContext } from '../stage/displayOnlyTable'
import { requestFocus } from './requestFocus'

/**
 * Moves the focus of a keyboard user to the element that `find` returns, once for each new value of `requestKey`.
 * While `requestKey` is null, the focus is not moved.
 */
export function useFocusOnRequest(requestKey: string | null, find: () => HTMLElement | null | undefined): void {
  const latest = useRef(find)
  latest.current = find
  const isOnlyShown = useContext(DisplayOnlyContext)
  useEffect(() => {
    if (requestKey !== null && !isOnlyShown) return requestFocus({ find: () => latest.current() })
  }, [requestKey, isOnlyShown])
}
