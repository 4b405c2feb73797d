import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { RANK_ORDER } from '../engine/rules/cards'
import { PICTURE_DENSITY } from './cardPictures'
import { stillMoment } from './pictureFrom'
import type { SuitLetter } from './suitLetters'
import { TableCard } from './TableCard'

const SUITS: readonly SuitLetter[] = ['S', 'H', 'D', 'C']
let prepared: Promise<void> | undefined

/**
 * Converts all cards to images while the browser is idle, so that they can be dealt quickly later. Pages that lead to a
 * game table call this function. Only the first call has an effect.
 */
export function prepareCardPictures(): Promise<void> {
  prepared ??= window.devicePixelRatio < PICTURE_DENSITY ? Promise.resolve() : drawDeck()
  return prepared
}

async function drawDeck(): Promise<void> {
  const cards = [
    <TableCard key="back" back width={50} />,
    ...RANK_ORDER.flatMap((rank) =>
      SUITS.map((suit) => <TableCard key={rank + suit} rank={rank} suit={suit} width={50} />),
    ),
  ]
  const root = createRoot(document.createElement('div'))
  for (const card of cards) {
    await stillMoment()
    flushSync(() => root.render(card))
  }
  root.unmount()
}
