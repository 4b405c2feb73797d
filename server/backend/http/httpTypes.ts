import type { Readable } from 'node:stream'
import type { Caller } from '../openDatabase'

/** A fully received request and its caller. */
export type Request = {
  method: string
  /** The path within the service, without the query. */
  path: string
  query: URLSearchParams
  header(name: string): string | undefined
  body: Buffer
  caller: Caller
  /** The origin of the requested URL, from the `Host` header. */
  origin: string
  /** Like `origin`, but always with a host name of this machine. Used for links that are sent to players. */
  safeOrigin: string
  ip: string
}

export type HttpResponse = {
  status: number
  headers?: Record<string, string>
  /** If the body is a stream, `headers` has to include its length. */
  body?: string | Buffer | Readable
}

/** Ends a request with an error response. */
export class HttpError extends Error {
  readonly status: number
  readonly code: string
  readonly details: string | null

  constructor(status: number, code: string, message: string, details: string | null = null) {
    super(message)
    this.status = status
    this.code = code
    this.details = details
  }
}

export const json = (status: number, value: unknown): HttpResponse => ({
  status,
  headers: { 'content-type': 'application/json; charset=utf-8' },
  body: JSON.stringify(value),
})

export function readJson(request: Request): unknown {
  if (request.body.length === 0) return {}
  try {
    return JSON.parse(request.body.toString('utf8'))
  } catch {
    throw new HttpError(400, 'PGRST102', 'The request is not valid JSON.')
  }
}
