/** `perSecond` is the average rate, `burst` the number of requests that can be sent at once. */
export type Rate = { perSecond: number; burst: number }

export type Allowance = {
  /** Takes `amount` (default: 1) from the limit. Returns false if not enough is left. */
  take(nowMs: number, amount?: number): boolean
  isSpent(nowMs: number): boolean
  giveBack(): void
}

export function createAllowance({ perSecond, burst }: Rate): Allowance {
  let left = burst
  let countedAtMs = 0
  const refill = (nowMs: number) => {
    left = Math.min(burst, left + (Math.max(0, nowMs - countedAtMs) / 1000) * perSecond)
    countedAtMs = nowMs
  }
  return {
    take(nowMs, amount = 1) {
      refill(nowMs)
      if (left < amount) return false
      left -= amount
      return true
    },
    isSpent(nowMs) {
      refill(nowMs)
      return left < 1
    },
    giveBack() {
      left = Math.min(burst, left + 1)
    },
  }
}

export type AddressAllowances = (address: string, nowMs: number) => Allowance

/** A rate limiter for each IP address. A limiter is removed once its full burst is available again. */
export function createAddressAllowances(rate: Rate): AddressAllowances {
  const known = new Map<string, { allowance: Allowance; usedAtMs: number }>()
  const fullAfterMs = (rate.burst / rate.perSecond) * 1000
  return (address, nowMs) => {
    const allowance = known.get(address)?.allowance ?? createAllowance(rate)
    // The entry is deleted and added again, which keeps the map in the order of the last use.
    known.delete(address)
    for (const [other, { usedAtMs }] of known) {
      if (nowMs - usedAtMs < fullAfterMs) break
      known.delete(other)
    }
    known.set(address, { allowance, usedAtMs: nowMs })
    return allowance
  }
}
