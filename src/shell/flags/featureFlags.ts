/*
 * Decides whether a feature is enabled, from a fixed catalogue with two exceptions.
 * `isFeatureEnabled` asks its sources in order: the browser tab's override, which concerns the
 * economy alone, then the phone app's ad flags, and last the catalogue. The first source with an
 * answer wins. Only the override can change at run time; it is kept in session storage and looked
 * up again on each call for the economy flag.
 */
import { isNativeOrProofNative } from '../device/bridge'
import { readText, writeText } from '../storage/storage'

/** `blockedBy` names what must exist before a disabled flag may be enabled. */
export type FeatureFlag = { key: string; enabled: boolean; description: string; blockedBy?: string }

/**
 * `blockedBy` is a required argument here, so a disabled flag cannot be added without naming what
 * it waits for.
 */
const disabledFlag = (description: string, blockedBy: string) => ({ enabled: false, description, blockedBy })
const enabledFlag = (description: string) => ({ enabled: true, description })

/**
 * Entries leave out `key` because the property name already gives it. The map below copies it into
 * each flag, so the two cannot differ.
 */
const catalogue: Record<string, Omit<FeatureFlag, 'key'>> = {
  online_multiplayer: disabledFlag('Real-time online multiplayer rooms', 'Production backend + auth + VPS deployment'),
  friend_invite: disabledFlag('Friend invite via table code', 'Online multiplayer required'),
  real_time_presence: disabledFlag('Online/offline indicators in lobby', 'Online multiplayer required'),
  push_notifications: disabledFlag('Push notifications for game invites', 'Auth + push provider (FCM/APNs) required'),
  sound_effects: disabledFlag(
    'Card play and game event sound effects',
    'Audio assets not included (licensing required)',
  ),
  native_haptics: disabledFlag('Native vibration on card play', 'Capacitor native wrapper required'),
  leaderboard: disabledFlag('Seasonal win/loss leaderboard', 'Online multiplayer + database required'),
  achievement_system: disabledFlag('Unlockable badges and achievements', 'Database + account system required'),
  cosmetics_shop: enabledFlag(
    'Card Back Vault — coin-priced cosmetic shop surfacing the 9-back catalog (6 premium backs at 1,500–8,000 coins each). Burns coins into the COSMETIC_PURCHASE_COINS system sink via unlock_card_back_v1; never a pot, never opponent-funded.',
  ),
  ads_rewarded: disabledFlag('Rewarded video ads for virtual currency', 'Ad network integration required'),
  tournament_mode: disabledFlag('Structured tournament brackets', 'Online multiplayer + scheduling system required'),
  spectator_mode: disabledFlag('Watch live games as a spectator', 'Online multiplayer required'),
  chat_emoji: disabledFlag('In-game chat and emoji reactions', 'Online multiplayer + moderation system required'),
  replay_system: disabledFlag('Replay and share completed game hands', 'Event log storage required'),
  economy_phase2: enabledFlag(
    'Phase 2 free economy — Velmora Coins, Gems, XP, Trophies (cosmetic-only, no real-money value)',
  ),
  admob_rewarded_native_bridge: disabledFlag(
    'AdMob Phase Ads-1 — native bridge active (SDK init + UMP consent + ad load, test ad unit IDs only).',
    'Phase Ads-2 internal-track soak + UMP consent flow required before flipping ON.',
  ),
  admob_rewarded_serve_flow: disabledFlag(
    'AdMob Phase Ads-1 — Watch & Earn tile can serve a rewarded ad and dispatch the SSV reward into the verify Edge Function.',
    'Phase Ads-3 server-side rewarded-ad grant RPC + SSV signature verifier required before flipping ON.',
  ),
  admob_interstitial_native_bridge: disabledFlag(
    'AdMob Phase Ads-1 — native bridge active for interstitial ad load (test ad unit IDs only).',
    'Phase Ads-2 internal-track soak + UMP consent flow required before flipping ON.',
  ),
  admob_interstitial_serve_flow: disabledFlag(
    'AdMob Phase Ads-1 — post-match interstitial can render (Quick Play after the first 2 matches/day; Private Play lighter cadence).',
    'Phase Ads-3 server-side cap + cooldown bookkeeping required before flipping ON.',
  ),
  quickplay_tier_picker: enabledFlag(
    'Quick Play tier picker — tapping Quick Play opens a half-sheet to choose a Table Tier; reward delta is paid by grant_match_reward_v2.',
  ),
  quickplay_table_fee_burn_v1: disabledFlag(
    "When ON, the selected tier's table fee is debited from the player's wallet at match start as a one-way system sink; it never funds a pot and never moves between players. OFF by default.",
    'Server-side table fee debit at match start required before flipping ON.',
  ),
}

/**
 * Lookups go through a map because a plain object would also answer for names it inherits, such as
 * `constructor`.
 */
export const FEATURE_FLAGS: ReadonlyMap<string, FeatureFlag> = new Map(
  Object.entries(catalogue).map(([key, flag]) => [key, { key, ...flag }]),
)

/** Flags that are always enabled in the phone app. They control ads that browsers cannot show. */
const NATIVE_ONLY_FLAGS: ReadonlySet<string> = new Set([
  'admob_rewarded_native_bridge',
  'admob_rewarded_serve_flow',
  'admob_interstitial_native_bridge',
  'admob_interstitial_serve_flow',
])

const OVERRIDE_KEY = 'velmora304:economy-override'

/**
 * Returns the value of the URL parameter `economy`, which turns the economy on (1) or off (0) in this browser tab. The
 * first value applies until the tab is closed.
 */
function readEconomyOverride(): 'on' | 'off' | undefined {
  // Without a window there is no URL to read, and the catalogue decides.
  if (typeof window === 'undefined') return undefined
  const stored = readText(OVERRIDE_KEY, 'session')
  // Any other stored text is ignored, and a valid URL value then replaces it.
  if (stored === 'on' || stored === 'off') return stored
  const urlValue = new URLSearchParams(window.location.search).get('economy')
  // Returns before anything is stored, so `?economy=2` does not use up the tab's one choice: a
  // later `?economy=0` still applies.
  if (urlValue !== '0' && urlValue !== '1') return undefined
  const override = urlValue === '1' ? 'on' : 'off'
  // Later pages usually lack the parameter, so the choice has to be stored to outlast this URL.
  writeText(OVERRIDE_KEY, override, 'session')
  return override
}

export function isFeatureEnabled(key: string): boolean {
  // For other keys the URL is not even read, so asking about them never stores an override.
  const override = key === 'economy_phase2' ? readEconomyOverride() : undefined
  // Both "on" and "off" are truthy. With "off" the function therefore returns false here and does
  // not reach the catalogue, where the economy is enabled.
  if (override) return override === 'on'
  // Must come before the catalogue, which lists these flags as disabled. In the phone app
  // `admob_rewarded_serve_flow` is thus true, while `ads_rewarded`, which is not in the set, stays
  // false.
  if (NATIVE_ONLY_FLAGS.has(key) && isNativeOrProofNative()) return true
  // An unknown key finds no entry and counts as disabled.
  return FEATURE_FLAGS.get(key)?.enabled === true
}
