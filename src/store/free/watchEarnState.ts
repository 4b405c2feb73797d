import { STORE_AD } from '../../economy/catalogues/adPlacements'
import { nextRewardTime } from '../../economy/daily/nextRewardTime'
import { type Cooldown, waitText } from '../ads/useOffer'

/** Daily limit of ads for each player. It applies until the server sends its own limit. */
export const STORE_AD_DAILY_CAP = 5

type DailyCount = { readonly grantsToday: number; readonly dailyCap: number }

export type WatchEarnCardState =
  /** The page is open in a browser, but ads work only in the Android app. */
  | { readonly kind: 'native_only' }
  /** The phone app has no ads for this player. */
  | { readonly kind: 'coming_soon' }
  | ({ readonly kind: 'available' } & DailyCount)
  | { readonly kind: 'loading' | 'verifying' }
  | ({ readonly kind: 'granted'; readonly coinsCredited: number } & DailyCount)
  | { readonly kind: 'cap_reached'; readonly dailyCap: number }
  | Cooldown
  /** `reason` is a text that tells the player what went wrong. */
  | { readonly kind: 'failed'; readonly reason: string }

export type LiveWatchState = Exclude<WatchEarnCardState, { kind: 'native_only' | 'coming_soon' }>

type WatchTexts = { readonly button: string; readonly pill: string; readonly note: string }

export function watchTexts(state: LiveWatchState): WatchTexts {
  switch (state.kind) {
    case 'available':
      return {
        button: `Watch +${STORE_AD.coins}`,
        pill: `${state.grantsToday}/${state.dailyCap}`,
        note: `Watch a short ad and earn ${STORE_AD.coins} Velmora Coins · ${state.dailyCap - state.grantsToday} left today.`,
      }
    case 'loading':
      return { button: 'Loading ad…', pill: 'Ready', note: 'Loading the ad — keep the screen on.' }
    case 'verifying':
      return {
        button: 'Verifying…',
        pill: 'Ready',
        note: 'Confirming with the server — coins arrive in a moment.',
      }
    case 'granted':
      return {
        button: `+${state.coinsCredited} coins!`,
        pill: `${state.grantsToday}/${state.dailyCap}`,
        note: 'Coins credited. Watch another after a short cooldown.',
      }
    case 'cap_reached':
      return {
        button: `${state.dailyCap}/${state.dailyCap} today`,
        pill: 'Max today',
        note: `You earned the full daily reward. The next ad is available at ${nextRewardTime()}.`,
      }
    case 'cooldown':
      return {
        button: `Next in ${waitText(state.cooldownSeconds)}`,
        pill: 'Cooling',
        note: `Take a short break — another ad unlocks in ${waitText(state.cooldownSeconds)}.`,
      }
    case 'failed':
      return {
        button: 'Tap to retry',
        pill: 'Retry',
        note: state.reason || "Ad couldn't finish. Tap retry to try again.",
      }
  }
}
