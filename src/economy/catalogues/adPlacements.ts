/**
 * Defines the ad offers as constant data, with a lookup by id and a helper that reads the coins of
 * an offer. The three reward shapes carry no tag, so code tells them apart by the property that is
 * present. `placementCoins` builds on `findPlacement`, and both accept any string: an unknown id
 * gives 0 or `null` instead of an error.
 */
type AdReward =
  { readonly coins: number } | { readonly tournamentEntryPass: true } | { readonly seasonPassXpMultiplierMins: number }

/** A fixed place in the game that offers an ad for a reward. The server decides how much is credited. */
export interface AdPlacement {
  readonly id: string
  readonly label: string
  readonly surface: 'lobby' | 'post_match' | 'tournaments' | 'store' | 'season_pass'
  readonly cpmTier: 'standard' | 'premium' | 'discovery'
  readonly reward: AdReward
  /**
   * Limits are stated here but not enforced. A cooldown of 1440 minutes is 24 hours.
   */
  readonly frequencyCap: { readonly maxPerDay: number; readonly cooldownMinutes: number }
  readonly status: 'live' | 'coming_soon'
}

/**
 * Entries with the status `coming_soon` are in the list too, and lookups return them, so a caller
 * that wants live offers has to check `status` itself.
 */
export const AD_PLACEMENTS: readonly AdPlacement[] = [
  {
    id: 'lobby_daily_chest',
    label: 'Daily Lobby Chest',
    surface: 'lobby',
    cpmTier: 'standard',
    reward: { coins: 500 },
    frequencyCap: { maxPerDay: 1, cooldownMinutes: 0 },
    status: 'live',
  },
  {
    id: 'lobby_double_wheel_spin',
    label: 'Daily Wheel — Double Spin',
    surface: 'lobby',
    cpmTier: 'premium',
    reward: { coins: 300 },
    frequencyCap: { maxPerDay: 1, cooldownMinutes: 0 },
    status: 'live',
  },
  {
    id: 'post_match_coin_boost',
    label: 'Post-Match Coin Boost (+50%)',
    surface: 'post_match',
    cpmTier: 'premium',
    reward: { coins: 100 },
    frequencyCap: { maxPerDay: 6, cooldownMinutes: 8 },
    status: 'live',
  },
  {
    id: 'post_match_loss_consolation',
    label: 'Loss Consolation — Refund Half Entry',
    surface: 'post_match',
    cpmTier: 'standard',
    reward: { coins: 100 },
    frequencyCap: { maxPerDay: 3, cooldownMinutes: 30 },
    status: 'live',
  },
  {
    id: 'tournament_free_daily_cup_entry',
    label: 'Free Daily Cup Entry (1× ad)',
    surface: 'tournaments',
    cpmTier: 'premium',
    reward: { tournamentEntryPass: true },
    frequencyCap: { maxPerDay: 1, cooldownMinutes: 1440 },
    status: 'coming_soon',
  },
  {
    id: 'store_out_of_coins_one_more_match',
    label: 'Out of Coins — One More Match',
    surface: 'store',
    cpmTier: 'premium',
    reward: { coins: 2500 },
    frequencyCap: { maxPerDay: 2, cooldownMinutes: 60 },
    status: 'coming_soon',
  },
  {
    id: 'season_pass_xp_boost',
    label: 'Season Pass XP Boost (15 min)',
    surface: 'season_pass',
    cpmTier: 'discovery',
    reward: { seasonPassXpMultiplierMins: 15 },
    frequencyCap: { maxPerDay: 4, cooldownMinutes: 60 },
    status: 'coming_soon',
  },
]

/** Reward and limits of the additional ad on the store page, which is not part of `AD_PLACEMENTS`. */
export const STORE_AD = Object.freeze({ coins: 100, maxPerDay: 5, cooldownMinutes: 5 })

export function findPlacement(id: string): AdPlacement | null {
  // `find` returns the first match, so ids have to stay unique. It gives `undefined` when nothing
  // matches, which `??` turns into the declared `null`.
  return AD_PLACEMENTS.find((placement) => placement.id === id) ?? null
}

/** Returns the coins shown on the placement's button. */
export function placementCoins(id: string): number {
  const reward = findPlacement(id)?.reward
  // The `in` check also narrows the union type. `lobby_daily_chest` gives 500, while
  // `season_pass_xp_boost` has a reward without coins and gives 0, just like an unknown id.
  return reward && 'coins' in reward ? reward.coins : 0
}
