const WINDOW_MS = 100
const FREE_TYPES: ReadonlySet<string> = new Set([
  'PING',
  'PONG',
  'VOICE_SIGNAL',
  'GET_PUBLIC_STATE',
  'GET_PRIVATE_STATE',
])

/** Keeps a double tap from asking twice: one frame of a type in each tenth of a second. */
export function createSendThrottle(now: () => number = () => performance.now()) {
  const lastPassed = new Map<string, number>()

  /** How long until a frame of this type passes. */
  function msUntilFree(type: string): number {
    const passedAt = FREE_TYPES.has(type) ? undefined : lastPassed.get(type)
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
