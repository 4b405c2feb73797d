/**
 * How far the clock of this server runs ahead of the machine's, in milliseconds: with `APP_NOW=2026-06-13T12:00Z` a dated
 * event can be played on any day. Page, backend and tables go by the same clock. Deployments have no such setting.
 */
export function clockOffset(now = process.env.APP_NOW): number {
  if (!now) return 0
  const atMs = Date.parse(now)
  if (Number.isNaN(atMs)) throw new Error(`APP_NOW is no date: ${now}`)
  return atMs - Date.now()
}

/**
 * Tells the time for clocks that must not stand still or leap when somebody sets the machine's: it starts with the time
 * of the machine and only ever goes on from there.
 */
export function steadyClock(offsetMs = 0): () => number {
  const startedAtMs = Date.now() + offsetMs - performance.now()
  return () => Math.floor(startedAtMs + performance.now())
}

/** Sets the clock of a page before anything else in it runs. */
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
