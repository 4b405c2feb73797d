import { createStore } from '../../shell/hooks/store'
import { matchesMedia } from '../../shell/hooks/useMediaQuery'
import { PORTRAIT_PHONE_QUERY } from '../../shell/overlays/portraitPages'
import type { GameUpdate, LocalGame, Tick } from './localGame'
import { pauseAnimations } from './pauseAnimations'
import { areLocalMatchesPaused, onPauseChange } from './pauseLocalMatches'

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

/** If an update is late by more than this time, the device was asleep or the browser had frozen the page. */
const SLEEP_THRESHOLD_MS = 1500

const TICK: Tick = { kind: 'tick' }

/**
 * True if the player cannot see the table. On phones in portrait orientation, a request to rotate the phone covers it.
 */
const isTableHidden = () => document.hidden || areLocalMatchesPaused() || matchesMedia(PORTRAIT_PHONE_QUERY)

/**
 * Runs a local game with a single timer, which is always set to the time of the next update. The game is paused while
 * the table is not visible.
 */
export function createLocalDriver<State, Event, Effect>(
  game: LocalGame<State, Event, Effect>,
  /** `waitedMs` is the total time for which the game has been paused. */
  onEffects: (effects: readonly Effect[], state: State, waitedMs: number) => void,
): LocalDriver<State, Event> {
  const createContext = () => ({ now: Date.now(), random: Math.random })
  const firstContext = createContext()
  let current: GameSnapshot<State> = { state: game.begin(firstContext), nowMs: firstContext.now }
  const displayed = createStore(current)
  let timer: ReturnType<typeof setTimeout> | undefined
  let isRunning = false
  let isPaused = false
  let resumeAnimations = () => {}
  /** The planned time of the next update. A later update means that the game was paused or the device was asleep. */
  let expectedAtMs = firstContext.now
  let waitedMs = 0

  function msToNextUpdate(): number | null {
    const { state, nowMs } = current
    const nextDeadlineMs = game.nextDeadline(state)
    const countdown = game.visibleDeadline(state)
    const msToNextSecond = countdown !== null && countdown > nowMs ? (countdown - nowMs) % 1000 || 1000 : null
    const delaysMs = [nextDeadlineMs === null ? null : nextDeadlineMs - nowMs, msToNextSecond].filter(
      (delayMs) => delayMs !== null,
    )
    return delaysMs.length > 0 ? Math.max(0, Math.min(...delaysMs)) : null
  }

  function scheduleNextTick() {
    clearTimeout(timer)
    const delayMs = isRunning && !isPaused ? msToNextUpdate() : null
    // No update is planned while the game waits for the player, who has unlimited time.
    expectedAtMs = isPaused ? current.nowMs : current.nowMs + (delayMs ?? Number.POSITIVE_INFINITY)
    if (delayMs !== null) timer = setTimeout(() => send(TICK), delayMs)
  }

  /**
   * Returns the state after a pause or a change of the device's clock, with all deadlines postponed by the lost time.
   */
  function stateAfterPause(nowMs: number): { state: State; lostMs: number } {
    const clockSetBackMs = Math.min(0, nowMs - current.nowMs)
    const sleptMs = nowMs - expectedAtMs
    const lostMs = clockSetBackMs || (sleptMs > (isPaused ? 0 : SLEEP_THRESHOLD_MS) ? sleptMs : 0)
    return { state: lostMs ? game.postpone(current.state, lostMs) : current.state, lostMs }
  }

  function applyUpdate({ state, effects }: GameUpdate<State, Effect>, nowMs: number) {
    current = { state, nowMs }
    scheduleNextTick()
    if (effects.length > 0) onEffects(effects, state, waitedMs)
    displayed.write(current)
  }

  function send(event: Event | Tick): boolean {
    const context = createContext()
    const { state, lostMs } = stateAfterPause(context.now)
    const update = game.update(state, event, context)
    if (!update) return false
    waitedMs += lostMs
    applyUpdate(update, context.now)
    return true
  }

  /** Pauses or resumes the game when the visibility of the table changes. */
  function updateVisibility() {
    const nowMs = Date.now()
    const { state, lostMs } = stateAfterPause(nowMs)
    waitedMs += lostMs
    current = { state, nowMs }
    isPaused = isTableHidden()
    resumeAnimations()
    resumeAnimations = isPaused ? pauseAnimations() : () => {}
    scheduleNextTick()
    if (isPaused) displayed.write({ state: game.withClockStopped(current.state, nowMs), nowMs })
    else send(TICK)
  }

  return {
    read: displayed.read,
    subscribe: displayed.subscribe,
    send,
    run() {
      const portraitQuery = window.matchMedia?.(PORTRAIT_PHONE_QUERY)
      isRunning = true
      if (isTableHidden()) updateVisibility()
      else scheduleNextTick()
      document.addEventListener('visibilitychange', updateVisibility)
      const unsubscribe = onPauseChange(updateVisibility)
      portraitQuery?.addEventListener('change', updateVisibility)
      return () => {
        isRunning = false
        document.removeEventListener('visibilitychange', updateVisibility)
        unsubscribe()
        portraitQuery?.removeEventListener('change', updateVisibility)
        clearTimeout(timer)
      }
    },
  }
}
