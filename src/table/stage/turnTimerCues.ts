import type { SeatId } from '../../engine/rules/seats'
import { getSfxEngine, type SfxKey } from '../../shell/audio/sfxEngine'

/** The sounds near the end of a turn. `leadMs` is the time between the sound and the end. */
const TURN_TIMER_CUES: readonly { readonly key: SfxKey; readonly leadMs: number }[] = [
  { key: 'timer_pulse_soft', leadMs: 5000 },
  { key: 'timer_warning', leadMs: 1000 },
]

type TimerHandle = ReturnType<typeof setTimeout> | null

interface TurnTimerOptions {
  startedAtMs: number
  durationMs: number
  seatId: SeatId
  now?: () => number
  timers?: { set: (callback: () => void, delayMs: number) => TimerHandle; clear: (handle: TimerHandle) => void }
  audio?: { play: (key: SfxKey) => void }
}

const PAGE_TIMERS: NonNullable<TurnTimerOptions['timers']> = {
  set: (callback, delayMs) => (typeof window === 'undefined' ? null : setTimeout(callback, delayMs)),
  clear: (handle) => {
    if (handle !== null) clearTimeout(handle)
  },
}

const PAGE_AUDIO = { play: (key: SfxKey) => getSfxEngine().play(key) }

/** Schedules those sounds of a turn that are still to come. Returns the function that cancels them. */
export function scheduleTurnTimerCues(options: TurnTimerOptions): () => void {
  const { startedAtMs, durationMs, now = Date.now, timers = PAGE_TIMERS, audio = PAGE_AUDIO } = options
  if (!Number.isFinite(startedAtMs) || !Number.isFinite(durationMs) || durationMs <= 0) return () => {}
  const leftMs = startedAtMs + durationMs - now()
  const cueTimers = TURN_TIMER_CUES.filter((cue) => leftMs >= cue.leadMs).map((cue) =>
    timers.set(() => {
      try {
        audio.play(cue.key)
      } catch {
        // without audio the turn continues silently
      }
    }, leftMs - cue.leadMs),
  )
  return () => {
    for (const handle of cueTimers.splice(0)) timers.clear(handle)
  }
}
