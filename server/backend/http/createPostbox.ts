const MOST_AT_ONCE = 8

/**
 * Sends responses that are ready at the same time in batches. Each write wakes up the receiver, which can cost more
 * than the response itself. A single response is not delayed.
 */
export function createPostbox() {
  let waiting: (() => void)[] = []

  function empty() {
    const sends = waiting
    waiting = []
    for (const send of sends) send()
  }

  return (send: () => void) => {
    waiting.push(send)
    if (waiting.length >= MOST_AT_ONCE) empty()
    else if (waiting.length === 1) setImmediate(empty)
  }
}
