import {
  needsSignIn,
  type ProcedureError,
  type ProcedureFailure,
  speaksOfDatabase,
} from '../../shell/backend/procedure'

const LONGEST = 100

/** What a player reads when a procedure of the economy has failed. */
export function syncErrorText(
  { reason, error }: { readonly reason: ProcedureFailure; readonly error: ProcedureError },
  otherwise: string,
): string {
  if (needsSignIn(reason)) return 'Sign-in expired — please sign in again'
  // Without an answer of the backend there are only the browser's own words.
  if (reason === 'network' || reason === 'no-backend' || !error.message || speaksOfDatabase(error.message))
    return otherwise
  return error.message.length > LONGEST ? `${error.message.slice(0, LONGEST)}…` : error.message
}
