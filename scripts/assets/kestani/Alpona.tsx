/** Returns the SVG coordinates of a point after rotating it around the centre. */
type PointWriter = (x: number, y: number) => string
type ShapeWriter = (at: PointWriter) => string

/** A leaf that points outwards, between two radii. */
const leaf =
  (from: number, to: number, half: number): ShapeWriter =>
  (at) => {
    const middle = from + (to - from) * 0.55
    const side = (x: number) => [at(x, -from - 4), at(x, -middle)]
    const [rightControls, leftControls] = [side(half), side(-half)]
    return `M${at(0, -from)}C${rightControls[0]} ${rightControls[1]} ${at(0, -to)}C${leftControls[1]} ${leftControls[0]} ${at(0, -from)}Z`
  }

const dot =
  (radius: number, y: number): ShapeWriter =>
  (at) => {
    const half = `A${radius} ${radius} 0 1 0 `
    return `M${at(-radius, y)}${half}${at(radius, y)}${half}${at(-radius, y)}`
  }

/** A path through the given points. Each point is preceded by its two control points. */
const curves =
  (start: readonly [number, number], ...rest: (readonly [number, number])[]): ShapeWriter =>
  (at) =>
    `M${at(...start)}C${rest.map((point) => at(...point)).join(' ')}`

const at =
  (degrees: number): PointWriter =>
  (x, y) => {
    const turn = (degrees * Math.PI) / 180
    const rounded = (value: number) => String(Math.round(10 * value) / 10)
    return `${rounded(x * Math.cos(turn) - y * Math.sin(turn))} ${rounded(x * Math.sin(turn) + y * Math.cos(turn))}`
  }

type RingProps = { count: number; shapes: ShapeWriter[]; filled?: boolean; offset?: number }

/**
 * Draws `count` copies of the shapes around the centre. They form a single path, because browsers need time to style
 * every element of a page.
 */
const Ring = ({ count, shapes, filled = false, offset = 0 }: RingProps) => {
  const pointWriters = Array.from({ length: count }, (_, index) => at(((index + offset) * 360) / count))
  return (
    <path
      fill={filled ? 'currentColor' : 'none'}
      d={pointWriters.flatMap((turn) => shapes.map((draw) => draw(turn))).join('')}
    />
  )
}

const VINE: readonly (readonly [number, number])[] = [
  [3, -140],
  [14, -150],
  [20, -146],
  [25, -142],
  [20, -135],
  [15, -138],
]

/**
 * A Bengali alpona: an ornament painted with rice paste on the doorstep to welcome guests. It is 400 units wide, with
 * its centre at the origin.
 */
export const Alpona = () => (
  <g stroke="currentColor" strokeWidth={1.6} strokeLinecap="round" strokeLinejoin="round" fill="none">
    <Ring count={8} shapes={[leaf(7, 36, 10)]} filled />
    <circle r={42} />
    <circle r={46.5} strokeWidth={0.8} />
    <Ring count={16} shapes={[leaf(50, 84, 9)]} />
    <Ring count={16} shapes={[leaf(56, 74, 3.4)]} filled />
    <Ring count={16} shapes={[dot(2.4, -88)]} filled offset={0.5} />
    <circle r={96} strokeWidth={2.4} />
    <circle r={101} strokeWidth={0.8} />
    {/* Shell-shaped arcs, each with a bud. */}
    <Ring count={16} shapes={[curves([-20.2, -101.5], [-18, -128], [18, -128], [20.2, -101.5])]} />
    <Ring count={16} shapes={[leaf(106, 118, 4)]} filled />
    <Ring count={16} shapes={[leaf(122, 150, 8)]} offset={0.5} />
    <Ring count={16} shapes={[leaf(128, 142, 2.8)]} filled offset={0.5} />
    {/* A vine that curls on both sides of each leaf. */}
    <Ring
      count={16}
      shapes={[curves([0, -124], ...VINE), curves([0, -124], ...VINE.map(([x, y]) => [-x, y] as const))]}
    />
    <Ring count={16} shapes={[(at) => `M${at(0, -146)}L${at(0, -162)}`, dot(2, -168)]} />
    <circle r={178} strokeWidth={1.2} />
    <Ring count={48} shapes={[leaf(182, 194, 3.6)]} filled />
  </g>
)
