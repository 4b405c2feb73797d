import { readPublicSnapshot, readReply } from '../../engine/wire/serverFrames'

/** A step that no shown clock would tell. Following each one would give every deadline a new value all the time. */
const UNSEEN_MS = 250

/**
 * Turns the server's times into this device's, whose clock may be wrong. Every snapshot says when it was sent, and so does
 * the answer that hands out a seat, since it comes before the first snapshot. One that was long on its way makes the
 * difference look larger than it is, so the smallest one of a connection counts, until the device's clock is set anew.
 */
export function createServerClock(now: () => number = Date.now, steady: () => number = () => performance.now()) {
  let smallest = Number.POSITIVE_INFINITY
  let aheadMs = 0
  /** When the steady clock began, on the other one: the same until that is corrected. */
  let beganAtMs = now() - steady()

  const startAnew = () => {
    smallest = Number.POSITIVE_INFINITY
  }

  function noticeCorrection() {
    const began = now() - steady()
    if (Math.abs(began - beganAtMs) <= UNSEEN_MS) return
    beganAtMs = began
    startAnew()
  }

  return {
    /** Another connection may lead to another server. */
    startAnew,
    /** The same frame with all its times on this device's clock. */
    toLocal(frame: unknown): unknown {
      const sentAtMs = readPublicSnapshot(frame)?.serverTimeMs ?? readReply(frame)?.serverTimeMs
      if (typeof sentAtMs === 'number') {
        noticeCorrection()
        smallest = Math.min(smallest, now() - sentAtMs)
        if (Math.abs(smallest - aheadMs) > UNSEEN_MS) aheadMs = smallest
      }
      return aheadMs === 0 ? frame : withShiftedTimes(frame, aheadMs)
    },
  }
}

/** Fields ending in `Ms` are epoch milliseconds, those ending in `At` are ISO times. */
function withShiftedTimes(value: unknown, byMs: number): unknown {
  if (Array.isArray(value)) return value.map((item) => withShiftedTimes(item, byMs))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, shifted(key, field, byMs)]))
}

function shifted(key: string, field: unknown, byMs: number): unknown {
  if (typeof field === 'number') return key.endsWith('Ms') ? field + byMs : field
  if (typeof field !== 'string') return withShiftedTimes(field, byMs)
  const atMs = key.endsWith('At') ? Date.parse(field) : Number.NaN
  return Number.isNaN(atMs) ? field : new Date(atMs + byMs).toISOString()
}
