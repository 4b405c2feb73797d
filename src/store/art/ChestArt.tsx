/*
 * Draws an open treasure chest as layered SVG shapes. ChestArt hands Drawing an outline, the
 * gradient definitions and the visible shapes, which refer to the gradients by id. SVG paints
 * later shapes over earlier ones, so the order runs from back to front: shadow and glow, lining,
 * lid, heaped coins, body, metal bands, lock, and finally the loose coins and gems. The heaped
 * coins must come before the body, whose front hides their lower parts and makes them seem to lie
 * inside.
 */
import { Drawing, GroundShadow, LinearGradient, RadialGradient } from './Drawing'
import { Coin, GoldDefs } from './gold'

/**
 * Gradient ids count for the whole page, not for one SVG, so another drawing with the same prefix
 * could take over these fills. The prefix also goes to Drawing, GoldDefs, GroundShadow and Coin,
 * so it has to be changed here and not in single ids. The `data-bsg-treas-` attributes on the
 * finial and the gems spell it out by hand and do not follow a change.
 */
const ID_PREFIX = 'bsg-treas'

/**
 * Front of the chest, symmetric about x = 40: it is 56 units wide at the top edge (y = 36) and
 * narrows towards the rounded lower corners at y = 65. The same path serves as outline, wood fill,
 * side shading and gold rim, so these stay aligned when it changes. The bands, rivets, lock and
 * gems have coordinates of their own and must be moved separately.
 */
const BODY = 'M12 36H68L65.6 62.4C65.4 64 64.4 65 62.8 65H17.2C15.6 65 14.6 64 14.4 62.4Z'
/**
 * Lid in its closed, level position. Both the outline and the visible lid turn it by -8 degrees
 * around (12, 25), close to its lower left corner, so the right end rises: the corner at (68,
 * 25.4) lands near (67.5, 17.6). The two rotations have to stay equal, or the outline no longer
 * fits the lid. The upper edge of the lining is drawn to this slope as well, so a different angle
 * would leave a gap or an overlap there.
 */
const LID = 'M12 25.4C12 12 20 7 40 7S68 12 68 25.4Z'

/**
 * `x` and `y` place the gem's origin, and `r` scales a shape that is 2.4 units wide and 2.46 high,
 * so 2.9 gives a gem of about 7 by 7 units. Stroke widths grow along with it. `mid` first fills
 * the whole stone, then `dark` shades the part below the widest line, `mid` returns as the centre
 * facet, and `light` covers the upper left, so swapping the order of the paths would hide facets.
 * The setting uses the chest's rim gradient, which ties Gem to this drawing.
 */
type GemProps = { x: number; y: number; r: number; dark: string; mid: string; light: string }

/** A cut gem in a gold setting. */
const Gem = ({ x, y, r, dark, mid, light }: GemProps) => (
  <g transform={`translate(${x} ${y}) scale(${r})`}>
    <path d="M-.62-1.12H.62L1.2-.4 0 1.34-1.2-.4Z" fill="#5d3606" />
    <path d="M-.62-1.12H.62L1.2-.4 0 1.34-1.2-.4Z" fill="none" stroke={`url(#${ID_PREFIX}-rim)`} strokeWidth="0.3" />
    <path d="M-.5-.9H.5L.98-.34 0 1.08-.98-.34Z" fill={mid} />
    <path d="M-.98-.34H.98L0 1.08Z" fill={dark} opacity="0.75" />
    <path d="M-.4-.34H.4L0 1.08Z" fill={mid} />
    <path d="M-.5-.9H.1L-.4-.34H-.98Z" fill={light} />
    <path d="M-.34-.78H0L-.26-.46H-.6Z" fill="#fff" opacity="0.9" />
  </g>
)

/** An overflowing treasure chest. */
export const ChestArt = () => (
  <Drawing
    kind="treasury"
    id={ID_PREFIX}
    outline={
      <>
        <path d={BODY} />
        <path d={LID} transform="rotate(-8 12 25)" />
      </>
    }
    defs={
      <>
        <GoldDefs id={ID_PREFIX} />
        <RadialGradient
          id={`${ID_PREFIX}-warmth`}
          stops={[
            [0, '#ffe6a4', 0.7],
            [0.5, '#f1b24e', 0.22],
            [1, '#f1a23e', 0],
          ]}
        />
        <RadialGradient
          id={`${ID_PREFIX}-hoard`}
          stops={[
            [0, '#fffbe0'],
            [0.4, '#ffd566', 0.85],
            [1, '#c9781a', 0],
          ]}
        />
        <RadialGradient
          id={`${ID_PREFIX}-ground`}
          stops={[
            [0, '#000', 0.85],
            [1, '#000', 0],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-wood`}
          stops={[
            [0, '#a4602c'],
            [0.35, '#7b401a'],
            [1, '#35180a'],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-lid`}
          stops={[
            [0, '#c4793d'],
            [0.4, '#8b4c20'],
            [1, '#47210d'],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-lining`}
          stops={[
            [0, '#1a0803'],
            [1, '#5a1420'],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-sides`}
          isHorizontal
          stops={[
            [0, '#160702', 0.65],
            [0.2, '#160702', 0],
            [0.8, '#160702', 0],
            [1, '#160702', 0.7],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-post`}
          isHorizontal
          stops={[
            [0, '#8a560f'],
            [0.3, '#fff1b8'],
            [0.6, '#d9a038'],
            [1, '#6e430b'],
          ]}
        />
      </>
    }
  >
    <GroundShadow id={ID_PREFIX} y={65.4} rx={37} />
    <ellipse cx="40" cy="34" rx="40" ry="34" fill={`url(#${ID_PREFIX}-warmth)`} />
    <ellipse cx="42" cy="28" rx="30" ry="13" fill={`url(#${ID_PREFIX}-hoard)`} />

    <path d="M13.6 37 13 27.6 67.6 19.6 66.4 37Z" fill={`url(#${ID_PREFIX}-lining)`} />
    <ellipse cx="40" cy="33" rx="26" ry="9" fill={`url(#${ID_PREFIX}-hoard)`} opacity="0.85" />

    <g transform="rotate(-8 12 25)">
      <path d={LID} fill={`url(#${ID_PREFIX}-lid)`} />
      <path
        d="M14.4 20C19 18.6 61 18.6 65.6 20M18 13.6C24 12 56 12 62 13.6"
        fill="none"
        stroke="#2c1206"
        strokeWidth="0.7"
        opacity="0.7"
      />
      <path d="M16 16C20 10.4 30 9 40 9S58 10 62 14C54 11.6 28 11.6 16 16Z" fill="#ffdca8" opacity="0.4" />
      <path
        d="M21.6 9.8 26 8.4 25 25.4H20ZM58.4 9.8 54 8.4 55 25.4H60Z"
        fill={`url(#${ID_PREFIX}-post)`}
        stroke="#5d3606"
        strokeWidth="0.3"
      />
      <path d={LID} fill={`url(#${ID_PREFIX}-sides)`} />
      <path d={LID} fill="none" stroke={`url(#${ID_PREFIX}-rim)`} strokeWidth="1.5" strokeLinejoin="round" />
      <rect
        x="10.8"
        y="23.4"
        width="58.4"
        height="3.8"
        rx="1.4"
        fill={`url(#${ID_PREFIX}-bar)`}
        stroke="#5d3606"
        strokeWidth="0.35"
      />
      <g data-bsg-treas-finial="">
        <path
          d="M35.6 8.2C36 5.4 37.6 3.2 40 1.2c2.4 2 4 4.2 4.4 7Z"
          fill={`url(#${ID_PREFIX}-rim)`}
          stroke="#5d3606"
          strokeWidth="0.35"
        />
        <circle cx="40" cy="6" r="1.9" fill="#b3122c" stroke="#ffe9a8" strokeWidth="0.4" />
        <circle cx="39.4" cy="5.4" r="0.7" fill="#ffd0d0" />
      </g>
    </g>

    <path d="M12.6 36C12.6 31.4 67.4 31.4 67.4 36Z" fill="#241004" />
    <Coin id={ID_PREFIX} x={21} y={33.4} r={6.4} tilt={-16} />
    <Coin id={ID_PREFIX} x={58.6} y={33.6} r={6.2} tilt={18} />
    <Coin id={ID_PREFIX} x={46.6} y={31.4} r={7} tilt={8} />
    <Coin id={ID_PREFIX} x={33.4} y={31} r={7.4} tilt={-8} monogram />

    <path d={BODY} fill={`url(#${ID_PREFIX}-wood)`} />
    <path
      d="M13.4 47.6H66.6M20 41.5C32 42.5 46 40.7 61 41.8M21 53C34 51.9 50 54 60 52.6M22 58C36 59 46 57.2 59 58.4"
      fill="none"
      stroke="#2a1005"
      strokeWidth="0.6"
      opacity="0.65"
    />
    <path
      d="M20 44.4C32 45.2 48 43.8 61 44.6M21 55.4C32 54.6 50 56.2 60 55.2"
      fill="none"
      stroke="#d08b52"
      strokeWidth="0.35"
      opacity="0.6"
    />
    <path d={BODY} fill={`url(#${ID_PREFIX}-sides)`} />
    <g stroke="#5d3606" strokeWidth="0.3">
      <path d="M19.6 36H25.6L26 65H20.8ZM60.4 36H54.4L54 65H59.2Z" fill={`url(#${ID_PREFIX}-post)`} />
      <path d="M11.4 35H68.6L68.2 39.6H11.8Z" fill={`url(#${ID_PREFIX}-bar)`} />
      <path
        d="M14.2 59.8H65.8L65.4 63.6C65.2 64.8 64.4 65.4 63 65.4H17C15.6 65.4 14.8 64.8 14.6 63.6Z"
        fill={`url(#${ID_PREFIX}-bar)`}
      />
    </g>
    {[22.6, 57.4].flatMap((x) =>
      [37.3, 49.6, 62.5].map((y) => (
        <g key={`${x} ${y}`}>
          <circle cx={x + 0.2} cy={y + 0.4} r="1.25" fill="#3e2203" opacity="0.8" />
          <circle cx={x} cy={y} r="1.1" fill={`url(#${ID_PREFIX}-face)`} />
        </g>
      )),
    )}
    <path d={BODY} fill="none" stroke={`url(#${ID_PREFIX}-rim)`} strokeWidth="0.9" strokeLinejoin="round" />

    <path
      d="M34 38.4H46V47.4C46 51 43.4 53.2 40 54.6 36.6 53.2 34 51 34 47.4Z"
      fill="#1c0b02"
      opacity="0.6"
      transform="translate(.5 .9)"
    />
    <path
      d="M34 38.4H46V47.4C46 51 43.4 53.2 40 54.6 36.6 53.2 34 51 34 47.4Z"
      fill={`url(#${ID_PREFIX}-rim)`}
      stroke="#5d3606"
      strokeWidth="0.4"
    />
    <path
      d="M35.4 39.8H44.6V47.2C44.6 50 42.6 51.8 40 53 37.4 51.8 35.4 50 35.4 47.2Z"
      fill={`url(#${ID_PREFIX}-face)`}
    />
    <path d="M40 42.2A2 2 0 0 0 38.9 45.9L38.2 49.4H41.8L41.1 45.9A2 2 0 0 0 40 42.2Z" fill="#1c0b02" />

    <Coin id={ID_PREFIX} x={11.4} y={64.4} r={4.6} tilt={-20} />
    <Coin id={ID_PREFIX} x={67.6} y={65} r={4.2} tilt={14} />
    <g data-bsg-treas-gems="">
      <Gem x={29.8} y={49.4} r={2.9} dark="#6d0519" mid="#d8203f" light="#ff9aa4" />
      <Gem x={40} y={61.4} r={2.9} dark="#04502b" mid="#17a95c" light="#a5f5c4" />
      <Gem x={50.2} y={49.4} r={2.9} dark="#0a2470" mid="#2a6be0" light="#a9d0ff" />
    </g>
  </Drawing>
)
