import { LaidCard } from './LaidCard'

/** The three cards that a beginner has to know, with what they count. */
const LESSON = [
  { rank: '9', suit: 'S', points: 20, x: 78, y: 92, turn: -11, width: 84 },
  { rank: 'A', suit: 'D', points: 11, x: 242, y: 92, turn: 11, width: 84 },
  { rank: 'J', suit: 'H', points: 30, x: 160, y: 82, turn: 0, width: 98 },
] as const

export function LearnArt() {
  return (
    <>
      {LESSON.map(({ rank, suit, points, x, y, turn, width }) => (
        <g key={rank}>
          <LaidCard rank={rank} suit={suit} width={width} x={x} y={y} turn={turn} />
          <g transform={`translate(${x} ${y}) rotate(${turn}) translate(0 ${-width * 0.7})`}>
            <circle cy={2} r={19} opacity={0.4} />
            <circle r={18} fill="#123a2a" stroke="#f1d27a" strokeWidth={2.4} />
            <circle r={14.4} fill="none" stroke="#f1d27a" strokeWidth={0.8} opacity={0.6} />
            <text
              textAnchor="middle"
              dominantBaseline="central"
              fontFamily="Arial, sans-serif"
              fontSize={17}
              fontWeight={700}
              fill="#ffe9ac"
            >
              {points}
            </text>
          </g>
        </g>
      ))}
    </>
  )
}
