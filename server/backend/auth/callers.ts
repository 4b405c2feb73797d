import { timingSafeEqual } from 'node:crypto'
import type { Caller } from '../openDatabase'
import type { Sessions } from './sessions'
import type { Tokens } from './tokens'

/** The client key of every local build. It is no secret, since it only grants the rights of a signed-out visitor. */
const PUBLIC_KEY = 'local'

/** Returns the caller for a key or access token, or `undefined` if it is invalid or has expired. */
export type CallerOf = (token: string) => Caller | undefined

export function createCallerOf(tokens: Tokens, sessions: Sessions, serviceKey: string): CallerOf {
  return (token) => {
    if (token === '' || token === PUBLIC_KEY) return { role: 'anon' }
    const [given, key] = [Buffer.from(token), Buffer.from(serviceKey)]
    if (given.length === key.length && timingSafeEqual(given, key)) return { role: 'service_role' }
    const claims = tokens.read(token)
    if (!claims?.sub || !sessions.isRunning(claims.session_id)) return undefined
    return { role: 'authenticated', userId: claims.sub, sessionId: claims.session_id }
  }
}
