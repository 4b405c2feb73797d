import { startTransition, useEffect, useState } from 'react'
import type { GameSnapshot, LocalDriver } from './localDriver'

/**
 * Lets a game run while its page is open, and draws the page anew with every change: in small steps, between which a slow
 * phone answers a touch.
 */
export function useLocalDriver<State, Event>(driver: LocalDriver<State, Event>): GameSnapshot<State> {
  const [shown, show] = useState(driver.read)
  useEffect(() => {
    const draw = () => startTransition(() => show(driver.read()))
    const leave = driver.subscribe(draw)
    const stop = driver.run()
    draw()
    return () => {
      stop()
      leave()
    }
  }, [driver])
  return shown
}
