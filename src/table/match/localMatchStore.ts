import {
  createMatch,
  type MatchEvent,
  type MatchUpdate,
  nextMatchDeadline,
  updateMatch,
} from '../../engine/match/match'
import type { MatchSettings } from '../../engine/match/matchSettings'
import type { MatchEffect, MatchState } from '../../engine/match/matchState'
import { secondsUntil } from '../../engine/match/matchStep'
import { postponeMatch } from '../../engine/match/postponeMatch'
import type { RandomSource } from '../../engine/rules/random'

/** The match as it stands at a moment: countdowns are read against `nowMs`. */
export interface MatchSnapshot {
  readonly match: Readonly<MatchState>
  readonly nowMs: number
}

export interface LocalMatchStore {
  readonly read: () => MatchSnapshot
  readonly subscribe: (listener: () => void) => () => void
  /** False when the match did not grant it. */
  readonly send: (event: MatchEvent) => boolean
  /** Lets time run while the page is in sight, until the answer is called. */
  readonly run: () => () => void
}

/** P1 is the person at the device. */
const COMPUTER_SEATS = { P1: false, P2: true, P3: true, P4: true }

/** A wake-up that comes later than this finds a device that slept, or a page that its system had frozen. */
const ASLEEP_AFTER_MS = 1500

/** The countdown on show, if any: it wants a fresh snapshot at every whole second. */
function shownDeadline({ clock, invalidHand, scorecardEndsAtMs }: Readonly<MatchState>): number | null {
  const running = clock && clock.stoppedAtMs === null ? clock.endsAtMs : null
  return invalidHand?.endsAtMs ?? scorecardEndsAtMs ?? running
}

function wakeUpIn({ match, nowMs }: MatchSnapshot): number | null {
  const planned = nextMatchDeadline(match)
  const shown = shownDeadline(match)
  const secondTurns = shown !== null && secondsUntil(shown, nowMs) > 0 ? (shown - nowMs) % 1000 || 1000 : null
  const waits = [planned === null ? null : planned - nowMs, secondTurns].filter((wait) => wait !== null)
  return waits.length > 0 ? Math.max(0, Math.min(...waits)) : null
}

/**
 * Runs a match on the device's own clock: one timer, always for the next thing to happen. It waits for a player who is
 * called away: time in which the table could not be seen does not count.
 */
export function createLocalMatchStore(
  settings: MatchSettings,
  onEffects: (effects: readonly MatchEffect[], match: Readonly<MatchState>) => void,
  random: RandomSource = Math.random,
): LocalMatchStore {
  const listeners = new Set<() => void>()
  const moment = () => ({ now: Date.now(), random, pacing: window.__v304_pacingMode })
  const first = moment()
  const opening = createMatch(settings, COMPUTER_SEATS, first)
  let current: MatchSnapshot = { match: opening.match, nowMs: first.now }
  let shown = current
  let timer: ReturnType<typeof setTimeout> | undefined
  let running = false
  /** When the table is to be heard of again: by its timer, or at once when it rests. */
  let expectedAtMs = first.now

  function plan() {
    clearTimeout(timer)
    const wait = running && !document.hidden ? wakeUpIn(current) : null
    expectedAtMs = current.nowMs + (wait ?? 0)
    if (wait !== null) timer = setTimeout(() => send({ kind: 'tick' }), wait)
  }

  function show(snapshot: MatchSnapshot) {
    shown = snapshot
    for (const listener of listeners) listener()
  }

  /** The match in the time of the device, whose clock may have run on without it or been set anew. */
  function matchAt(nowMs: number): Readonly<MatchState> {
    const setBackMs = Math.min(0, nowMs - current.nowMs)
    const sleptMs = nowMs - expectedAtMs
    const lostMs = setBackMs || (sleptMs > ASLEEP_AFTER_MS ? sleptMs : 0)
    return lostMs ? postponeMatch(current.match, lostMs) : current.match
  }

  /** Shows the clock stopped, so that nothing at the table counts on. */
  function rest() {
    clearTimeout(timer)
    const nowMs = Date.now()
    const match = matchAt(nowMs)
    current = { match, nowMs }
    expectedAtMs = nowMs
    const clock = match.clock && { ...match.clock, stoppedAtMs: match.clock.stoppedAtMs ?? nowMs }
    show({ match: { ...match, clock }, nowMs })
  }

  function accept({ match, effects }: MatchUpdate, nowMs: number) {
    current = { match, nowMs }
    plan()
    if (effects.length > 0) onEffects(effects, match)
    show(current)
  }

  function send(event: MatchEvent): boolean {
    const present = moment()
    const update = updateMatch(matchAt(present.now), event, present)
    if (update.refusal === null) accept(update, present.now)
    return update.refusal === null
  }

  return {
    read: () => shown,
    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    send,
    run() {
      const look = () => {
        if (document.hidden) rest()
        else send({ kind: 'tick' })
      }
      running = true
      plan()
      document.addEventListener('visibilitychange', look)
      return () => {
        running = false
        document.removeEventListener('visibilitychange', look)
        clearTimeout(timer)
      }
    },
  }
}
