export type ProfileSectionId = 'identity' | 'stats' | 'invite' | 'achievements' | 'matches'

export type ProfileSection = {
  readonly id: ProfileSectionId
  readonly title: string
  readonly summary: string
  readonly icon: string
  /** Its place in the pager. */
  readonly pageIndex: number
}

export const PROFILE_SECTIONS: readonly ProfileSection[] = Object.freeze([
  { id: 'identity', title: 'Identity', summary: 'Avatar, display name & sign-in.', icon: '◆', pageIndex: 0 },
  { id: 'stats', title: 'Stats', summary: 'Level, XP, wallet & match totals.', icon: '▤', pageIndex: 1 },
  { id: 'invite', title: 'Invite', summary: 'Share Velmora 304 with friends.', icon: '✦', pageIndex: 2 },
  {
    id: 'achievements',
    title: 'Achievements',
    summary: 'Milestones, titles & badges earned.',
    icon: '♛',
    pageIndex: 3,
  },
  { id: 'matches', title: 'Matches', summary: 'Recent results & match history.', icon: '▥', pageIndex: 4 },
])
