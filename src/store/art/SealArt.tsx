/*
 * Draws a round gold seal with a 7 on a bronze stand, ringed by seven dots, as one SVG. The dot
 * positions are worked out once when the module loads, and SealArt only maps over them. Aura,
 * dotted ring, dots, disc and the outline for the shine take their centre from SEAL. The stand is
 * painted before the ring and the dots, so the lower dots lie in front of it.
 */
import { Drawing, GroundShadow, LinearGradient, RadialGradient } from './Drawing'
import { GoldDefs } from './gold'

/**
 * SealArt passes this to GoldDefs as well, and the disc and the last dot fill from the ids ending
 * in rim and face, which are not among the gradients listed in SealArt itself.
 */
const ID_PREFIX = 'bsg-daily'

/**
 * Moving this point moves the disc, its shine and the dots together, but the stand's paths hold
 * fixed numbers fitted to it: their cradle curves around roughly (40, 31) and would have to be
 * redrawn.
 */
const SEAL = { x: 40, y: 31 }
/** One dot for each day of the cycle, clockwise from the top. */
const DAY_DOTS = Array.from({ length: 7 }, (_, day) => {
  // Dividing by 7, the array's length, and not by 6 keeps the last dot off the first: day 6 ends
  // at about 309 degrees, not 360. Change both sevens together, along with the day === 6 checks
  // that make the last dot larger and gold.
  const angle = (day / 7) * 2 * Math.PI
  // SVG's y grows downwards, so subtracting the cosine puts day 0 at the top, (40, 9), and the
  // sine then leads clockwise: day 1 lands near (57.2, 17.3). The 22 matches the radius of the
  // dotted ring, which is written separately.
  return { day, x: SEAL.x + 22 * Math.sin(angle), y: SEAL.y - 22 * Math.cos(angle) }
})

/** A seal on a stand, for the seven-day reward. */
export const SealArt = () => (
  <Drawing
    kind="daily"
    id={ID_PREFIX}
    outline={<circle cx={SEAL.x} cy={SEAL.y} r="14" />}
    defs={
      <>
        <GoldDefs id={ID_PREFIX} />
        <RadialGradient
          id={`${ID_PREFIX}-aura`}
          stops={[
            [0, '#fff0b8', 0.7],
            [0.5, '#f1d27a', 0.22],
            [1, '#f1d27a', 0],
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
          id={`${ID_PREFIX}-bronze`}
          isHorizontal
          stops={[
            [0, '#3a1c08'],
            [0.26, '#f0b87c'],
            [0.46, '#a4652f'],
            [0.8, '#4a250b'],
            [1, '#8a5224'],
          ]}
        />
        <RadialGradient
          id={`${ID_PREFIX}-pip`}
          cx={0.35}
          cy={0.3}
          r={0.8}
          stops={[
            [0, '#f3c594'],
            [0.5, '#a3672f'],
            [1, '#4d2709'],
          ]}
        />
      </>
    }
  >
    <GroundShadow id={ID_PREFIX} y={67} rx={30} />
    <ellipse cx={SEAL.x} cy={SEAL.y} rx="38" ry="32" fill={`url(#${ID_PREFIX}-aura)`} />

    <g stroke="#241003" strokeWidth="0.4">
      <path d="M36 44H44C43.6 50 45.6 54 49 58.6H31C34.4 54 36.4 50 36 44Z" fill={`url(#${ID_PREFIX}-bronze)`} />
      <path
        d="M34.4 51.2C37 52.4 43 52.4 45.6 51.2V53.6C43 54.8 37 54.8 34.4 53.6Z"
        fill={`url(#${ID_PREFIX}-bronze)`}
      />
      <path d="M27.6 58C34 60 46 60 52.4 58V62.4C46 64.2 34 64.2 27.6 62.4Z" fill={`url(#${ID_PREFIX}-bronze)`} />
      <path d="M20.4 62C30 65 50 65 59.6 62V67C50 70.2 30 70.2 20.4 67Z" fill={`url(#${ID_PREFIX}-bronze)`} />
      <path d="M21.6 36A19 19 0 0 0 58.4 36L55 34.6A15.4 15.4 0 0 1 25 34.6Z" fill={`url(#${ID_PREFIX}-bronze)`} />
    </g>
    <path
      d="M20.6 62.8C30 65.8 50 65.8 59.4 62.8M27.8 58.8C34 60.8 46 60.8 52.2 58.8M22.8 36.4A17.6 17.6 0 0 0 57.2 36.4"
      fill="none"
      stroke="#ffe2bb"
      strokeWidth="0.5"
      opacity="0.75"
    />

    <circle
      cx={SEAL.x}
      cy={SEAL.y}
      r="22"
      fill="none"
      stroke="#f1d27a"
      strokeWidth="0.8"
      strokeDasharray="0.1 2.2"
      strokeLinecap="round"
    />
    {DAY_DOTS.map(({ day, x, y }) => (
      <g key={day} transform={`translate(${x} ${y})`}>
        <circle cx="0.2" cy="0.5" r={day === 6 ? 3.2 : 2.2} fill="#140802" opacity="0.6" />
        <circle
          r={day === 6 ? 3 : 2}
          fill={day === 6 ? `url(#${ID_PREFIX}-face)` : `url(#${ID_PREFIX}-pip)`}
          stroke={day === 6 ? '#fff1b8' : '#e9b075'}
          strokeWidth="0.4"
        />
      </g>
    ))}

    <g transform={`translate(${SEAL.x} ${SEAL.y})`}>
      <circle cx="0.8" cy="1.8" r="14.4" fill="#140802" opacity="0.55" />
      <circle r="14" fill={`url(#${ID_PREFIX}-rim)`} />
      <circle r="13.1" fill="none" stroke="#7a4a0c" strokeWidth="1.2" strokeDasharray="0.6 1.1" opacity="0.6" />
      <circle r="11.8" fill={`url(#${ID_PREFIX}-face)`} />
      <circle r="9.8" fill="none" stroke="#8a560f" strokeWidth="0.6" />
      <circle cx="0.3" cy="0.5" r="9.8" fill="none" stroke="#fff6cf" strokeWidth="0.4" opacity="0.7" />
      <g textAnchor="middle" fontFamily="var(--font-display)" fontSize="15" fontWeight="800">
        <text x="0.4" y="5.9" fill="#fff6cf">
          7
        </text>
        <text y="5.3" fill="#6b3f08">
          7
        </text>
      </g>
      <path d="M-10.4-1.8A10.6 10.6 0 0 1 1.6-10.4 13.4 13.4 0 0 0-10.4-1.8Z" fill="#fffdf0" opacity="0.75" />
    </g>
  </Drawing>
)
