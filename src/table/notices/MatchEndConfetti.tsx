/*
 * Renders decorative confetti from a fixed table, so each render gives the same picture. The
 * component only passes numbers on as CSS variables and leaves the look to the style sheet.
 */
import { prefixedVariables } from '../profile/prefixedVariables'
import { useCx } from '../profile/useCx'
import { useRuleProfile } from '../profile/useRuleProfile'

/**
 * The pieces of confetti, each with its position from the left in percent, its rotation in degrees and its delay in ms.
 */
const PIECE_POSITIONS = [
  [0, 8, 0],
  [15, 18, 140],
  [30, 4, 280],
  [45, 22, 60],
  [60, 12, 200],
  [75, 30, 20],
  [85, 16, 320],
  [10, 26, 160],
  [22.5, 10, 240],
  [37.5, 28, 80],
  [52.5, 14, 360],
  [67.5, 24, 100],
  [80, 6, 220],
  [17.5, 20, 380],
  [50, 32, 120],
  [65, 8, 260],
  [27.5, 18, 180],
  [72.5, 12, 40],
] as const

/**
 * The pieces take these in turn by index: 0 is a diamond, 1 a dot, 2 a strip and 3 a diamond
 * again.
 */
const SHAPES = ['diamond', 'dot', 'strip'] as const

export function MatchEndConfetti() {
  const cx = useCx()
  const { classPrefix } = useRuleProfile()
  return (
    <div className={cx('pt-confetti')} aria-hidden="true">
      {PIECE_POSITIONS.map(([left, rotation, delay], index) => {
        // Adds the units: the third piece, `[30, 4, 280]`, becomes `30%`, `4deg` and `280ms`.
        const style = prefixedVariables(classPrefix, {
          '--pt-confetti-left': `${left}%`,
          '--pt-confetti-sway': `${rotation}deg`,
          '--pt-confetti-delay': `${delay}ms`,
        })
        // The position from the left is also the key, so no two pieces may share it.
        return <i key={left} className={cx(`pt-confetti__${SHAPES[index % SHAPES.length]}`)} style={style} />
      })}
    </div>
  )
}
