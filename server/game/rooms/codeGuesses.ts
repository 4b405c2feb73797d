import { createIpRateLimiter, type Rate } from '../../rateLimits'
import { ensure } from '../requestError'

/**
 * Limits clients that guess room codes. Repeated requests for the same code count once, because an open page keeps
 * requesting a room that no longer exists and must not block its whole household.
 */
export function createCodeGuesses(rate: Rate) {
  const limiterOf = createIpRateLimiter(rate)
  const forgottenAfterMs = (rate.burst / rate.perSecond) * 1000
  /** The time of the last request for each wrong code, by IP address and code. The oldest entry is first. */
  const guesses = new Map<string, number>()

  const keyOf = (ip: string, code: string) => `${ip} ${code}`

  return {
    ensureGuessLeft(ip: string, code: string, nowMs: number): void {
      ensure(guesses.has(keyOf(ip, code)) || !limiterOf(ip, nowMs).isExhausted(nowMs), 'rateLimited')
    },
    count(ip: string, code: string, nowMs: number): void {
      const name = keyOf(ip, code)
      if (!guesses.delete(name)) limiterOf(ip, nowMs).take(nowMs)
      guesses.set(name, nowMs)
      for (const [oldest, askedAtMs] of guesses) {
        if (nowMs - askedAtMs < forgottenAfterMs) break
        guesses.delete(oldest)
      }
    },
    /**
     * Removes a request that was counted in advance. Call it if the room exists, or if the backend could not check the
     * code.
     */
    forgive(ip: string, code: string, nowMs: number): void {
      if (guesses.delete(keyOf(ip, code))) limiterOf(ip, nowMs).refund()
    },
  }
}

export type CodeGuesses = ReturnType<typeof createCodeGuesses>
