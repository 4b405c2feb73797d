/** Something is in the way that whoever starts the server can mend: they read the sentence, and no stack. */
export class CannotStart extends Error {}

export const hasErrorCode = (cause: unknown, code: string) =>
  cause instanceof Error && 'code' in cause && cause.code === code

/** Ends a start that failed for a reason outside. Any other failure is one of the code, and shows where. */
export function endWithReason(cause: unknown): never {
  if (!(cause instanceof CannotStart)) throw cause
  console.error(cause.message)
  process.exit(1)
}
