/*
 * Shows a fixed set of cards whose amount and position change by button, with test ids to drive
 * and observe it. `visibleCards` decides which groups are mounted, and `moves` feeds the transform
 * of every card. A move changes only inline styles, and the CSS transition does the animation. The
 * marker "Deck ready" appears once `prepareCardImages` has resolved, but the buttons work before
 * that too.
 */
import { type CSSProperties, useEffect, useState } from 'react'
import { RANK_ORDER, type Rank } from '../../engine/rules/cards'
import { prepareCardImages } from '../prepareCardPictures'
import type { SuitLetter } from '../suitLetters'
import { TableCard } from '../TableCard'

/**
 * The suits repeat in the order S, H, D, C, so the fifth card is a spade again. The cast is needed
 * because indexing a string gives the type `string`.
 */
const HAND_CARDS: readonly (readonly [Rank, SuitLetter])[] = RANK_ORDER.map((rank, i) => [
  rank,
  'SHDC'[i % 4] as SuitLetter,
])
/**
 * The rank alone is the React key of these cards, so each rank may occur only once.
 */
const TRICK_CARDS: readonly (readonly [Rank, SuitLetter])[] = [
  ['K', 'S'],
  ['Q', 'S'],
  ['J', 'D'],
  ['10', 'S'],
]
/**
 * 'table' includes the hand, which is hidden only for 'nothing'.
 */
type VisibleCards = 'nothing' | 'hand' | 'table'
/**
 * Each number is both the React key and the place in a grid of two rows with twelve cards.
 */
const CLOSED = Array.from({ length: 24 }, (_, i) => i)

/**
 * A table for performance measurements, with as many cards as are visible at once in a hand of 304. The button "Hand"
 * shows the player's cards, "Deal" shows the cards on the table, and "Move" moves all cards.
 */
export function BenchmarkTable() {
  const [visibleCards, setVisibleCards] = useState<VisibleCards>('nothing')
  // Only odd or even matters: odd counts shift the cards, and even counts bring them back.
  const [moves, setMoves] = useState(0)
  const [ready, setReady] = useState(false)
  useEffect(() => {
    prepareCardImages().then(() => setReady(true))
  }, [])
  // Closed card 13 starts at x = 20 + 58 = 78 and y = 40 + 84 = 124, turned by 3 degrees. After an
  // odd number of moves it is at 138 and 148, turned by 11.
  const positionStyle = (x: number, y: number, turn: number): CSSProperties => ({
    position: 'absolute',
    left: 0,
    top: 0,
    transition: 'transform 600ms ease-in-out',
    transform: `translate(${x + (moves % 2) * 60}px, ${y + (moves % 2) * 24}px) rotate(${turn + (moves % 2) * 8}deg)`,
  })
  // "Deal" switches between 'table' and 'nothing', so a second press removes the hand as well.
  return (
    <main style={{ position: 'relative', height: '100vh', overflow: 'hidden', background: '#0a3a26' }}>
      <button type="button" data-testid="rehearsal-hand" onClick={() => setVisibleCards('hand')}>
        Hand
      </button>
      <button
        type="button"
        data-testid="rehearsal-deal"
        onClick={() => setVisibleCards(visibleCards === 'table' ? 'nothing' : 'table')}
      >
        Deal
      </button>
      <button type="button" data-testid="rehearsal-move" onClick={() => setMoves(moves + 1)}>
        Move
      </button>
      {ready && <span data-testid="rehearsal-ready">Deck ready</span>}
      {visibleCards === 'table' && (
        <div data-testid="rehearsal-table">
          {CLOSED.map((i) => (
            <div key={i} style={positionStyle(20 + (i % 12) * 58, 40 + Math.floor(i / 12) * 84, i % 5)}>
              <TableCard back width={51} />
            </div>
          ))}
          {TRICK_CARDS.map(([rank, suit], i) => (
            <div key={rank} style={positionStyle(240 + i * 70, 205, i * 3)}>
              <TableCard rank={rank} suit={suit} width={61} />
            </div>
          ))}
        </div>
      )}
      {visibleCards !== 'nothing' &&
        HAND_CARDS.map(([rank, suit], i) => (
          <div key={rank} style={positionStyle(60 + i * 72, 290, (i - 4) * 4)}>
            <TableCard rank={rank} suit={suit} width={106} />
          </div>
        ))}
    </main>
  )
}
