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

/**
 * Counts what many senders do to one person, such as guessing their password or asking for mails to them. Each sender
 * is refused long before all of them together are: nobody alone uses up what the owner needs.
 */
export function createShares(most: { bySender: number; inAll: number; withinMs: number }, now: () => number) {
  const bySender = createTryCounter(most.bySender, most.withinMs, now)
  const inAll = createTryCounter(most.inAll, most.withinMs, now)
  return {
    /** False when there is nothing left for this sender. */
    take(sender: string, person: string): boolean {
      const pair = `${sender} ${person}`
      if (bySender.isSpent(pair) || inAll.isSpent(person)) return false
      bySender.add(pair)
      inAll.add(person)
      return true
    },
    forget(sender: string, person: string): void {
      bySender.forget(`${sender} ${person}`)
      inAll.forget(person)
    },
  }
}
