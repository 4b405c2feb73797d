/*
 * Draws a division's id as a badge and passes its colour to the stylesheet through a CSS variable,
 * which the ladder and the rank card also set on their own elements.
 */
import type { CSSProperties } from 'react'
import type { RankedDivision } from './rankedDivisions'
import './DivisionBadge.css'

/** Returns the division's colour as the CSS variable `--division`. */
export function divisionColour({ colour }: RankedDivision): CSSProperties {
  // CSSProperties has no keys for custom properties, so the type check would reject this object if
  // it were returned directly.
  const variables: Record<`--${string}`, string> = { '--division': colour }
  return variables
}

export const DivisionBadge = ({ division, size = 'md' }: { division: RankedDivision; size?: 'sm' | 'md' }) => (
  <span
    className="division-badge"
    data-size={size}
    style={divisionColour(division)}
    data-testid={`division-badge-${division.id}`}
  >
    {division.id}
  </span>
)
