import { useEffect, useSyncExternalStore } from 'react'
import type { GameSnapshot, LocalDriver } from './localDriver'

/**
 * Runs a game while the page is open, and renders every change synchronously. A concurrent render could be too late for
 * a quick second tap, and would be postponed while the mouse is moving.
 */
export function useLocalDriver<State, Event>(driver: LocalDriver<State, Event>): GameSnapshot<State> {
  useEffect(() => driver.run(), [driver])
  return useSyncExternalStore(driver.subscribe, driver.read)
}
