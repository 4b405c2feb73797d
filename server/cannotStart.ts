/** An error that the person who starts the server can fix. Only its message is printed, without a stack trace. */
export class CannotStart extends Error {}

export const hasErrorCode = (cause: unknown, code: string) =>
  cause instanceof Error && 'code' in cause && cause.code === code

/** Exits with the message of a `CannotStart`. Other errors are bugs and are thrown again, with their stack trace. */
export function endWithReason(cause: unknown): never {
  if (!(cause instanceof CannotStart)) throw cause
  console.error(cause.message)
  process.exit(1)
}
