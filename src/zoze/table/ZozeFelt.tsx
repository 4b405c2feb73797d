/*
 * Draws the table purely as decoration, hidden from screen readers. The main ornament is defined
 * once and then reused by its id, small in the four corners and larger in the middle.
 */
import { memo } from 'react'
import { Pendant, Shamsa } from '../brand/Shamsa'
import './ZozeFelt.css'

/**
 * The x and y of each corner. They are set on a nested svg because an SVG transform attribute
 * takes no percentages; overflow must be visible so that the ornament is not cut off there.
 */
const CORNERS = [
  ['0%', '0%'],
  ['100%', '0%'],
  ['0%', '100%'],
  ['100%', '100%'],
]

/** The table: a rail of inlaid wood around a felt with the pattern of a carpet. */
export const ZozeFelt = memo(function ZozeFelt() {
  // There are no props, so memo spares this drawing when the parent renders again.
  return (
    <div className="zoze-rail" aria-hidden="true" translate="no">
      <div className="zoze-felt">
        <svg className="zoze-felt__art" width="100%" height="100%">
          <defs>
            <g id="zoze-shamsa">
              <Shamsa />
            </g>
          </defs>
          {CORNERS.map(([x, y]) => (
            <svg key={x + y} x={x} y={y} overflow="visible">
              <use href="#zoze-shamsa" transform="scale(0.56) rotate(11.25)" opacity={0.72} />
            </svg>
          ))}
          <svg x="50%" y="50%" overflow="visible">
            <g transform="scale(0.66)">
              <use href="#zoze-shamsa" />
              <g transform="translate(-250 0)">
                <Pendant />
              </g>
              <g transform="translate(250 0)">
                <Pendant />
              </g>
            </g>
          </svg>
        </svg>
        <span className="zoze-felt__word zoze-persian" lang="fa">
          حکم
        </span>
        <div className="zoze-felt__light" />
      </div>
    </div>
  )
})
