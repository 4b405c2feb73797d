import { matchesMedia } from '../../shell/hooks/useMediaQuery'
import { PORTRAIT_PHONE_QUERY } from '../../shell/overlays/OrientationGate'
import { hearOfCovers, isTableCovered } from './coverTable'
import { holdMotion } from './holdMotion'
import type { GameUpdate, LocalGame, Tick } from './localGame'

/** The state of a game and the time at which it was calculated. Countdowns are relative to this time. */
export interface GameSnapshot<State> {
  readonly state: State
  readonly nowMs: number
}

export interface LocalDriver<State, Event> {
  readonly read: () => GameSnapshot<State>
  readonly subscribe: (listener: () => void) => () => void
  /** Returns false if the game does not allow the event. */
  readonly send: (event: Event | Tick) => boolean
  /** Runs the game while the table is visible. Returns the function that stops it. */
  readonly run: () => () => void
}

/** If a timer fires later than this, the device was asleep or the browser had frozen the page. */
const ASLEEP_AFTER_MS = 1500

const TICK: Tick = { kind: 'tick' }

/** Phones in portrait orientation show a request to rotate the phone instead of the table. */
const isOutOfSight = () => document.hidden || isTableCovered() || matchesMedia(PORTRAIT_PHONE_QUERY)

/**
 * Runs a local game with a single timer, which is always set to the next event. The game is paused while the table is
 * not visible.
 */
export function createLocalDriver<State, Event, Effect>(
  game: LocalGame<State, Event, Effect>,
  /** `waitedMs` is the total time for which the game has been paused. */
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
  /** When the next update is planned. If it comes later, the game was paused or the device was asleep. */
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
    // No event is planned while the game waits for the player, who has unlimited time.
    expectedAtMs = isResting ? current.nowMs : current.nowMs + (wait ?? Number.POSITIVE_INFINITY)
    if (wait !== null) timer = setTimeout(() => send(TICK), wait)
  }

  function show(snapshot: GameSnapshot<State>) {
    shown = snapshot
    for (const listener of listeners) listener()
  }

  /**
   * Returns the state with its deadlines postponed by any time that was lost to a pause or a change of the device's
   * clock.
   */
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

  /** Pauses or resumes the game when the visibility of the table changes. */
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
