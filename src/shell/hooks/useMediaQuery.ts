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

const REDUCED_MOTION = '(prefers-reduced-motion: reduce)'
/** Attribute that is set while the player has turned animations off in the settings. */
const SWITCH = 'data-reduced-motion'

const isSwitchedOff = () => typeof document !== 'undefined' && document.documentElement.getAttribute(SWITCH) === '1'

function followSwitch(listener: () => void): () => void {
  const observer = new MutationObserver(listener)
  observer.observe(document.documentElement, { attributeFilter: [SWITCH] })
  return () => observer.disconnect()
}

/** Whether the player prefers reduced motion, by the device's setting or by the game's own. */
export const prefersReducedMotion = () => isSwitchedOff() || matchesMedia(REDUCED_MOTION)

export function usePrefersReducedMotion(): boolean {
  const isSystemStill = useMediaQuery(REDUCED_MOTION)
  return useSyncExternalStore(followSwitch, isSwitchedOff, () => false) || isSystemStill
}

export const switchMotionOff = (isOff: boolean) => {
  if (isOff) document.documentElement.setAttribute(SWITCH, '1')
  else document.documentElement.removeAttribute(SWITCH)
}
