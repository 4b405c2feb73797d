import { Fragment } from 'react'

const CARD_PATTERN = /((?:10|[JQKA987])[♠♥♦♣])/
const SUIT_NAMES: Readonly<Record<string, string>> = { '♠': 'spades', '♥': 'hearts', '♦': 'diamonds', '♣': 'clubs' }

/** Renders a sentence. Cards in the text, such as "J♠", are shown as small playing cards with an accessible name. */
export function CoachText({ text }: { text: string }) {
  return text.split(CARD_PATTERN).map((part, i) => {
    if (i % 2 === 0) return <Fragment key={i}>{part}</Fragment>
    const suit = SUIT_NAMES[part.slice(-1)]
    return (
      <span key={i} className="l304-card" data-suit={suit} role="img" aria-label={`${part.slice(0, -1)} of ${suit}`}>
        {part}
      </span>
    )
  })
}
