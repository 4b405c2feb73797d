import { useEffect, useRef } from 'react'
import { onServerDayChange } from '../../shell/backend/onServerDayChange'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'

/** Pause between two ads. Until `untilMs` the server pays for no other ad; after that, `next` is offered. */
export type OfferPause<Offer> = { readonly kind: 'pause'; readonly untilMs: number; readonly next: Offer }

export type Cooldown = { readonly kind: 'cooldown'; readonly cooldownSeconds: number }

/** Formats a waiting time, such as "297s", "15 min" or "2 h". */
export function waitText(seconds: number): string {
  if (seconds <= 600) return `${seconds}s`
  return seconds <= 5400 ? `${Math.ceil(seconds / 60)} min` : `${Math.ceil(seconds / 3600)} h`
}

export const createPause = <Offer>(seconds: number, next: Offer): OfferPause<Offer> => ({
  kind: 'pause',
  untilMs: Date.now() + Math.max(1, seconds) * 1000,
  next,
})

/**
 * Returns the current state of an offer. During a pause, the state contains the remaining seconds. After the pause, the
 * next offer is returned.
 */
export function useOffer<Offer extends { readonly kind: string }>(offer: Offer | OfferPause<Offer>): Offer | Cooldown {
  const pause = 'untilMs' in offer ? offer : null
  const secondsLeft = useSecondsLeft(pause?.untilMs)
  if (!('untilMs' in offer)) return offer
  return secondsLeft ? { kind: 'cooldown', cooldownSeconds: secondsLeft } : offer.next
}

/** Calls `onNewDay` whenever a new day begins on the server, as long as `isWaiting` is true. */
export function useNextServerDay(isWaiting: boolean, onNewDay: () => void): void {
  const latestCallback = useRef(onNewDay)
  latestCallback.current = onNewDay
  useEffect(() => (isWaiting ? onServerDayChange(() => latestCallback.current()) : undefined), [isWaiting])
}
