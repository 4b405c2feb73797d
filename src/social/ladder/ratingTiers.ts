/**
 * Divides ratings into named tiers that adjoin without gaps, from 600 upwards, and finds the tier
 * of a rating.
 */
export type RatingTierFamily = 'bronze' | 'silver' | 'gold' | 'platinum' | 'diamond' | 'master' | 'grandmaster'

/** A range of ratings from `minRating` up to, but not including, `maxRating`. */
export type RatingTier = Readonly<{
  id: string
  title: string
  family: RatingTierFamily
  minRating: number
  maxRating: number
}>

const numberedTiers = (['bronze', 'silver', 'gold', 'platinum', 'diamond'] as const).flatMap((family, f) =>
  ['I', 'II', 'III'].map((step, s): RatingTier => {
    // Each step is 100 points wide: `gold_ii` has f = 2 and s = 1, so it starts at 600 + 7 * 100 =
    // 1300. The last one ends at 2100, where `MASTER` begins.
    const minRating = 600 + (f * 3 + s) * 100
    const title = `${family.charAt(0).toUpperCase()}${family.slice(1)} ${step}`
    return { id: `${family}_${step.toLowerCase()}`, title, family, minRating, maxRating: minRating + 100 }
  }),
)

const MASTER: RatingTier = { id: 'master', title: 'Master', family: 'master', minRating: 2100, maxRating: 2400 }
const GRANDMASTER: RatingTier = {
  id: 'grandmaster',
  title: 'Grandmaster',
  family: 'grandmaster',
  minRating: 2400,
  maxRating: 9999,
}

const RATING_TIERS: readonly RatingTier[] = Object.freeze([...numberedTiers, MASTER, GRANDMASTER])

export function tierForRating(rating: number): RatingTier {
  // Ratings of 9999 and more lie in no range, so the top tier is chosen here.
  if (Number.isFinite(rating) && rating >= GRANDMASTER.minRating) return GRANDMASTER
  return RATING_TIERS.find(({ minRating, maxRating }) => rating >= minRating && rating < maxRating) ?? RATING_TIERS[0]!
}
