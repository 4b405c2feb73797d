import { protocol } from '@electric-sql/pglite'
import { ValiError } from 'valibot'
import { fileProblem } from '../../fileProblem'
import { hasErrorCode } from '../../startupError'
import { logError } from '../logError'
import { HttpError, type HttpResponse, json } from './httpTypes'

const tooComplexError = () => new HttpError(400, '54000', 'That is more than the server can read.')
const statusOf: Record<string, number> = { '42501': 403, '23503': 409, '23505': 409 }

/** Visitors get another status than players without permission, because signing in may help them. */
export function refuseVisitor(thrown: unknown): never {
  if (thrown instanceof protocol.messages.DatabaseError && thrown.code === '42501' && !fileProblem(thrown))
    throw new HttpError(401, thrown.code, thrown.message)
  throw thrown
}

/** Returns an error response with the fields that each part of the client library expects. */
export function errorResponse(thrown: unknown): HttpResponse {
  const httpError = toHttpError(thrown)
  const { status, code, message, details } = httpError
  return json(status, {
    code,
    message,
    msg: message,
    details,
    hint: null,
    error_code: code,
    error: code,
    statusCode: String(status),
  })
}

function toHttpError(thrown: unknown): HttpError {
  if (thrown instanceof HttpError) return thrown
  if (thrown instanceof ValiError)
    return new HttpError(400, '22023', 'The request lacks something or holds it wrongly.')
  if (thrown instanceof URIError || hasErrorCode(thrown, 'ERR_INVALID_URL'))
    return new HttpError(400, 'invalid_request', 'The address is not written correctly.')
  // Deeply nested arrays in a request cause this error. It is not logged, because a client could fill the log with it.
  if (thrown instanceof RangeError && /call stack/.test(thrown.message)) return tooComplexError()
  // The database also uses the code for missing permissions if it cannot use one of its files.
  if (thrown instanceof protocol.messages.DatabaseError && thrown.code && !fileProblem(thrown)) {
    const { code, message, detail } = thrown
    // The database uses codes that begin with 54 or 24 if a request is too complex.
    if (/^(54|24)/.test(code)) return tooComplexError()
    if (code === '57014') return new HttpError(500, code, message)
    if (code === 'PT406') return new HttpError(406, 'PGRST116', message, detail ?? null)
    // Errors with these codes are caused by the request. All others are faults of the server, whose details are not
    // sent to players.
    const isRequestError = /^(22|23|42501|P0001)/.test(code)
    if (isRequestError) return new HttpError(statusOf[code] ?? 400, code, message)
  }
  logError(thrown)
  return new HttpError(500, 'XX000', 'Something went wrong on the server.')
}
