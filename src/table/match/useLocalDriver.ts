import { useEffect } from 'react'
import { useStore } from '../../shell/hooks/store'
import type { GameSnapshot, LocalDriver } from './localDriver'

/**
 * Runs a game while the page is open. Changes are rendered synchronously: React postpones concurrent renders while the
 * mouse is moving, and a quick second tap would still see the old state.
 */
export function useLocalDriver<State, Event>(driver: LocalDriver<State, Event>): GameSnapshot<State> {
  useEffect(() => driver.run(), [driver])
  return useStore(driver)
}
