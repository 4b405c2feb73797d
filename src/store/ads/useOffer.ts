import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'

/** The server pays for no ad before `untilMs`; then the offer is `next`. */
export type Pause<Offer> = { readonly kind: 'pause'; readonly untilMs: number; readonly next: Offer }

export type Cooldown = { readonly kind: 'cooldown'; readonly cooldownSeconds: number }

export const pauseFor = <Offer>(seconds: number, next: Offer): Pause<Offer> => ({
  kind: 'pause',
  untilMs: Date.now() + Math.max(1, seconds) * 1000,
  next,
})

/** How an offer looks now: a pause runs down second by second and gives way to what follows it. */
export function useOffer<Offer extends { readonly kind: string }>(offer: Offer | Pause<Offer>): Offer | Cooldown {
  const pause = 'untilMs' in offer ? offer : null
  const left = useSecondsLeft(pause?.untilMs)
  if (!('untilMs' in offer)) return offer
  return left ? { kind: 'cooldown', cooldownSeconds: left } : offer.next
}
