/** Counts what somebody did lately, to slow down those who guess. */
export function createTryCounter(limit: number, withinMs: number, now: () => number) {
  const times = new Map<string, number[]>()
  const recent = (who: string) => (times.get(who) ?? []).filter((at) => at > now() - withinMs)
  return {
    isSpent: (who: string) => recent(who).length >= limit,
    add(who: string) {
      const [oldest] = times.keys()
      if (oldest !== undefined && times.size >= 10_000) times.delete(oldest)
      times.set(who, [...recent(who), now()])
    },
    forget: (who: string) => times.delete(who),
  }
}
