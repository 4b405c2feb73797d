import { timingSafeEqual } from 'node:crypto'
import type { Caller } from '../openDatabase'
import type { Sessions } from './sessions'
import type { Tokens } from './tokens'

/** Every page of a local build uses this word as its client key. It is no secret: it gives a visitor's rights. */
const PUBLIC_KEY = 'local'

/** Who speaks with this key or token; nothing when it is not, or no longer, good. */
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
