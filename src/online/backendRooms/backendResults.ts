import * as v from 'valibot'

type LobbyErrorCode =
  | 'NOT_SIGNED_IN'
  | 'STORE_ERROR'
  | 'PROFILE_MISSING'
  | 'INVALID_INPUT'
  | 'ROOM_NOT_FOUND'
  | 'ROOM_CLOSED'
  | 'ROOM_FULL'
  | 'DUPLICATE_SEAT'
type LobbyFailure = { ok: false; code: LobbyErrorCode; message: string }
export type LobbyResult<Value> = { ok: true; value: Value } | LobbyFailure

export const roomOk = <Value>(value: Value) => ({ ok: true, value }) as const
export const roomError = (code: LobbyErrorCode, message: string): LobbyFailure => ({ ok: false, code, message })

type BackendResult = { data: unknown; error: { code?: string; message: string } | null }

const UNIQUE_VIOLATION = '23505'
/** True if the request failed because another player already has the same room code or seat. */
export const isUniqueViolation = ({ error }: BackendResult) => error?.code === UNIQUE_VIOLATION

/** Validates a result of the backend. A result without a row becomes null. */
export function parseRows<Row>(
  { data, error }: BackendResult,
  schema: v.GenericSchema<unknown, Row>,
): LobbyResult<Row | null> {
  if (error) return roomError('STORE_ERROR', error.message)
  if (data === null) return roomOk(null)
  const row = v.safeParse(schema, data)
  return row.success ? roomOk(row.output) : roomError('STORE_ERROR', 'Unexpected answer')
}
