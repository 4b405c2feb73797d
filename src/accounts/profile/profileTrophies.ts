import type { CareerStats } from '../career/careerStats'
import type { ProfileTrophyTile } from './TrophyWall'

/** Trophies on the profile page. The achievements in `career/achievements.ts` are a separate list. */
export const PROFILE_TROPHIES: readonly ProfileTrophyTile[] = Object.freeze([
  { id: 'first-hand', name: 'First Hand', desc: 'Play one full hand to the trick collection.', glyph: '1' },
  { id: 'first-win', name: 'First Win', desc: 'Win a hand for your team.', glyph: '★' },
  { id: 'century', name: 'Century', desc: 'Win a hand bid at exactly 100.', glyph: 'C' },
  { id: 'high-ask', name: 'High Ask', desc: 'Win a hand after calling 120 or higher.', glyph: 'H' },
  { id: 'closed-book', name: 'Closed Book', desc: 'Win a hand with a closed trump.', glyph: '■' },
  { id: 'perfect', name: 'Perfect Defense', desc: 'Hold opponents below the threshold all hand.', glyph: '✦' },
  { id: 'comeback', name: 'Comeback', desc: 'Win a match after trailing by 4 life points.', glyph: '↑' },
  { id: 'shutout', name: 'Shutout', desc: 'Win a match without losing a life point.', glyph: '0' },
  { id: 'five-day', name: 'Five-Day Streak', desc: 'Play at least one hand on five consecutive days.', glyph: '5' },
  { id: 'tournament', name: 'Tournament Run', desc: 'Reach the semifinals of a cup.', glyph: 'T' },
  { id: 'private', name: 'Private Host', desc: 'Host a private table that finishes a match.', glyph: 'P' },
  { id: 'scholar', name: 'Rules Scholar', desc: 'Read every page of the in-app rule book.', glyph: 'R' },
])

/**
 * Returns the ids of the trophies that the player has earned. Only "First Hand" and "First Win" can be determined from
 * the stored totals; `TrophyWall` explains this to players. "First Hand" also counts if its achievement was unlocked on
 * another device. Practice hands never count.
 */
export const earnedTrophies = (
  { handsWon, matchesPlayed, matchesWon }: CareerStats,
  unlockedIds: readonly string[],
): string[] => [
  ...(unlockedIds.includes('ach_first_hand') || matchesPlayed > 0 ? ['first-hand'] : []),
  ...(handsWon > 0 || matchesWon > 0 ? ['first-win'] : []),
]
