import { type Allowance, createAllowance } from '../../rateLimits'
import type { GameSettings } from '../settings'

const BAD_FRAMES = { perSecond: 20 / 60, burst: 20 }
const REFUSED_FRAMES = { perSecond: 10, burst: 100 }
/** The limit for WebSocket pings and pongs, which no other limit covers. A page only sends a pong every few seconds. */
const CONTROL_FRAMES = { perSecond: 1, burst: 20 }

type RateName = 'general' | 'stateReads' | 'voice' | 'entry'
const RATE_OF: ReadonlyMap<string, RateName> = new Map([
  ['GET_PUBLIC_STATE', 'stateReads'],
  ['GET_PRIVATE_STATE', 'stateReads'],
  ['VOICE_SIGNAL', 'voice'],
  ['CREATE_ROOM', 'entry'],
  ['JOIN_ROOM', 'entry'],
])

/** Limits the number of frames per connection, by type. */
export function createFrameLimits({ rates, clockScale }: GameSettings, takeEntryOfAddress: () => boolean) {
  const allowances: Record<RateName, Allowance> = {
    general: createAllowance(rates.general),
    stateReads: createAllowance(rates.stateReads),
    voice: createAllowance(rates.voice),
    entry: createAllowance(rates.entry),
  }
  const bad = createAllowance(BAD_FRAMES)
  const refused = createAllowance(REFUSED_FRAMES)
  const control = createAllowance(CONTROL_FRAMES)
  const now = () => Date.now() / clockScale
  return {
    /** Requests with an access token count as attempts to join, because the backend has to check the token. */
    take(type: string, namesAccount: boolean): boolean {
      const rate = namesAccount ? 'entry' : (RATE_OF.get(type) ?? 'general')
      return allowances[rate].take(now()) && (rate !== 'entry' || takeEntryOfAddress())
    },
    takeBadFrame: () => bad.take(now()),
    takeRefusal: () => refused.take(now()),
    takeControlFrame: () => control.take(now()),
  }
}
