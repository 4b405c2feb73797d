export type RankedDivision = Readonly<{
  /** Id of the division, also shown to players as its name. */
  id: 'Bronze' | 'Silver' | 'Gold' | 'Diamond' | 'Master'
  min: number
  /** The highest rating of the division; `null` for the top division. */
  max: number | null
  tier: number
  colour: string
}>

const BRONZE: RankedDivision = { id: 'Bronze', min: 0, max: 1199, tier: 0, colour: '#c08552' }

/**
 * Divisions of the ranked ladder, with their limits in league points. The tiers of the leaderboards use a different
 * scale.
 */
export const RANKED_DIVISIONS: readonly RankedDivision[] = Object.freeze([
  BRONZE,
  { id: 'Silver', min: 1200, max: 1499, tier: 1, colour: '#cfd5e1' },
  { id: 'Gold', min: 1500, max: 1899, tier: 2, colour: '#f1d27a' },
  { id: 'Diamond', min: 1900, max: 2299, tier: 3, colour: '#91d6ff' },
  { id: 'Master', min: 2300, max: null, tier: 4, colour: '#ff9bb3' },
])

/** Rating of every player at the start of a season. */
export const FIRST_RATING = 1000

/**
 * Values shown in the explanation of the rules. The backend has its own copy of them; `app/prices.test.ts` checks that
 * both are equal.
 */
export const LADDER_RULES = { pointsForWin: 20, pointsForLoss: -15, matchesADay: 20, seasonDays: 90 } as const

const wholeRating = (rating: number) => (Number.isFinite(rating) ? Math.floor(rating) : 0)

export function divisionForRating(rating: number): RankedDivision {
  const roundedRating = wholeRating(rating)
  return (
    RANKED_DIVISIONS.find(({ min, max }) => min <= roundedRating && (max === null || roundedRating <= max)) ?? BRONZE
  )
}

/** Returns the progress within a division, from 0 to 1; always 1 in the top division. */
export function divisionProgress(rating: number): number {
  const { min, max } = divisionForRating(rating)
  if (max === null) return 1
  return Math.min(1, Math.max(0, (wholeRating(rating) - min) / (max - min + 1)))
}

export function nextDivision(id: string): RankedDivision | undefined {
  const index = RANKED_DIVISIONS.findIndex((division) => division.id === id)
  return index < 0 ? undefined : RANKED_DIVISIONS[index + 1]
}

export const ratingRangeLabel = ({ min, max }: RankedDivision): string => (max === null ? `${min}+` : `${min}–${max}`)

/** Returns the percentage of won matches with one decimal, or `null` before the first match. */
export const winRatePercent = (played: number, won: number): number | null =>
  played > 0 ? Math.round((won * 1000) / played) / 10 : null

export function rankPositionLabel(rank: number | null, totalRanked: number): string {
  if (rank === null) return 'Play a ranked match to enter the ladder'
  return totalRanked === 0 ? `Rank #${rank}` : `Rank #${rank} of ${totalRanked}`
}

const MEDALS = new Map([
  [1, '🥇'],
  [2, '🥈'],
  [3, '🥉'],
])
export const rankMedal = (rank: number): string => MEDALS.get(rank) ?? `#${rank}`
