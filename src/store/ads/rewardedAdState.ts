/*
 * Decides what a rewarded ad button offers and which texts it shows for that.
 * initialRewardedAdState derives a state from the placement data stored on the device, and
 * useRewardedAd adds the states of a running ad and of guests. rewardedAdCtaLabels then turns
 * whichever state results into labels.
 */
import { nextRewardTime } from '../../economy/daily/nextRewardTime'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { checkPlacementAvailability, readRewardedPlacementState } from './placementCaps'
import { waitText } from './useOffer'

/**
 * The `kind` decides which fields exist. useRewardedAd never stores `cooldown` itself: it keeps a
 * pause with an end time, from which useOffer derives the seconds.
 */
export type RewardedAdState =
  | { readonly kind: 'available'; readonly remainingToday: number }
  | { readonly kind: 'granted'; readonly coinsCredited: number; readonly remainingToday: number }
  | { readonly kind: 'cooldown'; readonly cooldownSeconds: number }
  /** `reason` is shown to the player. */
  | { readonly kind: 'failed'; readonly reason: string }
  /** `needs_account`: an ad is available, but guests have no wallet on the server. */
  | { readonly kind: 'loading' | 'verifying' | 'cap_reached' | 'native_only' | 'coming_soon' | 'needs_account' }

/**
 * `atMs` can lie in the future: deviceOffer calls this a second time with the end of the cooldown,
 * to learn what follows it.
 */
export function initialRewardedAdState(placementId: string, onAndroid: boolean, atMs = Date.now()): RewardedAdState {
  if (!onAndroid) return { kind: 'native_only' }
  const mayServe = isFeatureEnabled('admob_rewarded_serve_flow')
  const offer = checkPlacementAvailability(placementId, readRewardedPlacementState(), atMs, true, mayServe)
  if (offer.available) return { kind: 'available', remainingToday: offer.remainingToday }
  if (offer.reason === 'daily_cap') return { kind: 'cap_reached' }
  // Any reason besides the cap and the cooldown ends here, so a newly added one shows as "Coming
  // soon" too.
  if (offer.reason !== 'cooldown') return { kind: 'coming_soon' }
  // Rounded up, so 1200 ms gives 2 s. With 1 s, deviceOffer would look at a moment still inside
  // the cooldown and announce the daily cap as the next offer.
  return { kind: 'cooldown', cooldownSeconds: Math.ceil(offer.cooldownRemainingMs / 1000) }
}

export interface RewardedAdLabels {
  readonly disabled: boolean
  readonly glyph: string
  /** Main text of the button. If undefined, the button shows its own `mainLabel`. */
  readonly main?: string
  readonly sub: string
}

/**
 * There is no default case, so under strict null checks a new kind without labels fails to
 * compile.
 */
export function rewardedAdCtaLabels(state: RewardedAdState): RewardedAdLabels {
  switch (state.kind) {
    case 'available': {
      const leftText = state.remainingToday > 0 ? ` · ${state.remainingToday} left today` : ''
      return { disabled: false, glyph: '+', sub: `Watch a short ad${leftText}` }
    }
    case 'loading':
      return { disabled: true, glyph: '…', main: 'Loading ad…', sub: 'One moment' }
    case 'verifying':
      return { disabled: true, glyph: '…', main: 'Verifying…', sub: 'Awarding your bonus' }
    case 'granted': {
      const { coinsCredited, remainingToday: left } = state
      const sub = left > 0 ? `${left} more available today` : "All today's rewards claimed"
      return { disabled: true, glyph: '✓', main: `+${coinsCredited} Coins!`, sub }
    }
    case 'cap_reached':
      return { disabled: true, glyph: '✓', main: 'Daily cap reached', sub: `Next ad at ${nextRewardTime()}` }
    case 'cooldown':
      // A value of 0 still reads "1s", while 601 becomes "11 min".
      return {
        disabled: true,
        glyph: '⌛',
        main: 'Cooldown',
        sub: `Next ad in ${waitText(Math.max(1, state.cooldownSeconds))}`,
      }
    case 'failed':
      return { disabled: false, glyph: '↻', main: 'Tap to retry', sub: state.reason }
    case 'native_only':
      return {
        disabled: true,
        glyph: '↓',
        main: 'Available in the app',
        sub: 'Install Velmora 304 on Android to earn',
      }
    case 'needs_account':
      return { disabled: false, glyph: '→', main: 'Sign in to earn', sub: 'The coins go to your account' }
    case 'coming_soon':
      return { disabled: true, glyph: '✦', main: 'Coming soon', sub: 'Watch-to-earn rewards unlocking' }
  }
}
