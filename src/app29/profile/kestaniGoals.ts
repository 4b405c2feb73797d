import type { ProfileTrophyTile } from '../../accounts/profile/TrophyWall'

/** Goals on the profile page. Only the first two can be reached so far. */
export const KESTANI_ACHIEVEMENT_PLACEHOLDERS: readonly ProfileTrophyTile[] = [
  { id: 'first-hand', name: 'First Hand', desc: 'Play one full hand of Kestani 29.', glyph: '১' },
  { id: 'first-win', name: 'First Win', desc: 'Win a hand for your partnership.', glyph: '★' },
  { id: 'high-bid', name: 'High Bidder', desc: 'Win a hand after calling 19 or higher.', glyph: '১৯' },
  { id: 'open-trump', name: 'Open Trump', desc: 'Win after the bid is raised past 21.', glyph: '✦' },
  { id: 'hidden-haul', name: 'Hidden Haul', desc: 'Sweep tricks before the trump is revealed.', glyph: '■' },
  { id: 'last-trick', name: 'Last-Trick Bonus', desc: 'Capture the bonus point on the final trick.', glyph: '♛' },
  { id: 'comeback', name: 'Comeback', desc: 'Win a match after trailing on life points.', glyph: '↑' },
  { id: 'shutout', name: 'Shutout', desc: 'Win a match without losing a life point.', glyph: '০' },
  { id: 'five-day', name: 'Five-Day Streak', desc: 'Play on five consecutive days.', glyph: '৫' },
  { id: 'partner', name: "Partner's Pride", desc: 'Win three hands with the same partner.', glyph: 'P' },
  { id: 'private', name: 'Private Host', desc: 'Host a private table that finishes a match.', glyph: 'H' },
  { id: 'scholar', name: 'Rules Scholar', desc: 'Read every page of the Kestani 29 rulebook.', glyph: 'R' },
]
