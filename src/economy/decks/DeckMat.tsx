import type { ReactNode } from 'react'
import './DeckMat.css'

/** A deck in small: its felt with three of its cards. Stands in an element that carries the deck's palette. */
export function DeckMat({ initial }: { /** The product's letter on the middle card. */ initial: ReactNode }) {
  return (
    <div className="deck-mat" aria-hidden="true">
      <i />
      <i />
      <i>
        <b>{initial}</b>
      </i>
    </div>
  )
}
