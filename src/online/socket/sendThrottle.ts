const WINDOW_MS = 100
const UNTHROTTLED_TYPES: ReadonlySet<string> = new Set([
  'PING',
  'PONG',
  'VOICE_SIGNAL',
  'GET_PUBLIC_STATE',
  'GET_PRIVATE_STATE',
])

/** Lets one frame of each type pass per 100 ms, which stops double taps from sending two requests. */
export function createSendThrottle(now: () => number = () => performance.now()) {
  const lastPassed = new Map<string, number>()

  /** Returns the time until a frame of this type can pass. */
  function msUntilFree(type: string): number {
    const passedAt = UNTHROTTLED_TYPES.has(type) ? undefined : lastPassed.get(type)
    return passedAt === undefined ? 0 : Math.max(0, passedAt + WINDOW_MS - now())
  }

  return {
    msUntilFree,
    passes(type: string): boolean {
      if (msUntilFree(type) > 0) return false
      lastPassed.set(type, now())
      return true
    },
  }
}
