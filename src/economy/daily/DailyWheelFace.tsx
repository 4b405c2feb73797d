/*
 * Draws the face of the daily wheel as an SVG. One wedge outline is computed when the module
 * loads, and each slot rotates a copy of it, together with its icon and text, into place. Fills
 * refer to gradients by the accent's name, so each accent used by a slot needs an entry in the
 * colour table.
 */
import { DAILY_WHEEL_SLOTS, type DailyWheelSlot } from '../catalogues/dailyWheel'
import { CROWN } from './dailyIcons'
import { SLOT_DEGREES, WHEEL_ACCENT_COLOURS, wedgeText } from './wheelSlots'

/**
 * The centre of the 200 by 200 view box. The radius of 95 leaves a margin of 5 for the rim's
 * stroke.
 */
const CENTRE = 100
const RADIUS = 95
const TEXT_RADIUS = RADIUS * 0.66
const ICON_RADIUS = RADIUS * 0.85

/**
 * Angles are in degrees, clockwise from the top: 0 with radius 95 gives "100.00 5.00", and 90
 * gives "195.00 100.00". The cosine is subtracted because y grows downwards in SVG.
 */
function pointAt(angle: number, radius: number): string {
  const radians = (angle * Math.PI) / 180
  return `${(CENTRE + radius * Math.sin(radians)).toFixed(2)} ${(CENTRE - radius * Math.cos(radians)).toFixed(2)}`
}

/** Start and end point of the topmost wedge. The other wedges are rotated copies of it. */
const [WEDGE_START, WEDGE_END] = [-SLOT_DEGREES / 2, SLOT_DEGREES / 2].map((angle) => pointAt(angle, RADIUS))
/**
 * Runs from the centre to the start point, along the rim clockwise, and back. The arc flags 0 and
 * 1 select the short, clockwise arc, which is right for wedges of less than half a circle.
 */
const WEDGE = `M${CENTRE} ${CENTRE}L${WEDGE_START}A${RADIUS} ${RADIUS} 0 0 1 ${WEDGE_END}Z`

/** All slots of the wheel, starting at the top. */
export function DailyWheelFace() {
  // SVG paints in document order, so the two gold rings come last to lie over the edges of the
  // wedges.
  return (
    <svg className="dw-face" viewBox="0 0 200 200" aria-hidden="true" data-testid="daily-wheel-face">
      <defs>
        {Object.entries(WHEEL_ACCENT_COLOURS).map(([accent, { base, light }]) => (
          <radialGradient
            key={accent}
            id={`dw-${accent}`}
            gradientUnits="userSpaceOnUse"
            cx={CENTRE}
            cy={CENTRE}
            r={RADIUS}
          >
            <stop offset="0" stopColor={light} />
            <stop offset="60%" stopColor={base} />
            <stop offset="1" stopColor={base} stopOpacity="0.85" />
          </radialGradient>
        ))}
      </defs>
      <circle cx={CENTRE} cy={CENTRE} r={RADIUS} fill="#0b1712" />
      {DAILY_WHEEL_SLOTS.map((slot) => (
        <Wedge key={slot.index} slot={slot} />
      ))}
      <circle cx={CENTRE} cy={CENTRE} r={RADIUS} fill="none" stroke="#f1d27a" strokeWidth="1.4" />
      <circle cx={CENTRE} cy={CENTRE} r={RADIUS - 3} fill="none" stroke="#f1d27a" strokeWidth="0.5" opacity="0.7" />
    </svg>
  )
}

function Wedge({ slot }: { slot: DailyWheelSlot }) {
  const { index, accent } = slot
  const textColour = accent === 'gold' ? '#2b1902' : '#fff3cf'
  // Everything inside is laid out for the topmost wedge, and the group's rotation moves it to its
  // slot. Odd slots get a faint overlay so that neighbours differ slightly.
  return (
    <g transform={`rotate(${SLOT_DEGREES * index} ${CENTRE} ${CENTRE})`}>
      <path d={WEDGE} fill={`url(#dw-${accent})`} />
      {index % 2 === 1 && <path d={WEDGE} opacity="0.08" />}
      <path d={WEDGE} fill="none" stroke="#f1d27a" strokeWidth="0.9" strokeLinejoin="round" />
      <g transform={`translate(${CENTRE} ${CENTRE - ICON_RADIUS})`} fill={textColour}>
        <WedgeIcon slot={slot} />
      </g>
      <text
        x={CENTRE}
        y={CENTRE - TEXT_RADIUS}
        dominantBaseline="central"
        textAnchor="middle"
        fill={textColour}
        fontSize={slot.kind === 'coins' ? 14.5 : 11.5}
      >
        {wedgeText(slot)}
      </text>
    </g>
  )
}

/** Icon of a slot: one to three coins, a crown, or a spark for XP. */
function WedgeIcon({ slot }: { slot: DailyWheelSlot }) {
  if (slot.kind === 'coins_royal') return <path d={CROWN} transform="scale(.62)" />
  if (slot.kind === 'xp_bonus')
    return <path d="M0-7C.8-2.2 2.2-.8 7 0 2.2.8.8 2.2 0 7-.8 2.2-2.2.8-7 0-2.2-.8-.8-2.2 0-7Z" />
  // Depends on the position of the slot, not on its amount: index 4 gives 1 + 1 = 2 coins.
  const coins = 1 + (slot.index % 3)
  // Centres the row on the wedge: three coins sit at -6.6, 0 and 6.6, two at -3.3 and 3.3. Being
  // 8.2 wide, neighbours overlap a little.
  return Array.from({ length: coins }, (_, index) => (
    <g key={index} transform={`translate(${(index - (coins - 1) / 2) * 6.6} 0)`}>
      <circle r="4.1" fill="#6b4a0c" />
      <circle r="3.5" fill="#ffe08a" />
      <circle r="2.2" fill="none" stroke="#a87a1c" strokeWidth="0.6" />
    </g>
  ))
}
