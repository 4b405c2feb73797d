import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { RANK_ORDER } from '../engine/rules/cards'
import { whenIdle } from './cardPictures'
import type { SuitLetter } from './suitLetters'
import { TableCard } from './TableCard'

const SUITS: readonly SuitLetter[] = ['S', 'H', 'D', 'C']
let begun = false

/**
 * Draws the deck out of sight, a card at a time while the browser has nothing to do, so that a deal at the table costs
 * next to nothing. Call it from any page that leads to a table.
 */
export function prepareCardPictures(): void {
  if (begun || window.devicePixelRatio < 1.5) return
  begun = true
  const cards = [
    <TableCard key="back" back width={50} />,
    ...RANK_ORDER.flatMap((rank) =>
      SUITS.map((suit) => <TableCard key={rank + suit} rank={rank} suit={suit} width={50} />),
    ),
  ]
  const root = createRoot(document.createElement('div'))
  const drawNext = () => {
    const card = cards.shift()
    if (!card) return root.unmount()
    flushSync(() => root.render(card))
    whenIdle(drawNext)
  }
  whenIdle(drawNext)
}
