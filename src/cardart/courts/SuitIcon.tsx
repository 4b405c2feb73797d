import { SUIT_PATHS } from '../faces/suitPaths'
import { toSuitLetter } from '../suitLetters'
import type { SuitArt } from './courtArt'

interface SuitIconProps {
  suit: SuitArt
  x?: number
  y?: number
  /** Size of the symbol, given as the font size of an equally high letter. */
  size: number
  opacity?: number
}

/**
 * The symbol of a suit, drawn as a path. A text character would depend on the device's fonts. Some fonts do not contain
 * the character, and others show an emoji.
 */
export function SuitIcon({ suit, x = 0, y = 0, size, opacity }: SuitIconProps) {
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
