import type { LadderEntry } from './ladderSnapshot'

/** Id of the current player in the sample data. */
export const OWN_ENTRY_ID = 'self'

const REGIONS = ['IN', 'SEA', 'EU']

/** Returns sample players by descending rating, followed by the current player. */
export function seedDemoLadder(count = 80): LadderEntry[] {
  const players = Array.from({ length: count }, (_, n): LadderEntry => {
    const name = `Player ${n + 1}`
    return { playerId: `p${n + 1}`, displayName: name, rating: 1000 + 12 * (count - n), region: REGIONS[n % 3] }
  })
  return [...players, { playerId: OWN_ENTRY_ID, displayName: 'You', rating: 1410, region: 'IN' }]
}
