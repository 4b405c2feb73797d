import * as v from 'valibot'
import { levelFromXp } from '../../accounts/career/levels'
import { COSMETICS_CATALOG, type CosmeticCategory } from '../catalogues/cosmetics'
import { isTableTierId, TABLE_TIERS, type TableTierId } from '../catalogues/tableTiers'

const DEFAULT_RATING = 1000

export type DailyMissionProgress = {
  /** Local date on which the matches and hands below were counted. */
  readonly dateIso: string
  readonly completedMatches: number
  readonly wonMatches: number
  readonly playedHands: number
}

export type BattlePassState = {
  readonly seasonId: string
  /** XP earned in this season. Only matches grant season XP. */
  readonly seasonXp: number
  readonly premiumUnlocked: boolean
  readonly freeClaimedTiers: readonly number[]
  readonly premiumClaimedTiers: readonly number[]
}

/** A player's progress on this device, in its stored form. */
export type ProgressionState = {
  readonly velmoraCoins: number
  readonly xp: number
  /** Derived from `xp`. */
  readonly level: number
  readonly rating: number
  /** Day (1 to 7) of the last claimed daily login reward; 0 before the first. */
  readonly dailyRewardStreak: number
  readonly lastDailyRewardClaimDate: string | null
  readonly ownedTableSkins: readonly string[]
  readonly selectedTableSkin: string
  readonly ownedCardBacks: readonly string[]
  readonly selectedCardBack: string
  readonly ownedAvatars: readonly string[]
  readonly selectedAvatar: string
  readonly ownedProfileFrames: readonly string[]
  readonly selectedProfileFrame: string
  readonly completedMatches: number
  readonly wonMatches: number
  readonly completedHands: number
  /** Table tiers that the player has selected at least once, and the default ones. */
  readonly ownedTableTiers: readonly string[]
  /** Table tier of a match if the match page does not specify one. */
  readonly selectedTableTier: TableTierId
  readonly dailyMissionProgress: DailyMissionProgress
  /** Missions claimed on the date of `dailyMissionProgress`. */
  readonly claimedDailyMissions: readonly string[]
  readonly battlePassState: BattlePassState
  /** All other seasons. The player keeps the card backs and titles that were claimed in them. */
  readonly pastSeasons: readonly BattlePassState[]
  /** Number of coins granted to the guest, such as the starter grant, that were already added to `velmoraCoins`. */
  readonly joinedGuestCoins: number
}

/** Names of the fields in `ProgressionState` that belong to each category of cosmetic items. */
export const COSMETIC_FIELDS = {
  table_skin: { owned: 'ownedTableSkins', selected: 'selectedTableSkin', initial: 'skin_classic_felt' },
  card_back: { owned: 'ownedCardBacks', selected: 'selectedCardBack', initial: 'back_classic' },
  avatar: { owned: 'ownedAvatars', selected: 'selectedAvatar', initial: 'avatar_guest' },
  profile_frame: { owned: 'ownedProfileFrames', selected: 'selectedProfileFrame', initial: 'frame_classic' },
} as const satisfies Record<CosmeticCategory, { owned: string; selected: string; initial: string }>

/** The current season. With a new id, all players start again at the first tier. */
export const SEASON_ID = 's1'
const NO_DATE = '1970-01-01'

const defaultCosmetics = (category: CosmeticCategory) =>
  COSMETICS_CATALOG.filter((item) => item.defaultOwned && item.category === category).map((item) => item.id)
const DEFAULT_TABLE_TIERS: readonly string[] = TABLE_TIERS.filter((tier) => tier.defaultOwned).map((tier) => tier.id)

export function emptyMissionProgress(dateIso: string): DailyMissionProgress {
  return { dateIso, completedMatches: 0, wonMatches: 0, playedHands: 0 }
}

function emptyBattlePassState(seasonId: string): BattlePassState {
  return { seasonId, seasonXp: 0, premiumUnlocked: false, freeClaimedTiers: [], premiumClaimedTiers: [] }
}

export function defaultProgressionState(dateIso = NO_DATE): ProgressionState {
  return normalizeProgressionState({}, dateIso)
}

const amount = (initial = 0) => v.fallback(v.pipe(v.number(), v.finite(), v.minValue(0)), initial)
const text = v.fallback(v.string(), '')
const texts = v.fallback(v.array(v.string()), [])
const claimedTiersField = v.fallback(
  v.pipe(
    v.array(v.unknown()),
    v.transform((tiers) =>
      tiers.filter((tier): tier is number => typeof tier === 'number' && Number.isFinite(tier) && tier >= 1),
    ),
    v.transform((tiers) => unique(tiers.map(Math.floor)).sort((a, b) => a - b)),
  ),
  [],
)

const battlePassSchema = v.object({
  seasonId: text,
  seasonXp: amount(),
  premiumUnlocked: v.fallback(v.boolean(), false),
  freeClaimedTiers: claimedTiersField,
  premiumClaimedTiers: claimedTiersField,
})

const storedProgressionSchema = v.object({
  velmoraCoins: amount(),
  xp: amount(),
  rating: amount(DEFAULT_RATING),
  dailyRewardStreak: amount(),
  lastDailyRewardClaimDate: text,
  ownedTableSkins: texts,
  selectedTableSkin: text,
  ownedCardBacks: texts,
  selectedCardBack: text,
  ownedAvatars: texts,
  selectedAvatar: text,
  ownedProfileFrames: texts,
  selectedProfileFrame: text,
  completedMatches: amount(),
  wonMatches: amount(),
  completedHands: amount(),
  ownedTableTiers: texts,
  selectedTableTier: text,
  dailyMissionProgress: v.fallback(
    v.object({ dateIso: text, completedMatches: amount(), wonMatches: amount(), playedHands: amount() }),
    emptyMissionProgress(''),
  ),
  claimedDailyMissions: texts,
  battlePassState: v.fallback(battlePassSchema, {
    ...emptyBattlePassState(SEASON_ID),
    freeClaimedTiers: [],
    premiumClaimedTiers: [],
  }),
  pastSeasons: v.fallback(v.array(battlePassSchema), []),
  joinedGuestCoins: amount(),
})

/** Returns a complete record from any stored value. Missing or invalid fields get their default. */
export function normalizeProgressionState(value: unknown, dateIso = NO_DATE): ProgressionState {
  const parsed = v.safeParse(storedProgressionSchema, value)
  const stored = parsed.success ? parsed.output : v.parse(storedProgressionSchema, {})
  const ownedItemIds = (category: CosmeticCategory) =>
    unique([...stored[COSMETIC_FIELDS[category].owned], ...defaultCosmetics(category)])
  // A selected item is valid only if the stored list of owned items contains it.
  const selected = (category: CosmeticCategory) => {
    const fields = COSMETIC_FIELDS[category]
    const id = stored[fields.selected]
    return id && stored[fields.owned].includes(id) ? id : fields.initial
  }
  const ownedTableTiers = unique([...stored.ownedTableTiers, ...DEFAULT_TABLE_TIERS])
  const tier = stored.selectedTableTier
  const lastSeason = { ...stored.battlePassState, seasonId: stored.battlePassState.seasonId || SEASON_ID }
  // A newer version in another tab may have begun the next season. This version's season is then in `pastSeasons`.
  const seasons = [lastSeason, ...stored.pastSeasons]
  const currentSeason = seasons.find(({ seasonId }) => seasonId === SEASON_ID)
  return {
    velmoraCoins: stored.velmoraCoins,
    xp: stored.xp,
    level: levelFromXp(stored.xp),
    rating: stored.rating,
    dailyRewardStreak: clampDailyStreak(stored.dailyRewardStreak),
    lastDailyRewardClaimDate: stored.lastDailyRewardClaimDate || null,
    ownedTableSkins: ownedItemIds('table_skin'),
    selectedTableSkin: selected('table_skin'),
    ownedCardBacks: ownedItemIds('card_back'),
    selectedCardBack: selected('card_back'),
    ownedAvatars: ownedItemIds('avatar'),
    selectedAvatar: selected('avatar'),
    ownedProfileFrames: ownedItemIds('profile_frame'),
    selectedProfileFrame: selected('profile_frame'),
    completedMatches: stored.completedMatches,
    wonMatches: stored.wonMatches,
    completedHands: stored.completedHands,
    ownedTableTiers,
    selectedTableTier: isTableTierId(tier) && ownedTableTiers.includes(tier) ? tier : 'classic_felt',
    dailyMissionProgress: {
      ...stored.dailyMissionProgress,
      dateIso: stored.dailyMissionProgress.dateIso || dateIso,
    },
    claimedDailyMissions: unique(stored.claimedDailyMissions),
    battlePassState: currentSeason ?? emptyBattlePassState(SEASON_ID),
    pastSeasons: seasons.filter((season) => season !== currentSeason),
    joinedGuestCoins: stored.joinedGuestCoins,
  }
}

export function clampDailyStreak(streak: number): number {
  return Number.isFinite(streak) ? Math.floor(Math.min(7, Math.max(0, streak))) : 0
}

function unique<T>(values: readonly T[]): T[] {
  return [...new Set(values)]
}
