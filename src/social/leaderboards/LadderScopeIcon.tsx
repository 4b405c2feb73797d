/*
 * Draws the icon of each ladder as inline SVG. The shapes take their gradients and glow from
 * `LeaderboardIconDefs` by element id, so that component must be in the same document as the
 * icons. Its own SVG has no size and is positioned absolutely, which keeps it out of the page
 * layout.
 */
import type { ReactNode } from 'react'
import type { LadderScope } from '../ladder/ladderCatalogue'

/** SVG gradients that all scope icons share. Rendered once per page. */
export const LeaderboardIconDefs = () => (
  <svg width="0" height="0" aria-hidden="true" style={{ position: 'absolute' }}>
    <defs>
      <radialGradient id="lb-icon-grad" cx="32%" cy="26%" r="78%">
        <stop offset="0%" stopColor="#fff8df" />
        <stop offset="42%" stopColor="#f1d27a" />
        <stop offset="82%" stopColor="#c9962f" />
        <stop offset="100%" stopColor="#6c4a14" />
      </radialGradient>
      <linearGradient id="lb-icon-accent" x1="0" y1="0" x2="0" y2="1">
        <stop offset="0%" stopColor="#ffe7a1" />
        <stop offset="100%" stopColor="#a06b15" />
      </linearGradient>
      <filter id="lb-icon-glow" x="-25%" y="-25%" width="150%" height="150%">
        <feDropShadow dx="0" dy="1.2" stdDeviation="0.7" floodColor="#3a280e" floodOpacity="0.55" />
        <feComponentTransfer>
          <feFuncA type="linear" slope="1.05" />
        </feComponentTransfer>
      </filter>
    </defs>
  </svg>
)

/**
 * Must match the id in `LeaderboardIconDefs`; no fallback colour is given. The gradient is scaled
 * to the bounding box of each shape that uses it, so a large globe and a small head both run from
 * light to dark in full.
 */
const GOLD_GRADIENT = 'url(#lb-icon-grad)'
const ACCENT = 'url(#lb-icon-accent)'
const IVORY = '#fffbe9'
const DARK_GREEN = '#0f3326'

/**
 * The record type demands a drawing for every ladder id, so a new id does not compile without one.
 * Coordinates refer to the 48 by 48 view box of `LadderScopeIcon`. Later shapes cover earlier
 * ones: in `friends`, the badge with the plus sign has to come last. The colour constants must
 * stay above, because these elements are created when the module loads.
 */
const ICON_DRAWINGS: Record<LadderScope['id'], ReactNode> = {
  global: (
    <>
      <circle cx="24" cy="25" r="18" fill={GOLD_GRADIENT} />
      <g fill="none" stroke="#5a3d0e" strokeWidth="1.3" opacity="0.75">
        <ellipse cx="24" cy="25" rx="8" ry="18" />
        <path d="M24 7v36M6 25h36M9 15.5q15 6 30 0M9 34.5q15-6 30 0" />
      </g>
      <path
        d="m16 28 8-8 8 8"
        fill="none"
        stroke={IVORY}
        strokeWidth="3"
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <circle cx="24" cy="13.5" r="2.6" fill={IVORY} />
    </>
  ),
  regional: (
    <>
      <path d="M5 35h38l-4 4.5 4 4.5H5l4-4.5z" fill={ACCENT} />
      <path d="M24 4a13 13 0 0 1 13 13c0 9-8.5 15-13 22-4.5-7-13-13-13-22A13 13 0 0 1 24 4z" fill={GOLD_GRADIENT} />
      <circle cx="24" cy="17" r="5.6" fill={DARK_GREEN} />
    </>
  ),
  friends: (
    <>
      <circle cx="31" cy="15" r="6" fill={ACCENT} />
      <path d="M20 37c0-9 5-13.5 11-13.5S42 28 42 37z" fill={ACCENT} />
      <circle cx="18" cy="16" r="7.5" fill={GOLD_GRADIENT} />
      <path d="M4 41c0-10.5 6-15.5 14-15.5S32 30.5 32 41z" fill={GOLD_GRADIENT} />
      <circle cx="38" cy="37" r="7" fill={DARK_GREEN} stroke={IVORY} strokeWidth="1.4" />
      <path d="M38 33.5v7M34.5 37h7" stroke={IVORY} strokeWidth="2" strokeLinecap="round" />
    </>
  ),
  trophies: (
    <>
      <path d="m15 4 4.5 4L24 3l4.5 5L33 4l-1.5 8h-15z" fill={ACCENT} />
      <path
        d="M13 17H6.5c0 7 3 11 8.5 11.5M35 17h6.5c0 7-3 11-8.5 11.5"
        fill="none"
        stroke={ACCENT}
        strokeWidth="2.8"
      />
      <path d="M12 14h24c0 11-3 18.5-9.5 20.5V39h-5v-4.5C15 32.5 12 25 12 14z" fill={GOLD_GRADIENT} />
      <path d="M15 39h18l2 5H13z" fill={ACCENT} />
      <path d="m24 17.5 1.7 3.5 3.8.5-2.8 2.7.7 3.8-3.4-1.8-3.4 1.8.7-3.8-2.8-2.7 3.8-.5z" fill={IVORY} />
    </>
  ),
}

/**
 * The filter is applied to the group rather than to single shapes, so the drop shadow follows the
 * outline of the whole drawing. Screen readers skip the icon, so the ladder's name has to appear
 * as text beside it.
 */
export const LadderScopeIcon = ({ scopeId }: { scopeId: LadderScope['id'] }) => (
  <svg viewBox="0 0 48 48" width="48" height="48" aria-hidden="true">
    <g filter="url(#lb-icon-glow)">{ICON_DRAWINGS[scopeId]}</g>
  </svg>
)
