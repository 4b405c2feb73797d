/*
 * Composes the general link picture as a string: card backs, a round medallion with the logo over
 * their lower part, and the game's name at the right. The `felt` and `bright` paints come from the
 * definitions that `svg` adds, whereas `lattice` is defined in the drawing itself, so the card
 * markup works only inside it.
 */
import { fullLogo, svg } from './logo'

/** Four card backs as a fan behind the logo. */
const cards = [-30, -10, 10, 30]
  .map(
    (angle) => `<g transform="translate(296 470) rotate(${angle})">
      <rect x="-92" y="-372" width="184" height="260" rx="16" fill="#0a2a1f" stroke="#c9962f" stroke-width="2"/>
      <rect x="-81" y="-361" width="162" height="238" rx="9" fill="url(#lattice)" stroke="#c9962f" stroke-opacity=".5"/>
    </g>`,
  )
  .join('')

/**
 * The last argument replaces the default 512-unit `viewBox`, so one unit is one pixel here. The
 * logo's point (256, 266) lands on the medallion's centre, (296, 372).
 */
export const shareCard = svg(
  1200,
  630,
  `<defs><pattern id="lattice" width="26" height="26" patternUnits="userSpaceOnUse"><path d="M13 0 26 13 13 26 0 13Z" fill="none" stroke="#c9962f" stroke-opacity=".3"/><circle cx="13" cy="13" r="1.6" fill="#c9962f" fill-opacity=".45"/></pattern></defs>
  <rect width="1200" height="630" fill="url(#felt)"/>
  ${cards}
  <circle cx="296" cy="372" r="166" fill="#06241a" stroke="#e5bd5c" stroke-width="3"/>
  <circle cx="296" cy="372" r="156" fill="url(#felt)" stroke="#c9962f" stroke-opacity=".6"/>
  <g transform="translate(296 372) scale(.66) translate(-256 -266)">${fullLogo}</g>
  <g font-family="Cinzel" text-anchor="middle">
    <text x="856" y="292" font-weight="900" font-size="84" letter-spacing="7" fill="url(#bright)">VELMORA</text>
    <text x="859" y="384" font-weight="900" font-size="84" letter-spacing="12" fill="url(#bright)">304</text>
    <path d="M706 430h130M876 430h130" stroke="#c9962f" stroke-width="2"/><path d="m856 422 8 8-8 8-8-8Z" fill="#f1d27a"/>
    <text x="856" y="480" font-weight="600" font-size="27" letter-spacing="1.5" fill="#f6efdc">The partnership card game</text>
  </g>`,
  '0 0 1200 630',
)
