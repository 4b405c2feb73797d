/** `perSecond` in the long run, `burst` at once. */
export type Rate = { perSecond: number; burst: number }

export type Allowance = {
  /** Takes one, or as many as asked; false when so many are not left now. */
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

/** An allowance for each network address, forgotten once it would be full again. */
export function createAddressAllowances(rate: Rate): AddressAllowances {
  const known = new Map<string, { allowance: Allowance; usedAtMs: number }>()
  const fullAfterMs = (rate.burst / rate.perSecond) * 1000
  return (address, nowMs) => {
    const allowance = known.get(address)?.allowance ?? createAllowance(rate)
    // The address is taken out and put back, so that the map stays in the order of last use.
    known.delete(address)
    for (const [other, { usedAtMs }] of known) {
      if (nowMs - usedAtMs < fullAfterMs) break
      known.delete(other)
    }
    known.set(address, { allowance, usedAtMs: nowMs })
    return allowance
  }
}
