import { fileProblem } from '../fileProblem'

const LOG_INTERVAL_MS = 60_000
/** The number of errors that are remembered. */
const MAX_ERRORS = 1000

/** The times at which errors were last logged. */
const loggedAtMs = new Map<string, number>()

/**
 * Logs an unexpected error of a request or of a task, once a minute, because one cause can affect every request. `task`
 * is a sentence that tells what has failed.
 */
export function logError(cause: unknown, task?: string): void {
  const problem = fileProblem(cause)
  const key = problem ?? `${task} ${cause}`
  const nowMs = performance.now()
  if (nowMs - (loggedAtMs.get(key) ?? Number.NEGATIVE_INFINITY) < LOG_INTERVAL_MS) return
  if (loggedAtMs.size >= MAX_ERRORS) loggedAtMs.clear()
  loggedAtMs.set(key, nowMs)
  if (problem) {
    console.error(
      `Players' requests fail, because the server cannot write to its data folder: ${problem}. This line appears once a minute until they work again.`,
    )
    return
  }
  // The database adds the values of the statement, which can be e-mail addresses or passwords.
  if (cause instanceof Error) Object.defineProperty(cause, 'params', { enumerable: false })
  console.error(...(task ? [task, cause] : [cause]))
}
