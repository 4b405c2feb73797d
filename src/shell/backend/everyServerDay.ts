const DAY_MS = 86_400_000
/** The server's clock may be a little behind this one. */
const AFTER_MIDNIGHT_MS = 2000

/** Calls with each new day of the server, until the returned function is called. */
export function everyServerDay(look: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>
  const wait = () => {
    timer = setTimeout(
      () => {
        look()
        wait()
      },
      DAY_MS - (Date.now() % DAY_MS) + AFTER_MIDNIGHT_MS,
    )
  }
  wait()
  return () => clearTimeout(timer)
}
