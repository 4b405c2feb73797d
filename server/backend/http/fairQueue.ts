import { HttpError } from './httpTypes'

/**
 * Runs the tasks of many senders, a few at a time. Senders take turns, so that one with many requests does not delay
 * the others.
 */
export function createFairQueue({ concurrency, maxQueued }: { concurrency: number; maxQueued: number }) {
  /** Queued tasks by sender. The first sender is next. */
  const queues = new Map<string, (() => void)[]>()
  let running = 0

  function startNext() {
    running -= 1
    const [next] = queues
    if (!next) return
    const [sender, senderQueue] = next
    const startTask = senderQueue.shift()
    queues.delete(sender)
    if (senderQueue.length > 0) queues.set(sender, senderQueue)
    running += 1
    startTask?.()
  }

  function waitInQueue(sender: string): Promise<void> {
    const senderQueue = queues.get(sender) ?? []
    // In a longer queue, clients would give up before their request is handled.
    if (senderQueue.length >= maxQueued)
      throw new HttpError(429, 'over_request_rate_limit', 'Request rate limit reached')
    queues.set(sender, senderQueue)
    return new Promise((start) => senderQueue.push(start))
  }

  return async <Result>(sender: string, task: () => Promise<Result>): Promise<Result> => {
    if (running < concurrency && queues.size === 0) running += 1
    else await waitInQueue(sender)
    try {
      return await task()
    } finally {
      // Starts the next task later, so that the event loop can handle new requests and the game server in between.
      setImmediate(startNext)
    }
  }
}
