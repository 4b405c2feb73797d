/**
 * Returns the difference between the server's clock and that of the machine, in milliseconds. With
 * `APP_NOW=2026-06-13T12:00Z`, an event with a date can be played on any day: the pages, the backend and the game
 * server all use this clock. Not used in production.
 */
export function clockOffset(now = process.env.APP_NOW): number {
  if (!now) return 0
  const atMs = Date.parse(now)
  if (Number.isNaN(atMs)) throw new Error(`APP_NOW is no date: ${now}`)
  return atMs - Date.now()
}

/**
 * Returns a clock that never jumps or goes back when the clock of the machine is changed. It starts with the time of
 * the machine.
 */
export function monotonicClock(offsetMs = 0): () => number {
  const startedAtMs = Date.now() + offsetMs - performance.now()
  return () => Math.floor(startedAtMs + performance.now())
}

/** Returns the script that sets a page's clock. It has to run before all other scripts. */
export function clockScript(offsetMs: number): string {
  return `{
    const { now } = Date
    Date.now = () => now() + ${offsetMs}
    window.Date = new Proxy(Date, {
      construct: (Real, given, target) => Reflect.construct(Real, given.length ? given : [Real.now()], target),
      apply: (Real) => new Real(Real.now()).toString(),
    })
  }`
}
