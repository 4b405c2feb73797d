/*
 * Draws a club's emblem as an inline SVG whose shape and hue are computed from the club's seed.
 * The hue and size reach the stylesheet as custom properties.
 */
import type { CSSProperties } from 'react'
import { type ClubEmblemGlyph, clubEmblemStyle } from './clubEmblemStyle'
import './ClubEmblem.css'

/**
 * The paths are drawn for the 24 by 24 view box below. The Record type demands a path for every
 * glyph, so a new glyph does not compile without one.
 */
const EMBLEM_PATHS: Record<ClubEmblemGlyph, string> = {
  shield: 'M12 2.2 20 5v6.2c0 5-3.2 8.7-8 10.6-4.8-1.9-8-5.6-8-10.6V5z',
  star: 'm12 2.4 2.9 6.2 6.7.8-5 4.6 1.4 6.7-6-3.4-6 3.4L7.4 14l-5-4.6 6.7-.8z',
  flame:
    'M12.6 2c.7 3.7 5.9 6 5.9 11.7A6.5 6.5 0 0 1 12 22a6.5 6.5 0 0 1-6.5-6.8c0-3 1.7-4.8 3-6.7.4 1.8 1.1 2.7 2.1 3.2.9-3 .6-6.5 2-9.7z',
  bars: 'M4 4.5h16v3.6H4zM4 10.2h16v3.6H4zM4 15.9h16v3.6H4z',
}

/**
 * CSSProperties does not know custom properties, so the two names are added here.
 */
type EmblemStyle = CSSProperties & Record<'--emblem-size' | '--emblem-hue', string | number>

/** A club's emblem. It has no accessible name, because the club's name is beside it. */
export function ClubEmblem({ seed, size = 44 }: { seed: string; size?: number }) {
  // For the seed "ab" the hash is 97 * 31 + 98 = 3105, which gives the hue 3105 % 360 = 225 and,
  // from 3105 >> 8 = 12, the glyph 12 % 4 = 0, a shield.
  const { hue, glyph } = clubEmblemStyle(seed)
  const style: EmblemStyle = { '--emblem-size': `${size}px`, '--emblem-hue': hue }
  return (
    <span className="club-emblem" style={style} aria-hidden="true" data-testid="club-emblem" data-emblem-seed={seed}>
      <svg viewBox="0 0 24 24" aria-hidden="true">
        <path d={EMBLEM_PATHS[glyph]} />
      </svg>
    </span>
  )
}
