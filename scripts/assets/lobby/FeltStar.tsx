import { feltStarPath } from '../../../src/cardart/felt/feltStarPath'

const STAR = feltStarPath(150, 84, 14)

/** The star on the table's felt, as a faint background ornament. */
export const FeltStar = () => (
  <g transform="translate(160 86)" fill="none" stroke="#f1d27a">
    <path d={STAR} fill="#f1d27a" fillOpacity={0.16} strokeWidth={0.6} strokeOpacity={0.35} />
    <circle r={126} strokeWidth={1} opacity={0.22} />
    <circle r={166} strokeWidth={1} strokeDasharray="5 6" opacity={0.3} />
  </g>
)
