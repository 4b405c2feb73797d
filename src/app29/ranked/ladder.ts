export const PLACEMENT_MATCHES = 5

/** The player's row in the database table of match statistics. */
export type KestaniStatsRow = {
  readonly total_matches: number
  readonly total_wins: number
  readonly rating_mu: number
  readonly rating_sigma: number
}

/** Divisions in ascending order, each with its minimum rating. */
export const KESTANI_RANKED_DIVISIONS = [
  { id: 'bronze', from: 0, label: 'Bronze', bengali: 'ব্রোঞ্জ', glyph: '❖', range: '0 – 8' },
  { id: 'silver', from: 8, label: 'Silver', bengali: 'রূপা', glyph: '✦', range: '8 – 14' },
  { id: 'gold', from: 14, label: 'Gold', bengali: 'সোনা', glyph: '✺', range: '14 – 20' },
  { id: 'sapphire', from: 20, label: 'Sapphire', bengali: 'নীলকান্ত', glyph: '❈', range: '20 – 26' },
  { id: 'ruby', from: 26, label: 'Ruby', bengali: 'চুনি', glyph: '✶', range: '26 – 32' },
  { id: 'master', from: 32, label: 'Master', bengali: 'মাস্টার', glyph: '♛', range: '32 +' },
] as const

export type KestaniDivisionId = (typeof KESTANI_RANKED_DIVISIONS)[number]['id']

/** The player's rank, or the number of matches played so far if the player has no rank yet. */
export type KestaniRank =
  | { readonly kind: 'placement'; readonly played: number }
  | {
      readonly kind: 'placed'
      readonly division: KestaniDivisionId
      /** Exact rating, which determines the division. Pages show a rounded value. */
      readonly rating: number
      readonly matches: number
      readonly wins: number
    }

export function kestaniRankOf(row: KestaniStatsRow | null): KestaniRank {
  const matches = row?.total_matches ?? 0
  if (!row || matches < PLACEMENT_MATCHES) return { kind: 'placement', played: matches }
  const rating = Math.max(0, row.rating_mu - 3 * row.rating_sigma)
  const division = KESTANI_RANKED_DIVISIONS.findLast(({ from }) => rating >= from) ?? KESTANI_RANKED_DIVISIONS[0]
  return { kind: 'placed', division: division.id, rating, matches, wins: row.total_wins }
}
