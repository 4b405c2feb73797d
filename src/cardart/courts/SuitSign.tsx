import { SUIT_PATHS } from '../faces/suitPaths'
import { toSuitLetter } from '../suitLetters'
import type { SuitArt } from './courtArt'

interface SuitSignProps {
  suit: SuitArt
  x?: number
  y?: number
  /** The sign is as large as a letter of this size. */
  size: number
  opacity?: number
}

/** The suit drawn, not written: a card is the same on devices whose typefaces lack the sign, or paint it as they like. */
export function SuitSign({ suit, x = 0, y = 0, size, opacity }: SuitSignProps) {
  const scale = Math.round(size * 6.6) / 1000
  return (
    <path
      d={SUIT_PATHS[toSuitLetter(suit.id)]}
      transform={`translate(${x} ${y}) scale(${scale})`}
      fill={suit.ink}
      opacity={opacity}
    />
  )
}
