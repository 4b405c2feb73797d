import { startTransition, useEffect, useRef, useState } from 'react'
import type { GameSnapshot, LocalDriver } from './localDriver'

/**
 * A moving mouse has cards drawn anew again and again, for which React begins the table's drawing anew each time. After
 * this long the table comes first.
 */
const LATE_AFTER_MS = 400

/**
 * Lets a game run while its page is open, and draws the page anew with every change: in small steps, between which a slow
 * phone answers a touch. What a tap has changed is drawn at once: the next tap may be on a button that it has opened.
 */
export function useLocalDriver<State, Event>(driver: LocalDriver<State, Event>): GameSnapshot<State> {
  const [shown, show] = useState(driver.read)
  const drawn = useRef(shown)
  useEffect(() => {
    drawn.current = shown
  }, [shown])
  useEffect(() => {
    let late: ReturnType<typeof setTimeout> | undefined
    const drawLate = () => {
      late = undefined
      if (drawn.current !== driver.read()) show(driver.read())
    }
    const draw = (byTap = false) => {
      if (byTap) return show(driver.read())
      startTransition(() => show(driver.read()))
      late ??= setTimeout(drawLate, LATE_AFTER_MS)
    }
    const leave = driver.subscribe(draw)
    const stop = driver.run()
    draw()
    return () => {
      stop()
      leave()
      clearTimeout(late)
    }
  }, [driver])
  return shown
}
