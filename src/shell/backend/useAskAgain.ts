import { useEffect, useRef } from 'react'
import { onReturn } from '../device/onReturn'

/** Repeats a failed request when the connection is back or the player returns to the page. */
export function useAskAgain(hasFailed: boolean, ask: () => void): void {
  const latest = useRef(ask)
  latest.current = ask
  useEffect(() => (hasFailed ? onReturn(() => latest.current()) : undefined), [hasFailed])
}
