import type { CSSProperties } from 'react'
import type { PlayerTier } from '../career/playerTiers'

/** Returns a tier's colours as CSS variables: `--tier-start`, `--tier-mid`, `--tier-end`, `--tier-accent`. */
export function tierColours({ palette }: PlayerTier): CSSProperties {
  const variables: Record<`--${string}`, string> = {
    '--tier-start': palette.start,
    '--tier-mid': palette.mid,
    '--tier-end': palette.end,
    '--tier-accent': palette.accent,
  }
  return variables
}
