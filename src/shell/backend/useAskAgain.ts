import { useEffect, useRef } from 'react'
import { onReturn } from '../device/onReturn'

/** What a lost line has kept from a page is asked for again by itself: when there is a line, or somebody looks again. */
export function useAskAgain(hasFailed: boolean, ask: () => void): void {
  const latest = useRef(ask)
  latest.current = ask
  useEffect(() => (hasFailed ? onReturn(() => latest.current()) : undefined), [hasFailed])
}
