import { FAINT_FILL, GOLD, GoldIcon, type GoldIconProps, SOFT_FILL } from './GoldIcon'

/** Returns the path of a five-pointed star with its centre at (x, y). */
function star(x: number, y: number, radius: number): string {
  const corners = Array.from({ length: 10 }, (_, i) => {
    const reach = i % 2 ? radius * 0.42 : radius
    const angle = (i * Math.PI) / 5 - Math.PI / 2
    return `${(x + Math.cos(angle) * reach).toFixed(2)} ${(y + Math.sin(angle) * reach).toFixed(2)}`
  })
  return `M${corners.join('L')}Z`
}

const solidStar = (x: number, y: number, radius: number) => <path d={star(x, y, radius)} fill={GOLD} stroke="none" />

export const TournamentIcon = (props: GoldIconProps) => (
  <GoldIcon name="Tournament" ownSize={22} {...props}>
    <path d="M7 3.5h10v6.2a5 5 0 0 1-10 0Z" fill={FAINT_FILL} />
    <path d="M7 5.2H3.6v1.5A3.6 3.6 0 0 0 7.2 10.3M17 5.2h3.4v1.5a3.6 3.6 0 0 1-3.6 3.6M12 14.8v3M8 20.5h8M9.4 20.5c0-1.7 1-2.7 2.6-2.7s2.6 1 2.6 2.7" />
    {solidStar(12, 8.2, 2.3)}
  </GoldIcon>
)

export const LeaderboardsIcon = (props: GoldIconProps) => (
  <GoldIcon name="Leaderboards" ownSize={22} {...props}>
    <path d="M3 21v-7h6M9 21V9h6v12M15 12h6v9" fill={FAINT_FILL} />
    <path d="M2 21h20" />
    <path d="m9 6.4-.6-3.6 2.1 1.5L12 1.8l1.5 2.5 2.1-1.5-.6 3.6Z" fill={GOLD} strokeWidth={0.8} />
  </GoldIcon>
)

export const ReplayIcon = (props: GoldIconProps) => (
  <GoldIcon name="Replay" ownSize={22} {...props}>
    <path d="M4.1 9.2a8.5 8.5 0 1 1-.4 4.6" />
    <path d="M3.4 4.6v4.8h4.8" />
    <path d="m10.2 8.9 5 3.1-5 3.1Z" fill={GOLD} strokeWidth={1} />
  </GoldIcon>
)

export const HelpIcon = (props: GoldIconProps) => (
  <GoldIcon name="Help" ownSize={18} {...props}>
    <circle cx="12" cy="12" r="9.2" fill={FAINT_FILL} />
    <path d="M9.3 9.4a2.8 2.8 0 1 1 4 2.6c-.9.4-1.3.9-1.3 1.9" />
    <circle cx="12" cy="17" r="1" fill={GOLD} stroke="none" />
  </GoldIcon>
)

export const QuickPlayIcon = (props: GoldIconProps) => (
  <GoldIcon name="Quick Play" ownSize={28} {...props}>
    <circle cx="12" cy="12" r="10.4" strokeWidth={0.8} opacity="0.4" />
    <circle cx="12" cy="12" r="7.8" strokeWidth={0.8} opacity="0.28" />
    <path d="M13.2 3.6 6.6 13.2h4.6l-1 7.2 7-9.9h-4.7Z" fill={SOFT_FILL} strokeWidth={1.5} />
    <path d="m19 17 .9 1.7 1.7.9-1.7.9-.9 1.7-.9-1.7-1.7-.9 1.7-.9Z" fill={GOLD} stroke="none" />
  </GoldIcon>
)

export const PrivateTableIcon = (props: GoldIconProps) => (
  <GoldIcon name="Private Table" ownSize={28} {...props}>
    <ellipse cx="12" cy="12" rx="7.2" ry="5.8" fill={SOFT_FILL} strokeWidth={1.5} />
    <ellipse cx="12" cy="12" rx="4.8" ry="3.6" strokeWidth={0.7} opacity="0.5" />
    <circle cx="12" cy="12" r="1" fill={GOLD} stroke="none" />
    <circle cx="12" cy="2.7" r="1.7" fill={GOLD} stroke="none" />
    <circle cx="12" cy="21.3" r="1.7" fill={GOLD} stroke="none" />
    <circle cx="2.2" cy="12" r="1.7" fill={GOLD} stroke="none" />
    <circle cx="21.8" cy="12" r="1.7" fill={GOLD} stroke="none" />
  </GoldIcon>
)

export const LearnIcon = (props: GoldIconProps) => (
  <GoldIcon name="Learn 304" ownSize={28} {...props}>
    <path
      d="M12 6.2C9.6 4.5 6.4 4 2.6 4.3v13.9c3.8-.3 7 .2 9.4 1.9 2.4-1.7 5.6-2.2 9.4-1.9V4.3C17.6 4 14.4 4.5 12 6.2Z"
      fill={FAINT_FILL}
    />
    <path d="M12 6.2v3M12 15.4v4.7" />
    <path
      d="M5.2 8c1.3 0 2.4.1 3.4.4M5.2 14.6c1.3 0 2.4.1 3.4.4M18.8 8c-1.3 0-2.4.1-3.4.4M18.8 14.6c-1.3 0-2.4.1-3.4.4"
      strokeWidth={1}
      opacity="0.5"
    />
    <path
      d="M12 15.2c-1.9-1.4-3-2.4-3-3.7a1.6 1.6 0 0 1 3-.8 1.6 1.6 0 0 1 3 .8c0 1.3-1.1 2.3-3 3.7Z"
      fill={GOLD}
      stroke="none"
    />
  </GoldIcon>
)

export const RewardsIcon = (props: GoldIconProps) => (
  <GoldIcon name="Rewards" ownSize={22} {...props}>
    <path d="M3.2 11V8.6A4.1 4.1 0 0 1 7.3 4.5h9.4a4.1 4.1 0 0 1 4.1 4.1V11" fill={SOFT_FILL} />
    <path d="M3.2 11h17.6v8.5H3.2Z" fill={FAINT_FILL} />
    <path d="M7 4.6v14.8M17 4.6v14.8" strokeWidth={1.2} />
    {solidStar(12, 14.8, 2.7)}
  </GoldIcon>
)

export const MissionsIcon = (props: GoldIconProps) => (
  <GoldIcon name="Missions" ownSize={22} {...props}>
    <rect x="4.5" y="3" width="15" height="18" rx="2.2" fill={FAINT_FILL} />
    <path d="m8.4 8.7 2.1 2.1 4.6-4.6M8.4 14.2h7.2M8.4 17.4h4.8" />
  </GoldIcon>
)

export const DecksIcon = (props: GoldIconProps) => (
  <GoldIcon name="Decks" ownSize={22} {...props}>
    <rect
      x="5"
      y="5"
      width="9"
      height="13.5"
      rx="1.6"
      transform="rotate(-12 9.5 20)"
      fill={FAINT_FILL}
      strokeWidth={1.3}
    />
    <rect
      x="10"
      y="5"
      width="9"
      height="13.5"
      rx="1.6"
      transform="rotate(12 14.5 20)"
      fill={FAINT_FILL}
      strokeWidth={1.3}
    />
    <rect x="7.3" y="4" width="9.4" height="14.4" rx="1.6" fill="#10291f" strokeWidth={1.5} />
    {solidStar(12, 11.2, 2.8)}
  </GoldIcon>
)

export const CardBacksIcon = (props: GoldIconProps) => (
  <GoldIcon name="Card Backs" ownSize={22} {...props}>
    <rect x="5" y="2.2" width="14" height="19.6" rx="2.2" fill="#142a4c" />
    <rect x="7.2" y="4.5" width="9.6" height="15" rx="1" strokeWidth={0.8} opacity="0.7" />
    {solidStar(12, 12.2, 3.9)}
    <circle cx="12" cy="12.2" r="1" fill="#142a4c" stroke="none" />
  </GoldIcon>
)

export const FriendsIcon = (props: GoldIconProps) => (
  <GoldIcon name="Friends" ownSize={22} {...props}>
    <circle cx="9" cy="8" r="3.6" fill={SOFT_FILL} />
    <path d="M2.4 19.6c.3-3.8 2.9-6 6.6-6s6.3 2.2 6.6 6Z" fill={FAINT_FILL} />
    <path d="M15.4 4.9a3.2 3.2 0 0 1 .6 6.2M17.6 14c2.4.6 3.8 2.5 4 5.6" />
  </GoldIcon>
)

const speaker = <path d="M3 9.3v5.4h3.6l5 4.1V5.2l-5 4.1Z" fill={SOFT_FILL} />

export const SoundOnIcon = (props: GoldIconProps) => (
  <GoldIcon name="Sound on" ownSize={18} {...props}>
    {speaker}
    <path d="M15.2 9a4.2 4.2 0 0 1 0 6M17.9 6.2a8.2 8.2 0 0 1 0 11.6" />
  </GoldIcon>
)

export const SoundMutedIcon = (props: GoldIconProps) => (
  <GoldIcon name="Sound muted" ownSize={18} {...props}>
    {speaker}
    <path d="m15.8 9.4 5.2 5.2M21 9.4l-5.2 5.2" />
  </GoldIcon>
)
