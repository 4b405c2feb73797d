import { LaidCard } from './LaidCard'

const HAND = [
  { rank: 'A', suit: 'C' },
  { rank: 'K', suit: 'H' },
  { rank: 'J', suit: 'S' },
  { rank: '9', suit: 'D' },
  { rank: 'Q', suit: 'C' },
] as const

const REACH = 226

/** A hand of cards, held up and ready to be played. */
export function QuickPlayArt() {
  return (
    <g>
      {HAND.map(({ rank, suit }, place) => {
        const turn = (place - 2) * 11
        const angle = (turn * Math.PI) / 180
        return (
          <LaidCard
            key={rank}
            rank={rank}
            suit={suit}
            width={92}
            x={160 + REACH * Math.sin(angle)}
            y={322 - REACH * Math.cos(angle)}
            turn={turn}
          />
        )
      })}
    </g>
  )
}
