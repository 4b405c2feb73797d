import { SUIT_PATHS } from '../faces/suitPaths'
import { toSuitLetter } from '../suitLetters'
import type { SuitArt } from './courtArt'

interface SuitSignProps {
  suit: SuitArt
  x?: number
  y?: number
  /** Font size of a letter with the same height. */
  size: number
  opacity?: number
}

/**
 * The symbol of a suit, drawn as a path. As text it would depend on the device's fonts, some of which lack it or show
 * an emoji.
 */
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
