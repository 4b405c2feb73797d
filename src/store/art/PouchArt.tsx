/*
 * Draws an open pouch with gold coins and a WELCOME ribbon as one SVG. PouchArt gives Drawing the
 * gradients, the painted shapes and an outline made of the same two paths that form the bag, so
 * the shine follows the fabric. Later shapes cover earlier ones: glow and shadow, frill, body,
 * folds, cord, coins, ribbon. Drawing adds the shine after all of these, so it also crosses the
 * coins and the ribbon wherever they lie within the bag's outline, but not the two small coins at
 * the cord's ends.
 */
import { Drawing, GroundShadow, LinearGradient, RadialGradient } from './Drawing'
import { Coin, GoldDefs, Sparkle } from './gold'

/**
 * Must reach Drawing, GoldDefs, GroundShadow and each Coin unchanged, because ids are looked up
 * across the whole page and not just inside one SVG. The other drawings also define gradients with
 * suffixes such as ground, and their colours differ; the prefix is what keeps bsg-welcome-ground
 * apart from bsg-daily-ground. A new gradient needs the prefix both in its id and in the fill that
 * refers to it.
 */
const ID_PREFIX = 'bsg-welcome'

/**
 * Painted twice, with the folds in between: first with the velvet fill, then with the foot
 * gradient, which darkens fabric and folds together. That gradient is transparent down to 0.55 of
 * the shape's height, so with a body from y 24 to 64.5 the shade starts near 24 + 0.55 * 40.5 =
 * 46.3. The frill's base lies at y 24.5, just below the body's top edge, and the body is painted
 * later, so no gap shows at the neck. Both paths start with an absolute M, which lets the outline
 * join them into one string.
 */
const BODY = 'M32 24C27 29.5 14 35 11.5 47.5 9.6 57.5 17 64.5 40 64.5S70.4 57.5 68.5 47.5C66 35 53 29.5 48 24Z'
const FRILL =
  'M32 24.5C29.5 21 28.8 15.5 25.2 12.2c2.8.9 4.4-.9 6.2-3 1.6 2.4 3.4 2.2 5.2-.6 1.1 2.4 5.7 2.4 6.8 0 1.8 2.8 3.6 3 5.2.6 1.8 2.1 3.4 3.9 6.2 3-3.6 3.3-4.3 8.8-6.8 12.3Z'

/** Folds of the fabric, from the neck outwards. */
const FOLDS = [
  'M33.4 26C29 33 20 38 16.6 51 21.6 40 31 35 36 26.4Z',
  'M36.4 27C34 35 28.4 43 27.4 57 31 44.6 37 36 38.6 27.4Z',
  'M39.2 27.6C39.8 36 38.6 46 40 59 41.6 46 40.4 36 41 27.6Z',
  'M41.4 27.4C43 36 49 44.6 52.6 57 51.6 43 46 35 43.6 27Z',
  'M44 26.4C49 35 58.4 40 63.4 51 60 38 51 33 46.6 26Z',
]

/** A velvet pouch that has just been opened. */
export const PouchArt = () => (
  <Drawing
    kind="welcome"
    id={ID_PREFIX}
    outline={<path d={`${BODY}${FRILL}`} />}
    defs={
      <>
        <GoldDefs id={ID_PREFIX} />
        <RadialGradient
          id={`${ID_PREFIX}-halo`}
          stops={[
            [0, '#c9ffd8', 0.62],
            [0.45, '#a0f0b6', 0.24],
            [1, '#a0f0b6', 0],
          ]}
        />
        <RadialGradient
          id={`${ID_PREFIX}-ground`}
          stops={[
            [0, '#000', 0.75],
            [1, '#000', 0],
          ]}
        />
        <RadialGradient
          id={`${ID_PREFIX}-velvet`}
          cx={0.36}
          cy={0.3}
          r={0.85}
          stops={[
            [0, '#b87a45'],
            [0.3, '#84502a'],
            [0.66, '#45260f'],
            [1, '#170a04'],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-frill`}
          stops={[
            [0, '#c98d55'],
            [0.5, '#7a4825'],
            [1, '#2e1708'],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-foot`}
          stops={[
            [0, '#0c0502', 0],
            [0.55, '#0c0502', 0],
            [1, '#0c0502', 0.75],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-ribbon`}
          stops={[
            [0, '#8fe0a6'],
            [0.42, '#3f8f5d'],
            [1, '#17452b'],
          ]}
        />
      </>
    }
  >
    <ellipse cx="40" cy="38" rx="40" ry="34" fill={`url(#${ID_PREFIX}-halo)`} />
    <GroundShadow id={ID_PREFIX} y={65} rx={34} />

    <path d={FRILL} fill={`url(#${ID_PREFIX}-frill)`} stroke="#e9b84a" strokeWidth="0.5" strokeLinejoin="round" />
    <path
      d="M31 12.5C33 17 33.4 20 34.4 24M40 11.5V24M49 12.5C47 17 46.6 20 45.6 24"
      stroke="#2a1205"
      strokeWidth="1"
      fill="none"
      opacity="0.6"
    />
    <path d={BODY} fill={`url(#${ID_PREFIX}-velvet)`} stroke="#d9a038" strokeWidth="0.7" />
    {FOLDS.map((d) => (
      <g key={d}>
        <path d={d} fill="#e2a56c" opacity="0.4" transform="translate(-1.3 .2)" />
        <path d={d} fill="#140803" opacity="0.62" />
      </g>
    ))}
    <path
      d="M15 45C18 37.5 25 33.5 29.5 30 25 36 19.5 40 17.4 47.5 16.6 50 14.2 48.4 15 45Z"
      fill="#ffd9ac"
      opacity="0.34"
    />
    <path d={BODY} fill={`url(#${ID_PREFIX}-foot)`} />

    <g fill="none" strokeLinecap="round">
      <path d="M33 24.5C24 24 17.5 21 15.4 14.6M47 24.5C56 24 62.5 21 64.6 14.6" stroke="#4a2806" strokeWidth="2.2" />
      <path d="M33 24.5C24 24 17.5 21 15.4 14.6M47 24.5C56 24 62.5 21 64.6 14.6" stroke="#e9b84a" strokeWidth="1.5" />
      <path
        d="M33 24.5C24 24 17.5 21 15.4 14.6M47 24.5C56 24 62.5 21 64.6 14.6"
        stroke="#fff1b8"
        strokeWidth="0.8"
        strokeDasharray="0.8 1.5"
      />
      <path d="M31 24.6C36 26.9 44 26.9 49 24.6" stroke="#4a2806" strokeWidth="4.6" />
      <path d="M31 24.3C36 26.6 44 26.6 49 24.3" stroke="#dfa63a" strokeWidth="3.5" />
      <path d="M31 23.8C36 26.1 44 26.1 49 23.8" stroke="#fff1b8" strokeWidth="1.5" strokeDasharray="0.9 1.5" />
    </g>
    <Coin id={ID_PREFIX} x={15.2} y={12} r={3.4} />
    <Coin id={ID_PREFIX} x={64.8} y={12} r={3.4} />
    <Coin id={ID_PREFIX} x={40} y={26} r={4.8} monogram />

    <Sparkle x={23} y={5.5} r={3.6} />
    <Sparkle x={58.5} y={32} r={2.8} />

    <Coin id={ID_PREFIX} x={24.5} y={51.5} r={8} tilt={-14} />
    <Coin id={ID_PREFIX} x={55.5} y={51.5} r={8} tilt={12} />
    <Coin id={ID_PREFIX} x={40} y={49.5} r={7.5} monogram />

    <g data-bsg-welcome-ribbon="">
      <path
        d="M8 60.4 2.6 61.2 5.6 65.6 3.4 70.4 14 69.4V61ZM72 60.4 77.4 61.2 74.4 65.6 76.6 70.4 66 69.4V61Z"
        fill="#1d5434"
        stroke="#0b2716"
        strokeWidth="0.4"
      />
      <path d="M8 67.6 14 69.4V66.6ZM72 67.6 66 69.4V66.6Z" fill="#06180d" />
      <path
        d="M8 58.6C28 61.2 52 61.2 72 58.6V67.6C52 70.2 28 70.2 8 67.6Z"
        fill={`url(#${ID_PREFIX}-ribbon)`}
        stroke="#0b2716"
        strokeWidth="0.4"
      />
      <path
        d="M8.4 59.9C28 62.4 52 62.4 71.6 59.9M8.4 66.5C28 69 52 69 71.6 66.5"
        fill="none"
        stroke="#f5dc8e"
        strokeWidth="0.5"
        opacity="0.85"
      />
      <text
        x="40"
        y="67"
        textAnchor="middle"
        textLength="41"
        fill="#fff8da"
        fontFamily="var(--font-display)"
        fontSize="6.4"
        fontWeight="700"
      >
        WELCOME
      </text>
    </g>
  </Drawing>
)
