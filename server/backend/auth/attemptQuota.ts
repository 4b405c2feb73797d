/** Counts the recent attempts per key, to slow down guessing. */
export function createAttemptCounter(limit: number, withinMs: number, now: () => number) {
  const times = new Map<string, number[]>()
  const recent = (key: string) => (times.get(key) ?? []).filter((attemptedAt) => attemptedAt > now() - withinMs)
  return {
    isExhausted: (key: string) => recent(key).length >= limit,
    add(key: string) {
      const [oldest] = times.keys()
      if (oldest !== undefined && times.size >= 10_000) times.delete(oldest)
      times.set(key, [...recent(key), now()])
    },
    forget: (key: string) => times.delete(key),
  }
}

/**
 * Counts attempts on one account by many senders, such as password guesses or requests for e-mails. The limit per
 * sender is lower than the total, so that one sender cannot use up the quota of the account's owner.
 */
export function createAttemptQuota(limits: { bySender: number; inAll: number; withinMs: number }, now: () => number) {
  const bySender = createAttemptCounter(limits.bySender, limits.withinMs, now)
  const inAll = createAttemptCounter(limits.inAll, limits.withinMs, now)
  return {
    /** Returns false if the sender, or all senders together, have reached their limit. */
    take(sender: string, account: string): boolean {
      const pair = `${sender} ${account}`
      if (bySender.isExhausted(pair) || inAll.isExhausted(account)) return false
      bySender.add(pair)
      inAll.add(account)
      return true
    },
    forget(sender: string, account: string): void {
      bySender.forget(`${sender} ${account}`)
      inAll.forget(account)
    },
  }
}
