import { createAddressAllowances, type Rate } from '../../rateLimits'
import { demand } from '../refusal'

/**
 * Limits clients that guess room codes. Repeated requests for the same code count once, because an open page keeps
 * requesting a room that no longer exists and must not block its whole household.
 */
export function createCodeGuesses(rate: Rate) {
  const allowances = createAddressAllowances(rate)
  const forgottenAfterMs = (rate.burst / rate.perSecond) * 1000
  /** The time of the last request for each wrong code, by IP address and code. The oldest entry is first. */
  const guesses = new Map<string, number>()

  const nameOf = (address: string, code: string) => `${address} ${code}`

  return {
    demandOneLeft(address: string, code: string, nowMs: number): void {
      demand(guesses.has(nameOf(address, code)) || !allowances(address, nowMs).isSpent(nowMs), 'rateLimited')
    },
    count(address: string, code: string, nowMs: number): void {
      const name = nameOf(address, code)
      if (!guesses.delete(name)) allowances(address, nowMs).take(nowMs)
      guesses.set(name, nowMs)
      for (const [oldest, askedAtMs] of guesses) {
        if (nowMs - askedAtMs < forgottenAfterMs) break
        guesses.delete(oldest)
      }
    },
    /**
     * Removes a request that was counted in advance, because the room exists or the backend could not check the code.
     */
    forgive(address: string, code: string, nowMs: number): void {
      if (guesses.delete(nameOf(address, code))) allowances(address, nowMs).giveBack()
    },
  }
}

export type CodeGuesses = ReturnType<typeof createCodeGuesses>
