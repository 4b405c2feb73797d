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
  /** Lets time run, until the answer is called. */
  readonly run: () => () => void
}

/** P1 is the person at the device. */
const COMPUTER_SEATS = { P1: false, P2: true, P3: true, P4: true }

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

/** Runs a match on the device's own clock: one timer, always for the next thing to happen. */
export function createLocalMatchStore(
  settings: MatchSettings,
  onEffects: (effects: readonly MatchEffect[], match: Readonly<MatchState>) => void,
  random: RandomSource = Math.random,
): LocalMatchStore {
  const listeners = new Set<() => void>()
  let latest = Date.now()
  let setBackMs = 0
  /** A device whose clock is set back must not make the table wait until it has caught up. */
  const now = () => {
    setBackMs = Math.max(setBackMs, latest - Date.now())
    latest = Date.now() + setBackMs
    return latest
  }
  const moment = () => ({ now: now(), random, pacing: window.__v304_pacingMode })
  const first = moment()
  const opening = createMatch(settings, COMPUTER_SEATS, first)
  let snapshot: MatchSnapshot = { match: opening.match, nowMs: first.now }
  let timer: ReturnType<typeof setTimeout> | undefined
  let running = false

  function plan() {
    clearTimeout(timer)
    const wait = running ? wakeUpIn(snapshot) : null
    if (wait !== null) timer = setTimeout(() => send({ kind: 'tick' }), wait)
  }

  function accept({ match, effects }: MatchUpdate, nowMs: number) {
    snapshot = { match, nowMs }
    plan()
    if (effects.length > 0) onEffects(effects, match)
    for (const listener of listeners) listener()
  }

  function send(event: MatchEvent): boolean {
    const present = moment()
    const update = updateMatch(snapshot.match, event, present)
    if (update.refusal === null) accept(update, present.now)
    return update.refusal === null
  }

  return {
    read: () => snapshot,
    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    send,
    run() {
      running = true
      plan()
      return () => {
        running = false
        clearTimeout(timer)
      }
    },
  }
}
