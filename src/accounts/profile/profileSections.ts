/**
 * Defines the profile's sections as fixed data; the order of the array is the order of the tiles
 * in `ProfileHub`.
 */
export type ProfileSectionId = 'identity' | 'stats' | 'invite' | 'achievements' | 'matches'

export type ProfileSection = {
  readonly id: ProfileSectionId
  readonly title: string
  readonly summary: string
  readonly icon: string
}

/**
 * `Object.freeze` protects the array itself, not the objects in it; those are read-only just by
 * their type.
 */
export const PROFILE_SECTIONS: readonly ProfileSection[] = Object.freeze([
  { id: 'identity', title: 'Identity', summary: 'Avatar, display name & sign-in.', icon: '◆' },
  { id: 'stats', title: 'Stats', summary: 'Level, XP, wallet & match totals.', icon: '▤' },
  { id: 'invite', title: 'Invite', summary: 'Share Velmora 304 with friends.', icon: '✦' },
  { id: 'achievements', title: 'Achievements', summary: 'Milestones, titles & badges earned.', icon: '♛' },
  { id: 'matches', title: 'Matches', summary: 'Recent results & match history.', icon: '▥' },
])
