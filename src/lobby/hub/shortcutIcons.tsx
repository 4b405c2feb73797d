/*
 * Draws the gold line icons for those lobby shortcuts that have no icon among the shared ones.
 * Each component passes its props on to `GoldDrawing`, which applies the default size of 22 and
 * hands the shapes to `GoldIcon`. SVG paints shapes in document order, so within an icon the soft
 * background comes first and the details follow. Moving a filled shape further down can hide what
 * is drawn before it.
 */
import type { ReactNode } from 'react'
import { GOLD, GoldIcon, type GoldIconProps, SOFT_FILL } from '../../shell/icons/GoldIcon'

/** Icon of a link in the lobby. It has no accessible name, because the link's text is beside it. */
const GoldDrawing = ({ size = 22, children }: GoldIconProps & { children: ReactNode }) => (
  <GoldIcon name="" ownSize={size}>
    {children}
  </GoldIcon>
)

export const CoinStackIcon = (props: GoldIconProps) => (
  <GoldDrawing {...props}>
    <path
      d="M3.5 17.5v2c0 1.3 3.6 2.3 8 2.3s8-1 8-2.3v-2M3.5 12.5v3c0 1.3 3.6 2.3 8 2.3s8-1 8-2.3v-3"
      fill={SOFT_FILL}
    />
    <ellipse cx={12.5} cy={8} rx={8} ry={3.6} fill={SOFT_FILL} />
    <path d="M4.5 8v3c0 1.7 3.6 3 8 3s8-1.3 8-3V8" />
    <path d="m10.6 7 1.9 2.2L14.4 7" strokeWidth={1.3} />
  </GoldDrawing>
)

/**
 * The medal has a rim of radius 10 and a faint ring of radius 7.6, with the star on top of both.
 */
export const TrophiesIcon = (props: GoldIconProps) => (
  <GoldDrawing {...props}>
    <circle cx={12} cy={12} r={10} fill={SOFT_FILL} />
    <circle cx={12} cy={12} r={7.6} strokeWidth={0.8} opacity={0.6} />
    <path d="m8 14.8-.9-5.5 2.8 2L12 7.8l2.1 3.5 2.8-2-.9 5.5Z" fill={GOLD} strokeWidth={0.8} />
  </GoldDrawing>
)

export const RankedIcon = (props: GoldIconProps) => (
  <GoldDrawing {...props}>
    <path d="M7.5 3h9v6.5a4.5 4.5 0 0 1-9 0Z" fill={SOFT_FILL} />
    <path d="M7.5 4.8H4.2c0 3 1.2 4.7 3.6 5M16.5 4.8h3.3c0 3-1.2 4.7-3.6 5M12 14v3.5M8 21h8M9.3 21c0-2.2 1-3.5 2.7-3.5s2.7 1.3 2.7 3.5" />
  </GoldDrawing>
)

export const ClubsIcon = (props: GoldIconProps) => (
  <GoldDrawing {...props}>
    <path d="M12 2.5 20 5.4v6.1c0 4.9-3.2 8.2-8 10-4.8-1.8-8-5.1-8-10V5.4Z" fill={SOFT_FILL} />
    <path d="m8.3 11.8 2.6 2.6 4.8-5" strokeWidth={2} />
  </GoldDrawing>
)

/**
 * Four lines through the centre cut the disc into eight sectors. The diagonals run 6.8 units each
 * way from 12, which is about 9.6 from the centre, so they end on the rim. The dark hub comes last
 * to cover the crossing.
 */
export const WheelIcon = (props: GoldIconProps) => (
  <GoldDrawing {...props}>
    <circle cx={12} cy={12} r={9.6} fill={SOFT_FILL} />
    <path d="M12 2.4v19.2M2.4 12h19.2M5.2 5.2l13.6 13.6M18.8 5.2 5.2 18.8" strokeWidth={1.1} />
    <circle cx={12} cy={12} r={2.6} fill="#0d211a" />
  </GoldDrawing>
)

/**
 * The two strokes from y 2.6 to 6.6 cross the top edge at 4.6, like the rings of a calendar.
 */
export const EventsIcon = (props: GoldIconProps) => (
  <GoldDrawing {...props}>
    <rect x={3} y={4.6} width={18} height={16.4} rx={3} fill={SOFT_FILL} />
    <path d="M3 9.6h18M8 2.6v4M16 2.6v4" />
    <path
      d="m12 11.6 1.1 2.2 2.4.3-1.8 1.7.5 2.4-2.2-1.2-2.2 1.2.5-2.4-1.8-1.7 2.4-.3Z"
      fill={GOLD}
      strokeWidth={0.6}
    />
  </GoldDrawing>
)
