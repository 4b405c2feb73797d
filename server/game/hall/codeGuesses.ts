import { createAddressAllowances, type Rate } from '../../rateLimits'
import { demand } from '../refusal'

/**
 * Slows down those who try codes until one fits. A code counts once, however often it is asked for: a page that is left
 * open asks for its lost table again and again, and must not lock out its whole household.
 */
export function createCodeGuesses(rate: Rate) {
  const allowances = createAddressAllowances(rate)
  const forgottenAfterMs = (rate.burst / rate.perSecond) * 1000
  /** When each code was last asked for in vain, the oldest first. */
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
    /** There was a table after all, or nobody could tell. */
    forgive(address: string, code: string, nowMs: number): void {
      if (guesses.delete(nameOf(address, code))) allowances(address, nowMs).giveBack()
    },
  }
}

export type CodeGuesses = ReturnType<typeof createCodeGuesses>
