import { useCallback, useSyncExternalStore } from 'react'

export function matchesMedia(query: string): boolean {
  return typeof window !== 'undefined' && window.matchMedia?.(query).matches === true
}

export function useMediaQuery(query: string): boolean {
  const subscribe = useCallback(
    (listener: () => void) => {
      const media = window.matchMedia?.(query)
      media?.addEventListener('change', listener)
      return () => media?.removeEventListener('change', listener)
    },
    [query],
  )
  return useSyncExternalStore(
    subscribe,
    () => matchesMedia(query),
    () => false,
  )
}

const REDUCED_MOTION = '(prefers-reduced-motion: reduce)'
export const prefersReducedMotion = () => matchesMedia(REDUCED_MOTION)
export const usePrefersReducedMotion = () => useMediaQuery(REDUCED_MOTION)
