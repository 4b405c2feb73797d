/*
 * Draws a fixed number of decorative pieces, each with a random place, size, colour and timing as
 * inline style. The movement itself is left to the style sheet.
 */
import { type CSSProperties, useState } from 'react'
import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import './SummaryConfetti.css'

const COLOURS = ['#f1d27a', '#c9962f', '#8a6418', '#fff5d8', '#5aa8ff']
const PIECES = 60

/**
 * The result can equal `min` but stays below `max`.
 */
const between = (min: number, max: number) => min + Math.random() * (max - min)

/**
 * React adds px to the numeric width and height but no unit to custom properties, so those are
 * complete strings.
 */
function newPiece(): CSSProperties & Record<`--${string}`, string> {
  return {
    left: `${between(0, 100)}%`,
    width: between(5, 11),
    height: between(10, 18),
    background: COLOURS[Math.floor(Math.random() * COLOURS.length)],
    animationDuration: `${between(4, 9)}s`,
    animationDelay: `${between(0, 6)}s`,
    '--ms-turn': `${between(0, 360)}deg`,
    '--ms-opacity': String(between(0.4, 0.9)),
  }
}

/** Confetti behind the page, for as long as it is open. `isFaint` makes it easier to read the text. */
export function SummaryConfetti({ isFaint, className }: { isFaint: boolean; className?: string }) {
  // The initializer keeps the pieces for as long as the component is mounted; creating them during
  // each render would make them jump whenever `isFaint` changes. The motion preference is also
  // read only at this point.
  const [pieces] = useState(() => (prefersReducedMotion() ? [] : Array.from({ length: PIECES }, newPiece)))
  return (
    <div className={className ? `ms-confetti ${className}` : 'ms-confetti'} data-faint={isFaint} aria-hidden="true">
      {pieces.map((piece, index) => (
        <i key={index} style={piece} />
      ))}
    </div>
  )
}
