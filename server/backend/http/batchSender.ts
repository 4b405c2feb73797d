const MAX_BATCH_SIZE = 8

/**
 * Sends responses that are ready at the same time in batches. Each write wakes up the receiver, which can cost more
 * than the response itself. A single response is not delayed.
 */
export function createBatchSender() {
  let pendingSends: (() => void)[] = []

  function flush() {
    const batch = pendingSends
    pendingSends = []
    for (const send of batch) send()
  }

  return (send: () => void) => {
    pendingSends.push(send)
    if (pendingSends.length >= MAX_BATCH_SIZE) flush()
    else if (pendingSends.length === 1) setImmediate(flush)
  }
}
