import type { ProcedureError } from '../../shell/procedure'

const LONGEST = 100

/** What a player reads when a procedure of the economy has failed. */
export function syncErrorText({ code, message }: ProcedureError, otherwise: string): string {
  if (code === '42501') return 'Sign-in expired — please sign in again'
  if (!message) return otherwise
  return message.length > LONGEST ? `${message.slice(0, LONGEST)}…` : message
}
