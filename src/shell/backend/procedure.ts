import * as v from 'valibot'
import { backendOrUndefined, firstRowOf, isRecord, isRpcMissingError } from './backend'
import { isExpiredTokenCode } from './sessionEvents'
import { withTimeout } from './withTimeout'

/**
 * Reasons for a failed request:
 * - `no-backend`: the build has no backend
 * - `missing`: the procedure is not deployed
 * - `signed-out`: the session has ended
 * - `forbidden`: no permission; some procedures also return this to signed-out players
 * - `network`: no response
 * - `refused`: any other error from the server
 * - `unreadable`: the response does not match the schema
 */
export type ProcedureFailure =
  'no-backend' | 'missing' | 'signed-out' | 'forbidden' | 'network' | 'refused' | 'unreadable'
export type ProcedureError = { code?: string; message: string }
export type ProcedureResult<T> = { ok: true; value: T } | { ok: false; reason: ProcedureFailure; error: ProcedureError }

type Reply = { data: unknown; error: unknown; status?: number }

/** The part of the backend client that calls procedures. Tests can pass their own. */
export type ProcedureClient = {
  rpc(name: string, args?: Record<string, unknown>): PromiseLike<Reply>
}

/** Requests that take longer count as a network error. */
const TIMEOUT_MS = 15_000

/**
 * Calls a database procedure and returns the first row of its result. Use `resultShape: 'whole'` for lists and single
 * values. Never throws.
 */
export async function callProcedure<T>(
  name: string,
  args: Record<string, unknown>,
  schema: v.GenericSchema<unknown, T>,
  options: { client?: ProcedureClient; resultShape?: 'row' | 'whole'; timeoutMs?: number } = {},
): Promise<ProcedureResult<T>> {
  const client = options.client ?? sharedClient()
  if (!client) return NO_BACKEND
  const selectRows = options.resultShape === 'whole' ? (data: unknown) => data : firstRowOf
  return readReply(name, () => client.rpc(name, args), schema, selectRows, options.timeoutMs)
}

/**
 * Runs a table query and returns its rows. Never throws.
 *
 *   const clubs = await readRows(backendOrUndefined()?.from('clubs').select('id, name').limit(12), v.array(clubRow))
 */
export async function readRows<T>(
  query: PromiseLike<Reply> | undefined,
  schema: v.GenericSchema<unknown, T>,
): Promise<ProcedureResult<T>> {
  return query
    ? readReply(
        'The table',
        () => query,
        schema,
        (data) => data,
      )
    : NO_BACKEND
}

const NO_BACKEND = { ok: false, reason: 'no-backend', error: { message: 'No backend' } } as const

async function readReply<T>(
  name: string,
  request: () => PromiseLike<Reply>,
  schema: v.GenericSchema<unknown, T>,
  selectRows: (data: unknown) => unknown,
  timeoutMs = TIMEOUT_MS,
): Promise<ProcedureResult<T>> {
  let reply: Reply
  try {
    reply = await withTimeout(timeoutMs, request())
  } catch (thrown) {
    return { ok: false, reason: 'network', error: { message: thrown instanceof Error ? thrown.message : 'No answer' } }
  }
  if (reply.error) {
    const error = errorOf(reply.error)
    return { ok: false, reason: reasonOf(error, reply.status), error }
  }
  const parsed = v.safeParse(schema, selectRows(reply.data))
  if (parsed.success) return { ok: true, value: parsed.output }
  return { ok: false, reason: 'unreadable', error: { message: `${name} gave an unexpected answer` } }
}

function errorOf(error: unknown): ProcedureError {
  if (!isRecord(error)) return { message: String(error) }
  return {
    code: typeof error.code === 'string' && error.code ? error.code : undefined,
    message: typeof error.message === 'string' ? error.message : '',
  }
}

function reasonOf(error: ProcedureError, status?: number): ProcedureFailure {
  if (isExpiredTokenCode(error.code) || status === 401) return 'signed-out'
  if (error.code === '42501') return 'forbidden'
  if (isRpcMissingError(error)) return 'missing'
  return !error.code && (isNetworkFailure(error.message) || isGatewayError(error, status)) ? 'network' : 'refused'
}

/** True if a gateway or the login page of a public network has responded instead of the backend. */
const isGatewayError = ({ message }: ProcedureError, status = 0) =>
  /^\s*<|^SyntaxError\b/.test(message) || status >= 500

/**
 * Returns true for technical database messages, which must not be shown to players. Messages from our own procedures
 * are written for players.
 */
export const isDatabaseMessage = (message: string): boolean =>
  /constraint|violates|relation "|column|syntax error|schema|permission denied|canceling|deadlock|read-only|cached plan|terminating|too many clients|connection slots/i.test(
    message,
  )

/** Returns true if the request may succeed after the player has signed in again. */
export const needsSignIn = (reason: ProcedureFailure): boolean => reason === 'signed-out' || reason === 'forbidden'

/** Returns true for the error messages with which browsers report a failed request or a timeout. */
export const isNetworkFailure = (message: string): boolean =>
  /failed to fetch|network ?error|typeerror: network|load failed/i.test(message)

function sharedClient(): ProcedureClient | undefined {
  const client = backendOrUndefined()
  return client && { rpc: (name, args) => client.rpc(name, args) }
}
