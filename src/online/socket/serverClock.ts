import { readPublicSnapshot, readReply } from '../../engine/wire/serverFrames'

/**
 * Smaller differences between the server's clock and the device's clock are ignored. Otherwise every snapshot would
 * slightly change all deadlines.
 */
const IGNORED_DIFFERENCE_MS = 250

/**
 * Converts the server's times to this device's clock, which may be wrong. Snapshots, and the reply that assigns a seat,
 * contain the time at which they were sent. A delayed frame makes the difference between the clocks look too large, so
 * the smallest difference of a connection is used. The measurement starts again when the device's clock is corrected.
 */
export function createServerClock(now: () => number = Date.now, monotonicNow: () => number = () => performance.now()) {
  let smallestDifferenceMs = Number.POSITIVE_INFINITY
  let aheadMs = 0
  /**
   * The difference between the device's clock and the monotonic one. It changes only when the device's clock is
   * corrected.
   */
  let lastClockOffsetMs = now() - monotonicNow()

  const reset = () => {
    smallestDifferenceMs = Number.POSITIVE_INFINITY
  }

  function detectClockCorrection() {
    const clockOffsetMs = now() - monotonicNow()
    if (Math.abs(clockOffsetMs - lastClockOffsetMs) <= IGNORED_DIFFERENCE_MS) return
    lastClockOffsetMs = clockOffsetMs
    reset()
  }

  return {
    /** Restarts the measurement for each new connection, because the connection may lead to another server. */
    reset,
    /** Returns the frame with all its times converted to this device's clock. */
    toLocal(frame: unknown): unknown {
      const sentAtMs = readPublicSnapshot(frame)?.serverTimeMs ?? readReply(frame)?.serverTimeMs
      if (typeof sentAtMs === 'number') {
        detectClockCorrection()
        smallestDifferenceMs = Math.min(smallestDifferenceMs, now() - sentAtMs)
        if (Math.abs(smallestDifferenceMs - aheadMs) > IGNORED_DIFFERENCE_MS) aheadMs = smallestDifferenceMs
      }
      return aheadMs === 0 ? frame : withShiftedTimes(frame, aheadMs)
    },
  }
}

/**
 * Adds `byMs` to all times in the frame. Fields ending in `Ms` are epoch milliseconds, those ending in `At` are ISO
 * times.
 */
function withShiftedTimes(value: unknown, byMs: number): unknown {
  if (Array.isArray(value)) return value.map((item) => withShiftedTimes(item, byMs))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, shiftTime(key, field, byMs)]))
}

function shiftTime(key: string, field: unknown, byMs: number): unknown {
  if (typeof field === 'number') return key.endsWith('Ms') ? field + byMs : field
  if (typeof field !== 'string') return withShiftedTimes(field, byMs)
  const atMs = key.endsWith('At') ? Date.parse(field) : Number.NaN
  return Number.isNaN(atMs) ? field : new Date(atMs + byMs).toISOString()
}
