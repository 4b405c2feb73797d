import { useEffect, useRef } from 'react'
import { onReconnectOrReturn } from '../device/onReconnectOrReturn'

/** Repeats a failed request when the connection is back or the player returns to the page. */
export function useRetryOnReconnect(hasFailed: boolean, request: () => void): void {
  const latest = useRef(request)
  latest.current = request
  useEffect(() => (hasFailed ? onReconnectOrReturn(() => latest.current()) : undefined), [hasFailed])
}
