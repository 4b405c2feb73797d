/*
 * Draws a stack of seven gold coins with a ribbon behind it and a crown on top, as one SVG. COINS
 * fixes the positions when the module loads, and TowerArt renders one StackedCoin for each, bottom
 * first, so that every coin covers most of the face below it. The last entry, TOP_COIN, then
 * places the monogram, the highlight and the upper end of the shine's outline. The crown has fixed
 * coordinates and does not follow the stack.
 */
import { Drawing, GroundShadow, LinearGradient, RadialGradient } from './Drawing'
import { GoldDefs, Monogram } from './gold'

/**
 * StackedCoin reads this directly instead of taking an id, so its edge, rim and face fills depend
 * on TowerArt passing the same prefix to GoldDefs and to its own edge gradient.
 */
const ID_PREFIX = 'bsg-stack'

/**
 * The shine's outline is this plus 1 on either side of x 40, from 20.5 to 59.5. That margin just
 * holds the largest shift in COINS, which is 1; a larger shift would push a coin out of the shine.
 */
const COIN_RADIUS_X = 18.5
/**
 * Flattens each circle to suggest a view from slightly above. The bottom coin reaches 60 + 6.2 +
 * 5.6 = 71.8, so hardly anything is left of the 72 units of height.
 */
const COIN_RADIUS_Y = 5.6
/**
 * Has to stay below the step of 7 between coins. The difference, 0.8, is the strip of each lower
 * face that remains visible at the front.
 */
const COIN_HEIGHT = 6.2
/** Coins from bottom to top, each slightly shifted. */
const COINS = [0.9, -0.7, 0.4, -1, 0.8, -0.3, 0].map((shift, index) => ({ x: 40 + shift, y: 60 - 7 * index }))
/**
 * Its shift is 0, so it sits at (40, 18), centred under the crown. An eighth coin would move it to
 * y 11, while the crown would stay where it is. COINS must not be empty, since y is read from this
 * entry.
 */
const TOP_COIN = COINS[COINS.length - 1]

/**
 * The x and y are the centre of the top face, not of the whole coin; the side hangs down from
 * there.
 */
const StackedCoin = ({ x, y }: { x: number; y: number }) => {
  // For the bottom coin this runs from (22.4, 60) down to 66.2, along the front half of an ellipse
  // to x 59.4, and back up. The closing line is straight across the middle of the face.
  const edge = `M${x - COIN_RADIUS_X} ${y}V${y + COIN_HEIGHT}A${COIN_RADIUS_X} ${COIN_RADIUS_Y} 0 0 0 ${x + COIN_RADIUS_X} ${y + COIN_HEIGHT}V${y}Z`
  // The order matters: side, ridges and lower rim come first, then the ellipses, which hide the
  // side's straight upper edge.
  return (
    <g>
      <path d={edge} fill={`url(#${ID_PREFIX}-edge)`} />
      <path
        d={`M${x - COIN_RADIUS_X + 1} ${y + COIN_HEIGHT / 2 + 1.8}A${COIN_RADIUS_X} ${COIN_RADIUS_Y} 0 0 0 ${x + COIN_RADIUS_X - 1} ${y + COIN_HEIGHT / 2 + 1.8}`}
        fill="none"
        stroke="#5d3606"
        strokeWidth={COIN_HEIGHT * 0.62}
        strokeDasharray="0.42 1.05"
        opacity="0.5"
      />
      <path
        d={`M${x - COIN_RADIUS_X} ${y + COIN_HEIGHT}A${COIN_RADIUS_X} ${COIN_RADIUS_Y} 0 0 0 ${x + COIN_RADIUS_X} ${y + COIN_HEIGHT}`}
        fill="none"
        stroke="#2b1602"
        strokeWidth="0.8"
      />
      <ellipse
        cx={x}
        cy={y}
        rx={COIN_RADIUS_X}
        ry={COIN_RADIUS_Y}
        fill={`url(#${ID_PREFIX}-rim)`}
        stroke="#fff1b8"
        strokeWidth="0.35"
      />
      <ellipse
        cx={x}
        cy={y + 0.2}
        rx={COIN_RADIUS_X * 0.84}
        ry={COIN_RADIUS_Y * 0.8}
        fill={`url(#${ID_PREFIX}-face)`}
        stroke="#8a560f"
        strokeWidth="0.5"
      />
    </g>
  )
}

/** A stack of seven coins with a crown. */
export const TowerArt = () => (
  <Drawing
    kind="stack"
    id={ID_PREFIX}
    outline={
      <path
        d={`M${40 - COIN_RADIUS_X - 1} ${TOP_COIN.y}A${COIN_RADIUS_X + 1} ${COIN_RADIUS_Y} 0 0 1 ${40 + COIN_RADIUS_X + 1} ${TOP_COIN.y}V66A${COIN_RADIUS_X + 1} ${COIN_RADIUS_Y} 0 0 1 ${40 - COIN_RADIUS_X - 1} 66Z`}
      />
    }
    defs={
      <>
        <GoldDefs id={ID_PREFIX} />
        <RadialGradient
          id={`${ID_PREFIX}-aura`}
          stops={[
            [0, '#d6f0ff', 0.6],
            [0.45, '#9ad8ff', 0.24],
            [1, '#9ad8ff', 0],
          ]}
        />
        <RadialGradient
          id={`${ID_PREFIX}-ground`}
          stops={[
            [0, '#000', 0.8],
            [1, '#000', 0],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-edge`}
          isHorizontal
          stops={[
            [0, '#6a3f08'],
            [0.14, '#c98d2a'],
            [0.3, '#fff0b0'],
            [0.46, '#e0aa3e'],
            [0.74, '#93600f'],
            [0.92, '#4d2c04'],
            [1, '#9c6c22'],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-silk`}
          stops={[
            [0, '#5b82c8'],
            [0.4, '#2b4786'],
            [1, '#0e1a3a'],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-sapphire`}
          stops={[
            [0, '#bfe6ff'],
            [0.35, '#3f8fe8'],
            [1, '#0d2c74'],
          ]}
        />
      </>
    }
  >
    <ellipse cx="40" cy="36" rx="39" ry="36" fill={`url(#${ID_PREFIX}-aura)`} />
    <GroundShadow id={ID_PREFIX} y={67} rx={32} />

    <g data-bsg-stack-ribbon="" opacity="0.85" stroke="#0a1330" strokeWidth="0.4">
      <path
        d="M23 30C13 31 9 37 13 43S14 54 5 58L9.5 60 8.6 65C19 60 21 52 18 45S18 38 24 37Z"
        fill={`url(#${ID_PREFIX}-silk)`}
      />
      <path
        d="M57 30C67 31 71 37 67 43S66 54 75 58L70.5 60 71.4 65C61 60 59 52 62 45S62 38 56 37Z"
        fill={`url(#${ID_PREFIX}-silk)`}
      />
      <path
        d="M22 31.6C15 32.6 12 37.4 15.4 43S16 54.4 8 59M58 31.6C65 32.6 68 37.4 64.6 43S64 54.4 72 59"
        fill="none"
        stroke="#bcd5ff"
        strokeWidth="0.7"
        opacity="0.7"
      />
    </g>

    {COINS.map((coin) => (
      <StackedCoin key={coin.y} {...coin} />
    ))}
    <g transform={`translate(${TOP_COIN.x} ${TOP_COIN.y + 1.7}) scale(1 .46)`}>
      <Monogram x={0} y={0} size={5} />
    </g>
    <path
      d={`M${TOP_COIN.x - 15} ${TOP_COIN.y - 0.6}A15.6 4.6 0 0 1 ${TOP_COIN.x + 2} ${TOP_COIN.y - 4.2}A20 6 0 0 0 ${TOP_COIN.x - 15} ${TOP_COIN.y - 0.6}Z`}
      fill="#fffdf0"
      opacity="0.9"
    />

    <g data-bsg-stack-crown="" strokeLinejoin="round" transform="translate(8.8 .4) scale(.78)">
      <ellipse cx="40" cy="17.4" rx="11" ry="2.6" fill="#3a1f02" opacity="0.5" />
      <path
        d="M30.6 15.6 28.4 5.6 34.6 10 40 2 45.4 10 51.6 5.6 49.4 15.6C44 18.2 36 18.2 30.6 15.6Z"
        fill={`url(#${ID_PREFIX}-sapphire)`}
        stroke="#f0c65c"
        strokeWidth="0.9"
      />
      <path d="M40 3.6 36 11 32 8 33 14.6C35.2 15.6 37.6 16 40 16Z" fill="#e8f6ff" opacity="0.36" />
      <path
        d="M30.6 13.4C36 16 44 16 49.4 13.4L49 16.2C44 18.6 36 18.6 31 16.2Z"
        fill={`url(#${ID_PREFIX}-bar)`}
        stroke="#7a4a0c"
        strokeWidth="0.3"
      />
      {[
        [28.4, 5.2],
        [40, 1.9],
        [51.6, 5.2],
      ].map(([x, y]) => (
        <g key={x}>
          <circle cx={x} cy={y} r="1.7" fill="#cfe3f5" stroke="#8fb4d6" strokeWidth="0.3" />
          <circle cx={x - 0.5} cy={y - 0.5} r="0.7" fill="#fff" />
        </g>
      ))}
    </g>
  </Drawing>
)
