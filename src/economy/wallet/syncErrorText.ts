import {
  needsSignIn,
  type ProcedureError,
  type ProcedureFailure,
  speaksOfDatabase,
} from '../../shell/backend/procedure'

const LONGEST = 100

/** Returns the text that players see after a failed request of the economy. */
export function syncErrorText(
  { reason, error }: { readonly reason: ProcedureFailure; readonly error: ProcedureError },
  otherwise: string,
): string {
  if (needsSignIn(reason)) return 'Sign-in expired — please sign in again'
  // For these errors there is only a technical message, which players should not see.
  if (reason === 'network' || reason === 'no-backend' || !error.message || speaksOfDatabase(error.message))
    return otherwise
  return error.message.length > LONGEST ? `${error.message.slice(0, LONGEST)}…` : error.message
}
