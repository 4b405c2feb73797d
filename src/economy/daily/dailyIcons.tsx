/*
 * Draws the small reward icons as inline SVG, in a box from -12 to 12 whose origin is the centre,
 * so that shapes can be scaled and rotated without offsets. They are hidden from assistive
 * technology, so the text beside them has to carry the meaning.
 */
import { DAILY_WHEEL_SLOTS } from '../catalogues/dailyWheel'
import { SLOT_DEGREES, WHEEL_ACCENT_COLOURS } from './wheelSlots'

/** SVG path of a spark. The icons for daily rewards are drawn, because emoji differ between devices. */
const SPARK = 'M0-11C1.2-3.4 3.4-1.2 11 0 3.4 1.2 1.2 3.4 0 11-1.2 3.4-3.4 1.2-11 0-3.4-1.2-1.2-3.4 0-11Z'
/**
 * Two closed shapes, the crown and a bar below it. It is only path data, so the user picks colours
 * and position.
 */
export const CROWN = 'M-10 7-12-6-5.4-.6 0-10 5.4-.6 12-6 10 7ZM-10 9H10V11.4H-10Z'

export const WheelCoinIcon = () => (
  <svg viewBox="-12 -12 24 24" aria-hidden="true">
    <circle r="11" fill="#8a6418" />
    <circle r="10.2" fill="#e9bf5a" />
    <circle r="7.6" fill="#c9962f" stroke="#fff0bd" strokeWidth="0.7" />
    <path d="M-3.6-4H-1.4L0 1.2 1.4-4H3.6L1 4.4H-1Z" fill="#fff3cd" />
  </svg>
)

/**
 * The smaller copy shrinks towards the origin and so stays centred, as a bright core.
 */
export const SparkIcon = () => (
  <svg viewBox="-12 -12 24 24" aria-hidden="true">
    <path d={SPARK} fill="#f1d27a" />
    <path d={SPARK} fill="#fff6dc" transform="scale(.45)" />
  </svg>
)

export const TrophyIcon = () => (
  <svg viewBox="-12 -12 24 24" aria-hidden="true">
    <path
      d="M-6-7H-10.4C-10.4-1.4-8 .6-4.4.8M6-7H10.4C10.4-1.4 8 .6 4.4.8"
      fill="none"
      stroke="#c9962f"
      strokeWidth="1.7"
    />
    <path d="M-6.6-10.4H6.6V-4A6.6 6.6 0 0 1 1.4 2.4L2 6H5V10.4H-5V6H-2L-1.4 2.4A6.6 6.6 0 0 1-6.6-4Z" fill="#f1d27a" />
    <path d="M-4.4-9V-4A4.6 4.6 0 0 0-2 0" fill="none" stroke="#fff6dc" strokeWidth="1.2" />
  </svg>
)

/**
 * The path is one wedge at the top, about 45° wide, turned once per slot; slot 2 goes to 90°. Even
 * slots use the light shade and odd ones the base shade, which keeps neighbours distinct.
 */
export const WheelIcon = () => (
  <svg viewBox="-12 -12 24 24" aria-hidden="true">
    <circle r="11.4" fill="#e9bf5a" />
    {DAILY_WHEEL_SLOTS.map(({ index, accent }) => (
      <path
        key={index}
        d="M0 0-3.6-8.7A9.4 9.4 0 0 1 3.6-8.7Z"
        fill={WHEEL_ACCENT_COLOURS[accent][index % 2 ? 'base' : 'light']}
        transform={`rotate(${SLOT_DEGREES * index})`}
      />
    ))}
    <circle r="2.6" fill="#0d211a" stroke="#ffe9ac" strokeWidth="1" />
  </svg>
)
