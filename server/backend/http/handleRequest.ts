import type { IncomingMessage } from 'node:http'
import type { CallerOf } from '../auth/callers'
import type { Outbox } from '../auth/outbox'
import { refuseVisitor } from './errorResponse'
import { createFairQueue } from './fairQueue'
import { HttpError, type HttpResponse, type Request } from './httpTypes'
import { MAX_FILE_BYTES, MAX_TEXT_BYTES, readRequest } from './readRequest'

export const BACKEND_PATH = '/backend'

export type Services = Record<string, (request: Request) => Promise<HttpResponse>>

/**
 * Returns the response to a request. Calls `trackBytes` with the number of bytes that are held in memory for the
 * sender.
 */
export type RequestHandler = (
  message: IncomingMessage,
  ip: string,
  trackBytes: (bytes: number) => void,
) => Promise<HttpResponse>

/** Identifies the caller, and passes the request to its service through a fair queue. */
export function createRequestHandler(services: Services, outbox: Outbox, callerOf: CallerOf): RequestHandler {
  /** Password checks run in Node's pool of four threads, one of which must stay free for reading files. */
  const accountsQueue = createFairQueue({ concurrency: 3, maxQueued: 100 })
  const requestQueue = createFairQueue({ concurrency: 8, maxQueued: 1000 })

  return async (message, ip, trackBytes) => {
    const { pathname } = new URL(message.url ?? '/', 'http://local')
    const token = message.headers.authorization?.replace(/^Bearer /i, '') ?? String(message.headers.apikey ?? '')
    const caller = callerOf(token)
    if (pathname === `${BACKEND_PATH}/outbox`) {
      // The outbox contains sign-in links. Other users of this machine, and a proxy on it, connect from it as well.
      if (caller?.role !== 'service_role') throw new HttpError(403, '42501', 'not allowed')
      return outbox.list()
    }
    const [, name = '', path = ''] = new RegExp(`^${BACKEND_PATH}/(\\w+)/v1(/.*)$`).exec(pathname) ?? []
    const service = Object.hasOwn(services, name) ? services[name] : undefined
    if (!service) throw new HttpError(404, 'not_found', 'The backend does not know this address.')
    // The accounts service accepts expired access tokens, because pages refresh them there.
    if (!caller && name !== 'auth') throw new HttpError(401, 'PGRST301', 'JWT expired or invalid')
    const maxBytes = name === 'storage' ? MAX_FILE_BYTES : MAX_TEXT_BYTES
    const options = {
      path,
      caller: caller ?? ({ role: 'anon' } as const),
      ip,
      maxBytes,
      trackBytes,
    }
    const request = await readRequest(message, options)
    const response = (name === 'auth' ? accountsQueue : requestQueue)(ip, () => service(request))
    return request.caller.role === 'anon' ? response.catch(refuseVisitor) : response
  }
}
