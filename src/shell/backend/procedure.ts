import * as v from 'valibot'
import { answerWithin } from './answerWithin'
import { backendOrNothing, firstRowOf, isRecord, isRpcMissingError } from './backend'

/**
 * Why a procedure gave no usable answer:
 * `no-backend` this build has none; `missing` not deployed; `forbidden` not signed in, or not allowed;
 * `network` no answer came; `refused` any other error of the server; `unreadable` an answer of another shape.
 */
export type ProcedureFailure = 'no-backend' | 'missing' | 'forbidden' | 'network' | 'refused' | 'unreadable'
export type ProcedureError = { code?: string; message: string }
export type ProcedureResult<T> = { ok: true; value: T } | { ok: false; reason: ProcedureFailure; error: ProcedureError }

/** What is needed of the backend client; tests and callers with a client of their own pass it in. */
export type ProcedureClient = {
  rpc(name: string, args?: Record<string, unknown>): PromiseLike<{ data: unknown; error: unknown }>
}

/** How long a page waits; after that the connection counts as lost. */
const PATIENCE_MS = 15_000

/** Calls a remote procedure and reads its first row (`answer: 'whole'` reads lists and bare values). Never throws. */
export async function callProcedure<T>(
  name: string,
  args: Record<string, unknown>,
  schema: v.GenericSchema<unknown, T>,
  options: { client?: ProcedureClient; answer?: 'row' | 'whole'; patienceMs?: number } = {},
): Promise<ProcedureResult<T>> {
  const client = options.client ?? sharedClient()
  if (!client) return { ok: false, reason: 'no-backend', error: { message: 'No backend' } }
  let answer: { data: unknown; error: unknown }
  try {
    answer = await answerWithin(options.patienceMs ?? PATIENCE_MS, client.rpc(name, args))
  } catch (thrown) {
    return { ok: false, reason: 'network', error: { message: thrown instanceof Error ? thrown.message : 'No answer' } }
  }
  if (answer.error) {
    const error = errorOf(answer.error)
    return { ok: false, reason: reasonOf(error), error }
  }
  const parsed = v.safeParse(schema, options.answer === 'whole' ? answer.data : firstRowOf(answer.data))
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

function reasonOf(error: ProcedureError): ProcedureFailure {
  if (error.code === '42501' || error.code === 'PGRST301') return 'forbidden'
  if (isRpcMissingError(error)) return 'missing'
  return !error.code && isNetworkFailure(error.message) ? 'network' : 'refused'
}

/** Whether these are a browser's words for a request that got no answer, or ours for one that took too long. */
export const isNetworkFailure = (message: string): boolean =>
  /failed to fetch|network ?error|typeerror: network|load failed/i.test(message)

function sharedClient(): ProcedureClient | undefined {
  const client = backendOrNothing()
  return client && { rpc: (name, args) => client.rpc(name, args) }
}
