import type { Readable } from 'node:stream'
import type { Caller } from '../openDatabase'

/** A request, read to its end, and who sent it. */
export type Request = {
  method: string
  /** Below the service's own address, without the query. */
  path: string
  query: URLSearchParams
  header(name: string): string | undefined
  body: Buffer
  caller: Caller
  /** The page's own address, as the browser wrote it. */
  origin: string
  /** The same, but never under a name that is not this machine's: for links that somebody else will open. */
  safeOrigin: string
  networkAddress: string
}

export type Answer = {
  status: number
  headers?: Record<string, string>
  /** A stream brings its own length in the headers. */
  body?: string | Buffer | Readable
}

/** Ends a request with an answer of its own. */
export class Refusal extends Error {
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

export const json = (status: number, value: unknown): Answer => ({
  status,
  headers: { 'content-type': 'application/json; charset=utf-8' },
  body: JSON.stringify(value),
})

export function readJson(request: Request): unknown {
  if (request.body.length === 0) return {}
  try {
    return JSON.parse(request.body.toString('utf8'))
  } catch {
    throw new Refusal(400, 'PGRST102', 'The request is not valid JSON.')
  }
}
