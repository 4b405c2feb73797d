const MOST_AT_ONCE = 8

/**
 * Sends answers that are ready at the same time in small groups. Waking the receiver costs more than many an answer
 * itself, and one waking serves a whole group. An answer alone leaves at once.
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
