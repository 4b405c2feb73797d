/*
 * Draws a crown of three arches in the fixed coordinates of the whole figure, so it takes no
 * position and only a group around it can move it. The paint order builds it up: a shifted shadow,
 * the arches, the velvet and ribs, then highlights, a flower and gems at the tips. The strip and
 * the sagging bands come after these and cover the feet of the arches.
 */
import type { SuitArt } from './courtArt'
import { curvedBand } from './engraving'
import { SuitGem } from './SuitGem'

/**
 * The arches stand side by side on y 36. Their tips at (32, 26), (50, 14) and (68, 26) determine
 * where the side gems and the flower sit, so move those along with a tip.
 */
const ARCHES =
  'M24 36C23.6 30.6 29.6 31 32 26C34.4 31 40.4 30.6 40 36ZM40 36C38.6 25 47.6 24 50 14C52.4 24 61.4 25 60 36Z' +
  'M60 36C59.6 30.6 65.6 31 68 26C70.4 31 76.4 30.6 76 36Z'

/* The velvet seen between the ribs of each arch. */
const VELVET =
  'M27 36C27 33.4 30.6 32.6 32 30C33.4 32.6 37 33.4 37 36ZM43.4 36C42.8 29 48.4 27 50 21C51.6 27 57.2 29 56.6 36ZM63 36C63 33.4 66.6 32.6 68 30C69.4 32.6 73 33.4 73 36Z'

export function QueenCrown({ suit, velvet }: { suit: SuitArt; velvet: string }) {
  const { accent, ink } = suit
  const gem = { suit, accent, ink }
  return (
    <>
      <path d={ARCHES} fill={ink} opacity={0.22} transform="translate(.5 1)" />
      <path d={ARCHES} fill={accent} stroke={ink} strokeWidth={0.4} />
      <path d={VELVET} fill={velvet} stroke={ink} strokeWidth={0.3} />
      <path d="M50 22V36M32 31V36M68 31V36" stroke={accent} strokeWidth={0.9} />
      <path
        d="M25.4 33.6C26 31.6 29 30.8 30.6 29M41.4 33C41.6 27 46.4 25 48.6 19.6M61.4 33.6C62 31.6 65 30.8 66.6 29"
        fill="none"
        stroke="#fff"
        strokeWidth={0.5}
        opacity={0.55}
      />
      <g transform="translate(50 10)">
        <g fill={accent} stroke={ink} strokeWidth={0.25} opacity={0.85}>
          {[0, 72, 144, 216, 288].map((turn) => (
            <ellipse key={turn} cy={-3.2} rx={1.1} ry={2} transform={`rotate(${turn})`} />
          ))}
        </g>
        <circle r={2.4} fill={ink} opacity={0.85} />
        <SuitGem {...gem} x={0} y={0} size={1.4} />
      </g>
      <SuitGem {...gem} x={32} y={26} size={1.3} />
      <SuitGem {...gem} x={68} y={26} size={1.3} />
      <path d="M24 35.8H76V38H24Z" fill={accent} />
      <path d={curvedBand(22, 78, 36, 4.5)} fill={ink} />
      <path d={curvedBand(22, 78, 36, 1.1)} fill={accent} opacity={0.8} />
      {[30, 40, 50, 60, 70].map((x) => (
        <circle key={x} cx={x} cy={x === 50 ? 39.4 : 39.1} r={x === 50 ? 0.95 : 0.7} fill={accent} />
      ))}
    </>
  )
}
