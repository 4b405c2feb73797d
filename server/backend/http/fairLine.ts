import { Refusal } from './exchange'

/**
 * Does the work of many senders, a few pieces at a time. The senders take turns, so that nobody waits behind everything
 * that one of them asked for.
 */
export function createFairLine({ atOnce, mostWaiting }: { atOnce: number; mostWaiting: number }) {
  /** Whose turn is next stands first. */
  const waiting = new Map<string, (() => void)[]>()
  let running = 0

  function makeRoom() {
    running -= 1
    const [next] = waiting
    if (!next) return
    const [sender, starts] = next
    const start = starts.shift()
    waiting.delete(sender)
    if (starts.length > 0) waiting.set(sender, starts)
    running += 1
    start?.()
  }

  function turn(sender: string): Promise<void> {
    const starts = waiting.get(sender) ?? []
    // They would be answered when nobody waits for it any more.
    if (starts.length >= mostWaiting) throw new Refusal(429, 'over_request_rate_limit', 'Request rate limit reached')
    waiting.set(sender, starts)
    return new Promise((start) => starts.push(start))
  }

  return async <Result>(sender: string, work: () => Promise<Result>): Promise<Result> => {
    if (running < atOnce && waiting.size === 0) running += 1
    else await turn(sender)
    try {
      return await work()
    } finally {
      // The next one waits: one answer after another would leave no moment to hear who else asks, or to move a card.
      setImmediate(makeRoom)
    }
  }
}
