import { petalPath } from './petalPath'

const GOLD = 'var(--gold)'
const LIGHT_COLOUR = 'var(--gold-2)'
const DARK_COLOUR = 'var(--zoze-night)'

/** The outline of a cypress with a bent tip, a shape from Persian gardens and fabrics. Its foot is at (0, 0). */
const CYPRESS = 'M0 0C-15 -8 -17 -25 -8 -37C-3 -44 4 -47 12 -45C7 -42 6 -38 9 -32C15 -20 12 -6 0 0Z'
const VEIN = 'M0 -3C-5 -14 -5 -26 2 -36'

const RINGS = {
  outer: petalPath(16, 176, 198),
  field: petalPath(16, 166, 187),
  inner: petalPath(16, 96, 110),
  heart: petalPath(16, 86, 98),
  pendant: petalPath(6, 18, 30),
}

/** The sun medallion of Persian carpets and book covers, about 400 units wide. */
export function Shamsa() {
  return (
    <g>
      <path d={RINGS.outer} fill="none" stroke={GOLD} strokeWidth={1.4} opacity={0.75} />
      <path
        d={RINGS.field}
        fill={DARK_COLOUR}
        fillOpacity={0.62}
        stroke={LIGHT_COLOUR}
        strokeWidth={1.6}
        strokeOpacity={0.7}
      />
      {Array.from({ length: 16 }, (_, i) => (
        <g key={i} transform={`rotate(${i * 22.5 + 11.25}) translate(0 -116)`}>
          <path
            d={CYPRESS}
            fill={GOLD}
            fillOpacity={0.42}
            stroke={LIGHT_COLOUR}
            strokeWidth={0.9}
            strokeOpacity={0.75}
          />
          <path d={VEIN} fill="none" stroke={DARK_COLOUR} strokeWidth={1.4} opacity={0.7} />
        </g>
      ))}
      <path d={RINGS.inner} fill="none" stroke={GOLD} strokeWidth={1.2} opacity={0.7} />
      <path d={RINGS.heart} fill="var(--zoze-felt-2)" stroke={LIGHT_COLOUR} strokeWidth={1.4} strokeOpacity={0.75} />
    </g>
  )
}

/** The ornament above and below the medallion. */
export function Pendant() {
  return (
    <g>
      <path d="M-46 0H-26M26 0H46" stroke={GOLD} strokeWidth={1.4} opacity={0.7} />
      <path
        d={RINGS.pendant}
        fill={DARK_COLOUR}
        fillOpacity={0.62}
        stroke={LIGHT_COLOUR}
        strokeWidth={1.4}
        strokeOpacity={0.7}
      />
      <circle r={8} fill={GOLD} fillOpacity={0.5} />
    </g>
  )
}
