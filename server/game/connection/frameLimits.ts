import { createRateLimiter, type RateLimiter } from '../../rateLimits'
import type { GameSettings } from '../settings'

const BAD_FRAME_RATE = { perSecond: 20 / 60, burst: 20 }
const REJECTED_FRAME_RATE = { perSecond: 10, burst: 100 }
/** The limit for WebSocket pings and pongs, which no other limit covers. A page only sends a pong every few seconds. */
const CONTROL_FRAME_RATE = { perSecond: 1, burst: 20 }

type RateName = 'general' | 'stateReads' | 'voice' | 'entry'
const RATE_BY_FRAME_TYPE: ReadonlyMap<string, RateName> = new Map([
  ['GET_PUBLIC_STATE', 'stateReads'],
  ['GET_PRIVATE_STATE', 'stateReads'],
  ['VOICE_SIGNAL', 'voice'],
  ['CREATE_ROOM', 'entry'],
  ['JOIN_ROOM', 'entry'],
])

/** Limits the number of frames per connection, by type. */
export function createFrameLimits({ rates, clockScale }: GameSettings, takeJoinAttemptOfIp: () => boolean) {
  const limiters: Record<RateName, RateLimiter> = {
    general: createRateLimiter(rates.general),
    stateReads: createRateLimiter(rates.stateReads),
    voice: createRateLimiter(rates.voice),
    entry: createRateLimiter(rates.entry),
  }
  const badFrames = createRateLimiter(BAD_FRAME_RATE)
  const rejectedFrames = createRateLimiter(REJECTED_FRAME_RATE)
  const controlFrames = createRateLimiter(CONTROL_FRAME_RATE)
  const now = () => Date.now() / clockScale
  return {
    /** Requests with an access token count as attempts to join, because the backend has to check the token. */
    take(type: string, hasAccessToken: boolean): boolean {
      const rate = hasAccessToken ? 'entry' : (RATE_BY_FRAME_TYPE.get(type) ?? 'general')
      return limiters[rate].take(now()) && (rate !== 'entry' || takeJoinAttemptOfIp())
    },
    takeBadFrame: () => badFrames.take(now()),
    takeRejectedFrame: () => rejectedFrames.take(now()),
    takeControlFrame: () => controlFrames.take(now()),
  }
}
