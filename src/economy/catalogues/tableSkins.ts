import { DECK_CATALOG, DEFAULT_DECK_ID, type DeckPalette } from './deckCatalogue'
import type { TableTierId } from './tableTiers'

/** For each table skin, the table tier that has the same felt. */
const TIER_SKINS: Readonly<Record<string, TableTierId>> = {
  skin_royal_green: 'royal_green',
  skin_kandy_gold: 'kandy_gold',
  skin_colombo_night: 'colombo_night',
  skin_sapphire: 'sapphire_table',
}

const [{ palette: classic }] = DECK_CATALOG

/** Felts that only the season pass grants. */
export const SEASON_FELTS: readonly { readonly id: string; readonly palette: DeckPalette }[] = [
  {
    id: 'bp_s1_premium_skin_10',
    palette: { ...classic, felt1: '#5a2478', felt2: '#321048', felt3: '#10041a', gold: '#d8a83a', gold2: '#f6dc8a' },
  },
  {
    id: 'bp_s1_premium_skin_30',
    palette: { ...classic, felt1: '#8a3a22', felt2: '#521c0e', felt3: '#1c0803', gold: '#e0b060', gold2: '#f8dca0' },
  },
]

type FeltTones = Pick<DeckPalette, 'felt1' | 'felt2' | 'felt3' | 'gold2'>

/** Colours of the tiers' felts, for small previews. The table itself has them in style sheets, and a test compares both. */
export const TIER_FELTS: Readonly<Record<TableTierId, FeltTones>> = {
  classic_felt: classic,
  royal_green: { felt1: '#1c7a4c', felt2: '#0d4d2f', felt3: '#042817', gold2: '#ffe08c' },
  kandy_gold: { felt1: '#ffe9ac', felt2: '#c4a865', felt3: '#735018', gold2: '#94702a' },
  colombo_night: { felt1: '#1a2238', felt2: '#0a0e1c', felt3: '#02030a', gold2: '#ffd0c2' },
  sapphire_table: { felt1: '#1a4ba8', felt2: '#08276b', felt3: '#020a26', gold2: '#f2f6ff' },
}

export const tierFelt = (tier: TableTierId): FeltTones => TIER_FELTS[tier]

export const skinFelt = (skinId: string): FeltTones =>
  SEASON_FELTS.find((felt) => felt.id === skinId)?.palette ?? TIER_FELTS[TIER_SKINS[skinId] ?? 'classic_felt']

/**
 * Returns the style of the table: the deck that the player has chosen, else the skin, else the felt of the table tier.
 */
export function resolveTableTheme(deckId: string, skinId: string, tier: TableTierId | undefined) {
  if (deckId !== DEFAULT_DECK_ID) return { deckId, tableTier: tier }
  if (SEASON_FELTS.some((felt) => felt.id === skinId)) return { deckId: skinId, tableTier: tier }
  return { deckId, tableTier: TIER_SKINS[skinId] ?? tier }
}
