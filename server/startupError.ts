/** An error that the person who starts the server can fix. Only its message is printed, without a stack trace. */
export class StartupError extends Error {}

export const hasErrorCode = (cause: unknown, code: string) =>
  cause instanceof Error && 'code' in cause && cause.code === code

/** Exits with the message of a `StartupError`. Other errors are bugs and are thrown again, with their stack trace. */
export function exitWithReason(cause: unknown): never {
  if (!(cause instanceof StartupError)) throw cause
  console.error(cause.message)
  process.exit(1)
}
