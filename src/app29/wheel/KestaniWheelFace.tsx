/*
 * Renders a static SVG in a 100 by 100 view box with its centre at (50, 50). Each entry of the
 * slot table becomes one sector and one label, and a shaded rim is painted last, over the sector
 * edges. An entry's place in the table fixes its angle, and the helpers from kestaniWheel turn
 * angles into path and transform strings.
 */
import { KESTANI_WHEEL_SLOTS, KESTANI_WHEEL_TONES, wheelLabelTransform, wheelSectorPath } from './kestaniWheel'

/**
 * Derived from the table so that the sectors fill the circle exactly: 8 slots give 45 degrees
 * each.
 */
const SLOT_ANGLE = 360 / KESTANI_WHEEL_SLOTS.length

/** Draws the wheel with its eight slots. */
export const KestaniWheelFace = () => (
  <svg className="k29-dw-face" viewBox="0 0 100 100" aria-hidden="true">
    <defs>
      <radialGradient id="k29-dw-rim">
        <stop offset="92%" stopColor="#f1d27a" stopOpacity="0" />
        <stop offset="98%" stopColor="#f1d27a" stopOpacity=".85" />
        <stop offset="100%" stopColor="#2a1906" stopOpacity=".85" />
      </radialGradient>
    </defs>
    {KESTANI_WHEEL_SLOTS.map(({ id, label, tone }, index) => {
      const { fill, edge, textColour } = KESTANI_WHEEL_TONES[tone]
      // Index 2 covers 90 to 135 degrees, and its label sits at 112.5.
      const from = index * SLOT_ANGLE
      return (
        <g key={id}>
          <path
            d={wheelSectorPath(50, 50, 48, from, from + SLOT_ANGLE)}
            fill={fill}
            stroke={edge}
            strokeWidth="0.4"
            opacity="0.86"
          />
          <text
            transform={wheelLabelTransform(50, 50, 48, from + SLOT_ANGLE / 2)}
            textAnchor="middle"
            dominantBaseline="central"
            fontSize="4.2"
            fontWeight="700"
            fill={textColour}
            opacity="0.9"
          >
            {label}
          </text>
        </g>
      )
    })}
    <circle cx="50" cy="50" r="48" fill="none" stroke="url(#k29-dw-rim)" strokeWidth="2" />
  </svg>
)
