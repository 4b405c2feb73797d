const DAY_MS = 86_400_000
/** Delay after midnight, because the server's clock may be slightly slow. */
const MIDNIGHT_TOLERANCE_MS = 2000

/** Calls the listener at the start of each day in UTC. Returns a function that stops the calls. */
export function onServerDayChange(listener: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>
  const wait = () => {
    timer = setTimeout(
      () => {
        listener()
        wait()
      },
      DAY_MS - (Date.now() % DAY_MS) + MIDNIGHT_TOLERANCE_MS,
    )
  }
  wait()
  return () => clearTimeout(timer)
}
