import { matchesMedia } from '../../shell/hooks/useMediaQuery'
import { PORTRAIT_PHONE_QUERY } from '../../shell/overlays/OrientationGate'
import { hearOfCovers, isTableCovered } from './coverTable'
import { holdMotion } from './holdMotion'
import type { GameUpdate, LocalGame, Tick } from './localGame'

/** The game as it stands at a moment: countdowns are read against `nowMs`. */
export interface GameSnapshot<State> {
  readonly state: State
  readonly nowMs: number
}

export interface LocalDriver<State, Event> {
  readonly read: () => GameSnapshot<State>
  readonly subscribe: (listener: () => void) => () => void
  /** False when the game did not grant it. */
  readonly send: (event: Event | Tick) => boolean
  /** Lets time run while the table can be seen, until the answer is called. */
  readonly run: () => () => void
}

/** A wake-up that comes later than this finds a device that slept, or a page that its system had frozen. */
const ASLEEP_AFTER_MS = 1500

const TICK: Tick = { kind: 'tick' }

/** A phone held upright shows the request to turn it in place of the table. */
const isOutOfSight = () => document.hidden || isTableCovered() || matchesMedia(PORTRAIT_PHONE_QUERY)

/**
 * Runs a game on the device's own clock: one timer, always for the next thing to happen. It waits for a player who is
 * called away: time in which the table could not be seen does not count.
 */
export function createLocalDriver<State, Event, Effect>(
  game: LocalGame<State, Event, Effect>,
  /** `waitedMs`: how long the game has waited for its player so far. */
  onEffects: (effects: readonly Effect[], state: State, waitedMs: number) => void,
): LocalDriver<State, Event> {
  const listeners = new Set<() => void>()
  const moment = () => ({ now: Date.now(), random: Math.random })
  const first = moment()
  let current: GameSnapshot<State> = { state: game.begin(first), nowMs: first.now }
  let shown = current
  let timer: ReturnType<typeof setTimeout> | undefined
  let isRunning = false
  let isResting = false
  let letMotionGo = () => {}
  /** When the table is to be heard of again: by its timer, or at once when it rests. */
  let expectedAtMs = first.now
  let waitedMs = 0

  function wakeUpIn(): number | null {
    const { state, nowMs } = current
    const planned = game.nextDeadline(state)
    const countdown = game.shownDeadline(state)
    const secondTurns = countdown !== null && countdown > nowMs ? (countdown - nowMs) % 1000 || 1000 : null
    const waits = [planned === null ? null : planned - nowMs, secondTurns].filter((wait) => wait !== null)
    return waits.length > 0 ? Math.max(0, Math.min(...waits)) : null
  }

  function plan() {
    clearTimeout(timer)
    const wait = isRunning && !isResting ? wakeUpIn() : null
    // Nothing planned: the game may wait for its player as long as it likes.
    expectedAtMs = isResting ? current.nowMs : current.nowMs + (wait ?? Number.POSITIVE_INFINITY)
    if (wait !== null) timer = setTimeout(() => send(TICK), wait)
  }

  function show(snapshot: GameSnapshot<State>) {
    shown = snapshot
    for (const listener of listeners) listener()
  }

  /** The game in the time of the device, whose clock may have run on without it or been set anew. */
  function gameAt(nowMs: number): { state: State; lostMs: number } {
    const setBackMs = Math.min(0, nowMs - current.nowMs)
    const sleptMs = nowMs - expectedAtMs
    const lostMs = setBackMs || (sleptMs > (isResting ? 0 : ASLEEP_AFTER_MS) ? sleptMs : 0)
    return { state: lostMs ? game.postpone(current.state, lostMs) : current.state, lostMs }
  }

  function accept({ state, effects }: GameUpdate<State, Effect>, nowMs: number) {
    current = { state, nowMs }
    plan()
    if (effects.length > 0) onEffects(effects, state, waitedMs)
    show(current)
  }

  function send(event: Event | Tick): boolean {
    const present = moment()
    const { state, lostMs } = gameAt(present.now)
    const update = game.update(state, event, present)
    if (!update) return false
    waitedMs += lostMs
    accept(update, present.now)
    return true
  }

  /** The table has come into sight, or gone out of it. */
  function look() {
    const nowMs = Date.now()
    const { state, lostMs } = gameAt(nowMs)
    waitedMs += lostMs
    current = { state, nowMs }
    isResting = isOutOfSight()
    letMotionGo()
    letMotionGo = isResting ? holdMotion() : () => {}
    plan()
    if (isResting) show({ state: game.withClockStopped(current.state, nowMs), nowMs })
    else send(TICK)
  }

  return {
    read: () => shown,
    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    send,
    run() {
      const upright = window.matchMedia?.(PORTRAIT_PHONE_QUERY)
      isRunning = true
      if (isOutOfSight()) look()
      else plan()
      document.addEventListener('visibilitychange', look)
      const stopHearing = hearOfCovers(look)
      upright?.addEventListener('change', look)
      return () => {
        isRunning = false
        document.removeEventListener('visibilitychange', look)
        stopHearing()
        upright?.removeEventListener('change', look)
        clearTimeout(timer)
      }
    },
  }
}
