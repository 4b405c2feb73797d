import { fileProblem } from './fileProblem'

/** An error that the person who starts the server can fix. Only its message is printed, without a stack trace. */
export class StartupError extends Error {}

export const hasErrorCode = (cause: unknown, code: string) =>
  cause instanceof Error && 'code' in cause && cause.code === code

/**
 * Exits with one sentence if the error is a `StartupError` or about a file that cannot be used. Other errors are bugs and
 * are thrown again, with their stack trace.
 */
export function exitWithReason(cause: unknown): never {
  const error = cause instanceof StartupError ? cause : fileError(cause)
  if (!error) throw cause
  console.error(error.message)
  process.exit(1)
}

function fileError(cause: unknown): StartupError | undefined {
  const problem = fileProblem(cause)
  if (!problem) return undefined
  const path = cause instanceof Error && 'path' in cause ? cause.path : 'its data folder'
  return new StartupError(`The server cannot use ${path}, because ${problem}.`)
}
