/** A leaf that points outwards, from one radius to the next. */
const leaf = (from: number, to: number, half: number) => {
  const middle = from + (to - from) * 0.55
  return `M0 ${-from}C${half} ${-from - 4} ${half} ${-middle} 0 ${-to}C${-half} ${-middle} ${-half} ${-from - 4} 0 ${-from}Z`
}

type RingProps = { count: number; d: string; filled?: boolean; offset?: number }

const Ring = ({ count, d, filled = false, offset = 0 }: RingProps) => (
  <g fill={filled ? 'currentColor' : 'none'}>
    {Array.from({ length: count }, (_, place) => {
      const turn = ((place + offset) * 360) / count
      return <path key={turn} d={d} transform={`rotate(${turn})`} />
    })}
  </g>
)

/** What is painted with rice paste on a Bengali threshold when guests are expected. 400 across, around (0, 0). */
export const Alpona = () => (
  <g stroke="currentColor" strokeWidth={1.6} strokeLinecap="round" strokeLinejoin="round" fill="none">
    <Ring count={8} d={leaf(7, 36, 10)} filled />
    <circle r={42} />
    <circle r={46.5} strokeWidth={0.8} />
    <Ring count={16} d={leaf(50, 84, 9)} />
    <Ring count={16} d={leaf(56, 74, 3.4)} filled />
    <Ring count={16} d="M0-88m-2.400 0a2.400 2.400 0 1 0 4.800 0a2.400 2.400 0 1 0-4.800 0" filled offset={0.5} />
    <circle r={96} strokeWidth={2.4} />
    <circle r={101} strokeWidth={0.8} />
    {/* Waves of a shell, each with a bud. */}
    <Ring count={16} d="M-20.200-101.500C-18-128 18-128 20.200-101.500" />
    <Ring count={16} d={leaf(106, 118, 4)} filled />
    <Ring count={16} d={leaf(122, 150, 8)} offset={0.5} />
    <Ring count={16} d={leaf(128, 142, 2.8)} filled offset={0.5} />
    {/* A vine that curls to both sides of each leaf. */}
    <Ring
      count={16}
      d="M0-124C3-140 14-150 20-146C25-142 20-135 15-138M0-124C-3-140-14-150-20-146C-25-142-20-135-15-138"
    />
    <Ring count={16} d="M0-146V-162M0-168m-2 0a2 2 0 1 0 4 0a2 2 0 1 0-4 0" />
    <circle r={178} strokeWidth={1.2} />
    <Ring count={48} d={leaf(182, 194, 3.6)} filled />
  </g>
)
