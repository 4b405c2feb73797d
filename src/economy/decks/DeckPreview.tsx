import type { ReactNode } from 'react'
import './DeckPreview.css'

/** Small preview of a deck: its felt with three cards. The parent element must set the deck's palette. */
export function DeckPreview({ initial }: { /** The product's initial on the middle card. */ initial: ReactNode }) {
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
