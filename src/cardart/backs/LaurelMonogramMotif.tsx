/*
 * Draws a medallion framed by two leafy branches, with a small ornament at the top and a monogram
 * in the middle. The leaf positions are computed once at module load as SVG transforms, and each
 * one places the same leaf path. The transform also serves as the React key, which works because
 * all twelve are different.
 */
import { cardBackFill } from './cardBackDefs'
import { Medallion } from './Medallion'
import { Monogram } from './Monogram'
import type { MotifProps } from './motifProps'

/**
 * Pointed at y = 22 and round at y = -22, centred on the origin so that it turns about its own
 * middle.
 */
const LEAF = 'M0 22C-4 9-11.500 1-11.500-11C-11.500-18-6.500-22 0-22C6.500-22 11.500-18 11.500-11C11.500 1 4 9 0 22Z'

/** SVG transforms that place the leaves: two branches of six leaves, which cross at the top of the medallion. */
const LAUREL_LEAVES: readonly string[] = [-1, 1].flatMap((side) =>
  Array.from({ length: 6 }, (_, k) => {
    // Runs from -130 to 40 degrees in steps of 34, where -90 is the top, so each branch starts
    // just past the top on the opposite side.
    const degrees = -130 + 34 * k
    const angle = (degrees * Math.PI) / 180
    const translation = `${(side * 178 * Math.cos(angle)).toFixed(2)} ${(178 * Math.sin(angle)).toFixed(2)}`
    // Adding 90 turns the round end of the leaf outwards. For side 1 and k = 0 the result is
    // "translate(-114.42 -136.36) rotate(-40)"; side -1 mirrors it by negating both x and the
    // rotation.
    return `translate(${translation}) rotate(${side * (degrees + 90)})`
  }),
)

/** Two curved twigs, one for each branch of leaves. */
const TWIGS = 'M-100.300-119.500A156 156 0 0 1 119.500 100.300M100.300-119.500A156 156 0 0 0-119.500 100.300'

export function LaurelMonogramMotif({ visual, detail }: MotifProps) {
  const metal = cardBackFill(visual, 'metal')
  return (
    <>
      <Medallion
        shape={{ kind: 'ellipse', outer: [170, 232], inner: [158, 220] }}
        ground={visual.palette.dark}
        groundOpacity={0.66}
        damask={cardBackFill(visual, 'damask')}
        damaskOpacity={0.75}
        metal={metal}
        detail={detail}
      />
      <path d={TWIGS} fill="none" stroke={metal} strokeWidth={2.4} strokeLinecap="round" opacity={0.85} />
      {LAUREL_LEAVES.map((transform) => (
        <g key={transform} transform={transform} opacity={0.92} stroke="#1a0f02">
          <path d={LEAF} fill={metal} strokeWidth={0.8} />
          {detail !== 'plain' && <path d="M0-18V18" strokeWidth={0.6} opacity={0.6} />}
        </g>
      ))}
      <g transform="translate(0 -180)">
        <path d="M-22 0L0-10L22 0L12 16L-12 16Z" fill={metal} stroke="#1a0f02" strokeWidth={1.2} />
        <path d="M-10 4L-16 18M10 4L16 18" stroke={metal} strokeWidth={2} />
      </g>
      <Monogram letter={[-20, 140, 2]} rule={[64, 90, 2]} numeral={[124, 56, 1.4]} metal={metal} />
    </>
  )
}
