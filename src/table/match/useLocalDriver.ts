import { useEffect, useSyncExternalStore } from 'react'
import type { GameSnapshot, LocalDriver } from './localDriver'

/**
 * Lets a game run while its page is open, and draws the page anew with every change. At once: drawn in small steps, it
 * would come too late for a quick second tap, and wait for a mouse that never rests.
 */
export function useLocalDriver<State, Event>(driver: LocalDriver<State, Event>): GameSnapshot<State> {
  useEffect(() => driver.run(), [driver])
  return useSyncExternalStore(driver.subscribe, driver.read)
}
