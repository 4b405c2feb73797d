/** A polished stone in a metal ring, with its glint. */
export function Cabochon({ y, gem, metal, oval }: { y: number; gem: string; metal: string; oval?: boolean }) {
  const [rx, ry] = oval ? [22, 14] : [14, 14]
  return (
    <g transform={`translate(0 ${y})`}>
      <ellipse rx={rx} ry={ry} fill={gem} fillOpacity={0.95} stroke={metal} strokeWidth={1.6} />
      <ellipse cx={oval ? -6 : -4} cy={-4} rx={oval ? 10 : 6} ry={6} fill="#fff" opacity={0.55} />
    </g>
  )
}
