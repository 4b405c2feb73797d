import { createRateLimiter, type RateLimiter } from '../../rateLimits'
import type { GameSettings } from '../settings'

const BAD_FRAMES = { perSecond: 20 / 60, burst: 20 }
const REJECTED_FRAMES = { perSecond: 10, burst: 100 }
/** The limit for WebSocket pings and pongs, which no other limit covers. A page only sends a pong every few seconds. */
const CONTROL_FRAMES = { perSecond: 1, burst: 20 }

type RateName = 'general' | 'stateReads' | 'voice' | 'entry'
const RATE_BY_FRAME_TYPE: ReadonlyMap<string, RateName> = new Map([
  ['GET_PUBLIC_STATE', 'stateReads'],
  ['GET_PRIVATE_STATE', 'stateReads'],
  ['VOICE_SIGNAL', 'voice'],
  ['CREATE_ROOM', 'entry'],
  ['JOIN_ROOM', 'entry'],
])

/** Limits the number of frames per connection, by type. */
export function createFrameLimits({ rates, clockScale }: GameSettings, takeEntryOfAddress: () => boolean) {
  const allowances: Record<RateName, RateLimiter> = {
    general: createRateLimiter(rates.general),
    stateReads: createRateLimiter(rates.stateReads),
    voice: createRateLimiter(rates.voice),
    entry: createRateLimiter(rates.entry),
  }
  const bad = createRateLimiter(BAD_FRAMES)
  const refused = createRateLimiter(REJECTED_FRAMES)
  const control = createRateLimiter(CONTROL_FRAMES)
  const now = () => Date.now() / clockScale
  return {
    /** Requests with an access token count as attempts to join, because the backend has to check the token. */
    take(type: string, hasAccessToken: boolean): boolean {
      const rate = hasAccessToken ? 'entry' : (RATE_BY_FRAME_TYPE.get(type) ?? 'general')
      return allowances[rate].take(now()) && (rate !== 'entry' || takeEntryOfAddress())
    },
    takeBadFrame: () => bad.take(now()),
    takeRefusal: () => refused.take(now()),
    takeControlFrame: () => control.take(now()),
  }
}
