import { STORE_AD } from '../../economy/catalogues/adPlacements'
import { areCupsOver } from '../../economy/catalogues/cupSeason'
import { CUP_ENTRY_COINS, DAILY_LOGIN_REWARDS, DAILY_LOGIN_WEEK_COINS } from '../../economy/catalogues/prices'
import { formatCount } from '../../shell/texts/numberTexts'

/** Determines the drawing and the style of a tile. */
export type BundleKind = 'welcome' | 'stack' | 'treasury' | 'vault' | 'daily' | 'ad'

/** Background gradient of a tile, and the colour of its glow. */
export type TileArtPalette = {
  readonly from: string
  readonly mid: string
  readonly to: string
  readonly accent: string
}

export type CoinBundle = {
  readonly id: string
  readonly kind: Exclude<BundleKind, 'daily' | 'ad'>
  readonly name: string
  readonly tagline: string
  readonly coins: number
  readonly priceUsdCents: number
  /** Product id in the phone's app store. */
  readonly playProductId: string
  readonly bonus: string | null
  readonly badge: string | null
  readonly oneTimePerAccount: boolean
  readonly available: boolean
  readonly art: TileArtPalette
  readonly valueLine: string
}

/** Store tile of a free offer: the daily reward or a rewarded ad. */
export type UtilityTile = {
  readonly id: string
  readonly kind: Extract<BundleKind, 'daily' | 'ad'>
  readonly name: string
  readonly tagline: string
  readonly valueLine: string
  readonly cooldownMinutes: number
  readonly maxPerDay: number
  readonly available: boolean
  readonly art: TileArtPalette
}

/**
 * Entry fee of a standard tournament for one player. The store shows for how many entries an amount of coins is enough.
 */
export const STANDARD_TOURNAMENT_ENTRY_COINS = CUP_ENTRY_COINS

export const affordableEntries = (coins: number): number =>
  Number.isFinite(coins) && coins > 0 ? Math.floor(coins / STANDARD_TOURNAMENT_ENTRY_COINS) : 0

export const COIN_BUNDLES: readonly CoinBundle[] = Object.freeze([
  bundle({
    id: 'bundle-welcome',
    kind: 'welcome',
    name: 'Welcome Pack',
    tagline: 'Starter bundle for tournaments and cosmetics.',
    coins: 10_000,
    priceUsdCents: 199,
    playProductId: 'coins_welcome_v1',
    bonus: null,
    badge: 'One-time',
    oneTimePerAccount: true,
    available: true,
    art: { from: '#3a5b3a', mid: '#1f3a2b', to: '#0a1814', accent: '#a0f0b6' },
  }),
  bundle({
    id: 'bundle-royal-stack',
    kind: 'stack',
    name: 'Royal Stack',
    tagline: 'Good for regular event play.',
    coins: 50_000,
    priceUsdCents: 499,
    playProductId: 'coins_stack_v1',
    bonus: null,
    badge: null,
    oneTimePerAccount: false,
    available: true,
    art: { from: '#3a4a6a', mid: '#1f2a44', to: '#0a1424', accent: '#9ad8ff' },
  }),
  bundle({
    id: 'bundle-grand-treasury',
    kind: 'treasury',
    name: 'Grand Treasury',
    tagline: 'Popular bundle for event players.',
    coins: 120_000,
    priceUsdCents: 999,
    playProductId: 'coins_treasury_v1',
    bonus: null,
    badge: 'Most popular',
    oneTimePerAccount: false,
    available: true,
    art: { from: '#6a4a3a', mid: '#3a261a', to: '#170c06', accent: '#f1c279' },
  }),
  bundle({
    id: 'bundle-sovereign-vault',
    kind: 'vault',
    name: 'Sovereign Vault',
    tagline: 'Large bundle for tournaments and cosmetics.',
    coins: 350_000,
    priceUsdCents: 2499,
    playProductId: 'coins_vault_v1',
    bonus: null,
    badge: 'Best value',
    oneTimePerAccount: false,
    available: true,
    art: { from: '#5a3a6a', mid: '#2c1a3a', to: '#100618', accent: '#e0b8ff' },
  }),
])

function bundle(offer: Omit<CoinBundle, 'valueLine'>): CoinBundle {
  return { ...offer, valueLine: `Enough for ${affordableEntries(offer.coins)} standard tournament entries.` }
}

export const UTILITY_TILES: readonly UtilityTile[] = Object.freeze([
  {
    id: 'bundle-daily-bonus',
    kind: 'daily',
    name: 'Daily Bonus',
    tagline: 'Fixed 7-day launch schedule · no randomness.',
    valueLine: `Up to ${formatCount(DAILY_LOGIN_WEEK_COINS)} Velmora Coins per 7-day cycle.`,
    cooldownMinutes: 1440,
    maxPerDay: 1,
    available: true,
    art: { from: '#4a3a2a', mid: '#2a1f14', to: '#100806', accent: '#f1d27a' },
  },
  {
    id: 'bundle-watch-ad',
    kind: 'ad',
    name: 'Watch & Earn',
    tagline: 'Optional rewarded-ad bonuses · coming soon.',
    valueLine: 'Coming with secure ad SDK integration.',
    cooldownMinutes: STORE_AD.cooldownMinutes,
    maxPerDay: STORE_AD.maxPerDay,
    available: false,
    art: { from: '#3a4a3a', mid: '#1f2a1f', to: '#0a140a', accent: '#b6f6c4' },
  },
])

export const isPaidBundle = (tile: CoinBundle | UtilityTile): tile is CoinBundle => 'priceUsdCents' in tile

/** Returns whether the texts of a tile are true today. Those of paid bundles praise the coins' use in tournaments. */
export const areTextsCurrent = (tile: CoinBundle | UtilityTile): boolean => !isPaidBundle(tile) || !areCupsOver()

export const STORE_SAFETY_TEXT =
  'Velmora Coins are in-game soft currency only. No cash value. No cash-out. No deposits or withdrawals. Paid bundles activate only after secure billing is available. Tournament progress is earned through play.'

export const PRICE_STATUS_TEXTS = Object.freeze({
  browser_unavailable: 'Play price unavailable in browser',
  trustFooter:
    'Prices are provided by Google Play for your store country. Velmora Coins are in-game currency only. No cash value.',
})

/** Coins of the daily reward on days 1 to 7. */
export const DAILY_COIN_SCHEDULE = DAILY_LOGIN_REWARDS

export const DAILY_COIN_CYCLE_TOTAL = DAILY_LOGIN_WEEK_COINS

/** Shortens an amount to a text such as 500, 1k or 1.3k, so that seven daily rewards fit side by side. */
export function compactCoinAmount(amount: number): string {
  if (amount < 1000) return String(amount)
  return amount % 1000 === 0 ? `${amount / 1000}k` : `${(Math.round(amount / 100) / 10).toFixed(1)}k`
}
