/** Counts the recent attempts per key, to slow down guessing. */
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
 * Counts attempts on one account by many senders, such as password guesses or requests for e-mails. The limit per
 * sender is lower than the total, so that one sender cannot use up the quota of the account's owner.
 */
export function createShares(most: { bySender: number; inAll: number; withinMs: number }, now: () => number) {
  const bySender = createTryCounter(most.bySender, most.withinMs, now)
  const inAll = createTryCounter(most.inAll, most.withinMs, now)
  return {
    /** Returns false if the sender, or all senders together, have reached their limit. */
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
