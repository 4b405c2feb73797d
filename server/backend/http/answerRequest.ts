import type { IncomingMessage } from 'node:http'
import type { CallerOf } from '../auth/callers'
import type { Outbox } from '../auth/outbox'
import { type Answer, Refusal, type Request } from './exchange'
import { createFairLine } from './fairLine'
import { isOwnHost } from './ownHost'
import { LARGEST_FILE, LARGEST_TEXT, readRequest } from './readRequest'

export const ROOT = '/backend'

export type Services = Record<string, (request: Request) => Promise<Answer>>

/** `keep` is called with the number of bytes that are held in memory for the sender. */
export type AnswerOf = (
  message: IncomingMessage,
  networkAddress: string,
  keep: (bytes: number) => void,
) => Promise<Answer>

/** Identifies the caller, and passes the request to its service through a fair queue. */
export function createAnswerOf(services: Services, outbox: Outbox, callerOf: CallerOf): AnswerOf {
  /** Password checks run in Node's pool of four threads, one of which must stay free for reading files. */
  const accountsLine = createFairLine({ atOnce: 3, mostWaiting: 100 })
  const line = createFairLine({ atOnce: 8, mostWaiting: 1000 })

  return async (message, networkAddress, keep) => {
    const { pathname } = new URL(message.url ?? '/', 'http://local')
    const token = message.headers.authorization?.replace(/^Bearer /i, '') ?? String(message.headers.apikey ?? '')
    const caller = callerOf(token)
    if (pathname === `${ROOT}/outbox`) {
      // The outbox contains sign-in links, so only this machine and services may read it.
      if (!isFromHere(message) && caller?.role !== 'service_role') throw new Refusal(403, '42501', 'not allowed')
      return outbox.show(message.headers.accept?.includes('text/html') ?? false)
    }
    const [, name = '', path = ''] = new RegExp(`^${ROOT}/(\\w+)/v1(/.*)$`).exec(pathname) ?? []
    const service = Object.hasOwn(services, name) ? services[name] : undefined
    if (!service) throw new Refusal(404, 'not_found', 'The backend does not know this address.')
    // The accounts service accepts expired access tokens, because pages refresh them there.
    if (!caller && name !== 'auth') throw new Refusal(401, 'PGRST301', 'JWT expired or invalid')
    const largest = name === 'storage' ? LARGEST_FILE : LARGEST_TEXT
    const about = { path, caller: caller ?? ({ role: 'anon' } as const), networkAddress, largest, keep }
    const request = await readRequest(message, about)
    return (name === 'auth' ? accountsLine : line)(networkAddress, () => service(request))
  }
}

function isFromHere({ headers, socket }: IncomingMessage): boolean {
  const isPassedOn = headers['x-forwarded-for'] !== undefined
  return (
    !isPassedOn && isOwnHost(headers.host) && /^(::1|(::ffff:)?127\.\d+\.\d+\.\d+)$/.test(socket.remoteAddress ?? '')
  )
}
