import { useEffect, useSyncExternalStore } from 'react'
import type { GameSnapshot, LocalDriver } from './localDriver'

/** Lets a game run while its page is open, and draws the page anew with every change. */
export function useLocalDriver<State, Event>(driver: LocalDriver<State, Event>): GameSnapshot<State> {
  useEffect(() => driver.run(), [driver])
  return useSyncExternalStore(driver.subscribe, driver.read)
}
