import { useCallback, useMemo, useSyncExternalStore } from 'react'

export function matchesMedia(query: string): boolean {
  return typeof window !== 'undefined' && window.matchMedia?.(query).matches === true
}

export function useMediaQuery(query: string): boolean {
  // Cached, because `matchMedia` creates a new object on each call.
  const media = useMemo(() => (typeof window === 'undefined' ? undefined : window.matchMedia?.(query)), [query])
  const subscribe = useCallback(
    (listener: () => void) => {
      media?.addEventListener('change', listener)
      return () => media?.removeEventListener('change', listener)
    },
    [media],
  )
  return useSyncExternalStore(
    subscribe,
    () => media?.matches === true,
    () => false,
  )
}

const REDUCED_MOTION_QUERY = '(prefers-reduced-motion: reduce)'
/** Attribute that is set while the player has turned animations off in the settings. */
const REDUCED_MOTION_ATTRIBUTE = 'data-reduced-motion'

const isMotionSwitchedOff = () =>
  typeof document !== 'undefined' && document.documentElement.getAttribute(REDUCED_MOTION_ATTRIBUTE) === '1'

function subscribeToSwitch(listener: () => void): () => void {
  const observer = new MutationObserver(listener)
  observer.observe(document.documentElement, { attributeFilter: [REDUCED_MOTION_ATTRIBUTE] })
  return () => observer.disconnect()
}

/** Whether the player prefers reduced motion, by the device's setting or by the game's own. */
export const prefersReducedMotion = () => isMotionSwitchedOff() || matchesMedia(REDUCED_MOTION_QUERY)

export function usePrefersReducedMotion(): boolean {
  const isSystemMotionReduced = useMediaQuery(REDUCED_MOTION_QUERY)
  return useSyncExternalStore(subscribeToSwitch, isMotionSwitchedOff, () => false) || isSystemMotionReduced
}

export const switchMotionOff = (isOff: boolean) => {
  if (isOff) document.documentElement.setAttribute(REDUCED_MOTION_ATTRIBUTE, '1')
  else document.documentElement.removeAttribute(REDUCED_MOTION_ATTRIBUTE)
}
