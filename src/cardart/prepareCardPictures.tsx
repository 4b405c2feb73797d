import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { RANK_ORDER } from '../engine/rules/cards'
import { MIN_PIXEL_DENSITY } from './cardImages'
import { whenTableIdle } from './imageFromShapes'
import type { SuitLetter } from './suitLetters'
import { TableCard } from './TableCard'

const SUITS: readonly SuitLetter[] = ['S', 'H', 'D', 'C']
let preparedPictures: Promise<void> | undefined

/**
 * Converts all cards to images while the browser is idle, so that they can be dealt quickly later. Pages that lead to a
 * game table call this function. Only the first call has an effect.
 */
export function prepareCardImages(): Promise<void> {
  preparedPictures ??= window.devicePixelRatio < MIN_PIXEL_DENSITY ? Promise.resolve() : renderDeck()
  return preparedPictures
}

async function renderDeck(): Promise<void> {
  const cards = [
    <TableCard key="back" back width={50} />,
    ...RANK_ORDER.flatMap((rank) =>
      SUITS.map((suit) => <TableCard key={rank + suit} rank={rank} suit={suit} width={50} />),
    ),
  ]
  const root = createRoot(document.createElement('div'))
  for (const card of cards) {
    await whenTableIdle()
    flushSync(() => root.render(card))
  }
  root.unmount()
}
