/** A trophy that nobody has won yet. The ids of its paints are its own, as fifty of them share a page. */
export const LockedMedallion = ({ id }: { id: string }) => {
  const [rim, fill] = [`k29-tc-${id}-rim`, `k29-tc-${id}-fill`]
  return (
    <svg className="medallion" viewBox="-50 -50 100 100" aria-hidden="true">
      <defs>
        <linearGradient id={rim} x2="0" y2="1">
          <stop stopColor="#c9c3b6" />
          <stop offset="1" stopColor="#575249" />
        </linearGradient>
        <radialGradient id={fill} cx=".38" cy=".28">
          <stop stopColor="#6d675b" />
          <stop offset="1" stopColor="#2b2722" />
        </radialGradient>
      </defs>
      <circle r="40" fill="none" stroke={`url(#${rim})`} strokeWidth="5" />
      <circle r="35" fill="none" stroke="#8d8778" />
      <circle r="31" fill={`url(#${fill})`} />
      <text y="13" textAnchor="middle" fontSize="38" fontWeight="700" fill="#d8d2c3">
        ?
      </text>
    </svg>
  )
}
