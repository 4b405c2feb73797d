import {
  isDatabaseMessage,
  needsSignIn,
  type ProcedureError,
  type ProcedureFailure,
} from '../../shell/backend/procedure'

const MAX_ERROR_LENGTH = 100

/** Returns the text that players see after a failed request of the economy. */
export function syncErrorText(
  { reason, error }: { readonly reason: ProcedureFailure; readonly error: ProcedureError },
  fallback: string,
): string {
  if (needsSignIn(reason)) return 'Sign-in expired — please sign in again'
  // For these errors there is only a technical message, which players should not see.
  if (reason === 'network' || reason === 'no-backend' || !error.message || isDatabaseMessage(error.message))
    return fallback
  return error.message.length > MAX_ERROR_LENGTH ? `${error.message.slice(0, MAX_ERROR_LENGTH)}…` : error.message
}
