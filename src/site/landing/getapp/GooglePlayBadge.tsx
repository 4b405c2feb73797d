/*
 * Draws a store badge as inline SVG within a link. The link carries the name for screen readers
 * and the drawing is hidden from them, so the badge is announced once.
 */
import './storeBadge.css'

type BadgeVariant = { variant?: 'dark' | 'light'; width?: number }

/**
 * Units of the drawing, not pixels on the page. The outline is one unit thick and centred on its
 * edge, so a rectangle 172 wide placed at 0.5 fills exactly 0 to 173.
 */
const BADGE_WIDTH = 173
const BADGE_HEIGHT = 50
const BADGE_FONT = 'Inter, Roboto, system-ui, sans-serif'
/**
 * The keys must match the values of `variant`, which index this table directly.
 */
const COLOURS = {
  dark: { fill: '#000000', outline: '#FFFFFF', text: '#FFFFFF' },
  light: { fill: '#FFFFFF', outline: '#A6A6A6', text: '#000000' },
}

export function GooglePlayBadge({
  href,
  testId = 'google-play-badge',
  ...variant
}: BadgeVariant & { href: string; testId?: string }) {
  return (
    <a href={href} className="gp-badge-wrap" data-testid={testId} aria-label="Get Velmora 304 on Google Play">
      <BadgeDrawing {...variant} />
    </a>
  )
}

/**
 * The height follows from the width to keep the proportions: 180 gives 180 × 50 / 173 = 52.02,
 * rounded to 52.
 */
function BadgeDrawing({ variant = 'dark', width = 180 }: BadgeVariant) {
  const { fill, outline, text } = COLOURS[variant]
  return (
    <svg
      width={width}
      height={Math.round((width * BADGE_HEIGHT) / BADGE_WIDTH)}
      viewBox={`0 0 ${BADGE_WIDTH} ${BADGE_HEIGHT}`}
      aria-hidden="true"
      focusable="false"
    >
      <defs>
        <linearGradient id="gp-play-grad" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="24" y2="28">
          <stop offset="0" stopColor="#00C3FF" />
          <stop offset="0.45" stopColor="#FFCC00" />
          <stop offset="0.75" stopColor="#FF5757" />
          <stop offset="1" stopColor="#1ECB7F" />
        </linearGradient>
      </defs>
      <rect x="0.5" y="0.5" width="172" height="49" rx="7" fill={fill} stroke={outline} />
      <path d="M0 0V28L24 14Z" transform="translate(10 11)" fill="url(#gp-play-grad)" />
      <text x="46" y="20" fontSize="8.5" letterSpacing="0.8" fontFamily={BADGE_FONT} fill={text}>
        GET IT ON
      </text>
      <text x="46" y="38" fontSize="17" fontWeight="700" letterSpacing="-0.3" fontFamily={BADGE_FONT} fill={text}>
        Google Play
      </text>
    </svg>
  )
}
