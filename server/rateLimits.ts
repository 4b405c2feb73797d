/** `perSecond` is the average rate, `burst` the number of requests that can be sent at once. */
export type Rate = { perSecond: number; burst: number }

export type RateLimiter = {
  /** Takes `amount` (default: 1) from the limit. Returns false if not enough is left. */
  take(nowMs: number, amount?: number): boolean
  isExhausted(nowMs: number): boolean
  refund(): void
}

export function createRateLimiter({ perSecond, burst }: Rate): RateLimiter {
  let tokensLeft = burst
  let countedAtMs = 0
  const refill = (nowMs: number) => {
    tokensLeft = Math.min(burst, tokensLeft + (Math.max(0, nowMs - countedAtMs) / 1000) * perSecond)
    countedAtMs = nowMs
  }
  return {
    take(nowMs, amount = 1) {
      refill(nowMs)
      if (tokensLeft < amount) return false
      tokensLeft -= amount
      return true
    },
    isExhausted(nowMs) {
      refill(nowMs)
      return tokensLeft < 1
    },
    refund() {
      tokensLeft = Math.min(burst, tokensLeft + 1)
    },
  }
}

export type IpRateLimiter = (ip: string, nowMs: number) => RateLimiter

/** A rate limiter for each IP address. A limiter is removed once its full burst is available again. */
export function createIpRateLimiter(rate: Rate): IpRateLimiter {
  const limitersByIp = new Map<string, { limiter: RateLimiter; usedAtMs: number }>()
  const fullAfterMs = (rate.burst / rate.perSecond) * 1000
  return (ip, nowMs) => {
    const limiter = limitersByIp.get(ip)?.limiter ?? createRateLimiter(rate)
    // The entry is deleted and added again, which keeps the map in the order of the last use.
    limitersByIp.delete(ip)
    for (const [other, { usedAtMs }] of limitersByIp) {
      if (nowMs - usedAtMs < fullAfterMs) break
      limitersByIp.delete(other)
    }
    limitersByIp.set(ip, { limiter, usedAtMs: nowMs })
    return limiter
  }
}
