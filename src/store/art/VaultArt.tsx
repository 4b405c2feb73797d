/*
 * Draws a purple safe with a round dial, rays, a coin stack, a crown and a SOVEREIGN banner as one
 * SVG. VaultArt supplies Drawing with gradients, shapes and a rectangle over the safe as the
 * outline for the shine. The order of the shapes creates the depth: glows and rays come first, so
 * the body hides the rays' inner ends and they seem to come from behind it; door, dial, coins,
 * crown and banner follow. DIAL and evenAngles place whatever turns around the dial, while
 * SideCoin draws the stack on the right, partly covered by the banner.
 */
import { Drawing, GroundShadow, LinearGradient, RadialGradient } from './Drawing'
import { GoldDefs, Monogram } from './gold'

/**
 * Shared by VaultArt and SideCoin, which builds its fills from it without taking an id. The prefix
 * matters for the edge gradient in particular: TowerArt defines one with the same suffix but other
 * stops, and bsg-stack-edge and bsg-vault-edge can only coexist on a page because the prefixes
 * differ. The fills ending in rim, face and bar are not in VaultArt's own list of gradients, so
 * GoldDefs has to keep receiving this same value.
 */
const ID_PREFIX = 'bsg-vault'

/**
 * Centre of both the dial and the rays, so the two move together. The body, the door and the crown
 * have fixed coordinates and stay behind; the crown's middle peak is at x 36.5 as well. There is
 * little room to move: with its radius of 14 the dial spans y 24.5 to 52.5, and the dashed frame
 * on the door starts at y 24.
 */
const DIAL = { x: 36.5, y: 38.5 }
/**
 * Angles in degrees that split a full turn into equal parts, starting at 0 and leaving out 360,
 * which would draw a second shape over the first. A count of 8 gives 0, 45 and so on up to 315.
 * The shapes are drawn pointing up, so 0 is the top and the rest follow clockwise. For the rays
 * the count should stay even: odd indexes are fainter, and with 12 the faint ray at 330 meets the
 * full one at 0.
 */
const evenAngles = (count: number) => Array.from({ length: count }, (_, index) => (360 / count) * index)

/**
 * Only the height varies; x is fixed, with the centre at 68.2 and a radius of 7.6. The y is the
 * middle of the top face, and the side hangs 3.6 below it. VaultArt lists the heights from 61 up
 * to 37 in steps of 4, lowest first, so each coin covers the one below except for a strip of 0.4
 * at the front. The small highlight after the stack is fitted to the coin at 37 by fixed numbers,
 * so adding a coin at 33 means moving it too.
 */
const SideCoin = ({ y }: { y: number }) => (
  <g>
    <path
      d={`M60.6 ${y}V${y + 3.6}A7.6 2.3 0 0 0 75.8 ${y + 3.6}V${y}Z`}
      fill={`url(#${ID_PREFIX}-edge)`}
      stroke="#3a2002"
      strokeWidth="0.3"
    />
    <ellipse cx="68.2" cy={y} rx="7.6" ry="2.3" fill={`url(#${ID_PREFIX}-face)`} stroke="#8a560f" strokeWidth="0.4" />
    <ellipse cx="68.2" cy={y} rx="5.4" ry="1.4" fill="none" stroke="#9a6213" strokeWidth="0.35" />
  </g>
)

/** An ornate safe with light coming through its gaps. */
export const VaultArt = () => (
  <Drawing
    kind="vault"
    id={ID_PREFIX}
    outline={<rect x="12" y="16" width="49" height="48" rx="5" />}
    defs={
      <>
        <GoldDefs id={ID_PREFIX} />
        <RadialGradient
          id={`${ID_PREFIX}-aura`}
          stops={[
            [0, '#ffe9a8', 0.75],
            [0.4, '#e0a8ff', 0.32],
            [1, '#a05ae0', 0],
          ]}
        />
        <RadialGradient
          id={`${ID_PREFIX}-violet`}
          stops={[
            [0, '#e0b8ff', 0.55],
            [1, '#8a3fe0', 0],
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
          id={`${ID_PREFIX}-ray`}
          stops={[
            [0, '#fff4c8', 0],
            [0.4, '#ffe9a8', 0.9],
            [1, '#ffe9a8', 0.5],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-body`}
          stops={[
            [0, '#a677d8'],
            [0.14, '#74479f'],
            [0.6, '#472768'],
            [1, '#1d0c31'],
          ]}
        />
        <RadialGradient
          id={`${ID_PREFIX}-door`}
          cx={0.3}
          cy={0.22}
          r={1}
          stops={[
            [0, '#a980d4'],
            [0.35, '#6b4295'],
            [0.75, '#3d2060'],
            [1, '#241040'],
          ]}
        />
        <RadialGradient
          id={`${ID_PREFIX}-dial`}
          cx={0.36}
          cy={0.3}
          r={0.8}
          stops={[
            [0, '#5b4478'],
            [0.5, '#24133a'],
            [1, '#0b0416'],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-edge`}
          isHorizontal
          stops={[
            [0, '#7a4a0c'],
            [0.3, '#fff0b0'],
            [0.6, '#d09632'],
            [1, '#5d3606'],
          ]}
        />
      </>
    }
  >
    <GroundShadow id={ID_PREFIX} y={65} rx={38} />
    <ellipse cx="38" cy="35" rx="42" ry="37" fill={`url(#${ID_PREFIX}-aura)`} />
    <ellipse cx="40" cy="48" rx="40" ry="24" fill={`url(#${ID_PREFIX}-violet)`} />
    <g data-bsg-vault-rays="" opacity="0.55">
      {evenAngles(12).map((turn, index) => (
        <path
          key={turn}
          d="M-2.3-44H2.3L.9-20H-.9Z"
          transform={`translate(${DIAL.x} ${DIAL.y}) rotate(${turn})`}
          fill={`url(#${ID_PREFIX}-ray)`}
          opacity={index % 2 ? 0.5 : 1}
        />
      ))}
    </g>

    <path d="M17 62H25V66.4H16ZM48 62H56L57 66.4H48Z" fill="#1a0a2c" />
    <rect
      x="12"
      y="15"
      width="49"
      height="49"
      rx="4.6"
      fill={`url(#${ID_PREFIX}-body)`}
      stroke="#c79af0"
      strokeWidth="0.9"
    />
    <rect x="13" y="16" width="47" height="47" rx="3.8" fill="none" stroke="#140722" strokeWidth="0.7" opacity="0.7" />
    <g stroke="#5d3606" strokeWidth="0.35">
      <rect x="9.2" y="25" width="6" height="9" rx="1.6" fill={`url(#${ID_PREFIX}-edge)`} />
      <rect x="9.2" y="45" width="6" height="9" rx="1.6" fill={`url(#${ID_PREFIX}-edge)`} />
      <path d="M9.4 28H15M9.4 31H15M9.4 48H15M9.4 51H15" />
    </g>

    <rect x="17" y="21" width="39.4" height="39.4" rx="3.2" fill="#0c0416" opacity="0.75" />
    <rect
      x="17.6"
      y="21"
      width="38"
      height="38.4"
      rx="3"
      fill={`url(#${ID_PREFIX}-door)`}
      stroke="#d9b6f7"
      strokeWidth="0.5"
    />
    <path d="M19 57V24C19 23 19.8 22.2 20.8 22.2H53" fill="none" stroke="#ead2ff" strokeWidth="0.6" opacity="0.6" />
    <rect
      x="20.6"
      y="24"
      width="32"
      height="32.4"
      rx="2"
      fill="none"
      stroke="#f0c65c"
      strokeWidth="0.7"
      strokeDasharray="2.2 1.3"
      opacity="0.9"
    />

    <g transform={`translate(${DIAL.x} ${DIAL.y})`}>
      <circle cy="1.2" cx="0.6" r="14.4" fill="#08020f" opacity="0.6" />
      <circle r="14" fill={`url(#${ID_PREFIX}-rim)`} />
      <circle r="11.9" fill={`url(#${ID_PREFIX}-dial)`} stroke="#5d3606" strokeWidth="0.5" />
      <circle r="8.1" fill="none" stroke="#e9b84a" strokeWidth="0.6" />
      {evenAngles(8).map((turn) => (
        <path
          key={turn}
          d="M0-11.2V-8.9"
          transform={`rotate(${turn})`}
          stroke="#fff1b8"
          strokeWidth="1"
          strokeLinecap="round"
        />
      ))}
      <circle cx="0.3" cy="0.7" r="6.2" fill="#08020f" opacity="0.7" />
      <circle r="5.9" fill={`url(#${ID_PREFIX}-face)`} stroke="#7a4a0c" strokeWidth="0.6" />
      <Monogram x={0} y={0} size={3.2} />
      <path
        d="M-12.6-3.4A13 13 0 0 1-2-12.9"
        fill="none"
        stroke="#fffdf0"
        strokeWidth="0.9"
        strokeLinecap="round"
        opacity="0.9"
      />
    </g>

    {[61, 57, 53, 49, 45, 41, 37].map((y) => (
      <SideCoin key={y} y={y} />
    ))}
    <path d="M62.6 36.7A6.4 1.8 0 0 1 69 35.1" fill="none" stroke="#fffdf0" strokeWidth="0.6" strokeLinecap="round" />

    <path d="M9.6 13.4H63.4L61.6 18.8H11.4Z" fill={`url(#${ID_PREFIX}-bar)`} stroke="#5d3606" strokeWidth="0.4" />
    <path d="M12 14.4H61" stroke="#fffdf0" strokeWidth="0.5" opacity="0.8" />

    <g data-bsg-vault-crown="" strokeLinejoin="round">
      <path
        d="M26 12.8 23.4 3.4 30.6 7.4 36.5.4 42.4 7.4 49.6 3.4 47 12.8C41 14.6 32 14.6 26 12.8Z"
        fill={`url(#${ID_PREFIX}-rim)`}
        stroke="#5d3606"
        strokeWidth="0.45"
      />
      <path d="M36.5 1.8 32 8.2 25.8 5.4 27.4 11C30 11.8 33 12 36.5 12Z" fill="#fff8d8" opacity="0.5" />
      <path d="M26 10.8C32 12.8 41 12.8 47 10.8V13.2C41 15 32 15 26 13.2Z" fill={`url(#${ID_PREFIX}-bar)`} />
      {[29.6, 36.5, 43.4].map((x, index) => (
        <g key={x} transform={`translate(${x} ${index === 1 ? 9 : 9.6})`}>
          <circle r={index === 1 ? 1.9 : 1.5} fill="#a80f2a" stroke="#ffe9a8" strokeWidth="0.4" />
          <circle cx="-0.5" cy="-0.5" r="0.55" fill="#ffd6d6" />
        </g>
      ))}
    </g>

    <g data-bsg-vault-banner="">
      <path
        d="M-4 63.2C20 64.4 56 60 84 57.4V66.2C56 69 20 73 -4 72Z"
        fill="#08020f"
        opacity="0.55"
        transform="translate(0 1)"
      />
      <path
        d="M-4 62.2C20 63.4 56 59 84 56.4V65.2C56 68 20 72 -4 71Z"
        fill={`url(#${ID_PREFIX}-bar)`}
        stroke="#5d3606"
        strokeWidth="0.4"
      />
      <path d="M-4 63.4C20 64.6 56 60.2 84 57.6" fill="none" stroke="#fffbe0" strokeWidth="0.5" opacity="0.9" />
      <text
        x="40"
        y="68.3"
        transform="rotate(-4.4 40 66)"
        textAnchor="middle"
        textLength="53"
        fill="#3b1c02"
        fontFamily="var(--font-display)"
        fontSize="6.6"
        fontWeight="800"
      >
        SOVEREIGN
      </text>
    </g>
  </Drawing>
)
