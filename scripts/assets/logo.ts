/**
 * The logo of Velmora 304: a gold V with a spade between its arms, 512 units wide. All important parts are within 205
 * units of the centre, so that phones can crop the icon to any shape.
 */

// Each arm of the letter has two facets that meet at a ridge, and a cut end. The right arm mirrors the left one.
const OUTER_FACET = 'M106 118 161 142 256 294V358Z'
const INNER_FACET = 'M186 118 161 142 256 294V230Z'
const END_FACET = 'M106 118H186L161 142Z'
const MIRROR_ATTRIBUTE = 'transform="matrix(-1 0 0 1 512 0)"'

// The outline in the facet's own colour covers the gaps between facets, where the background would shine through.
const facet = (path: string, paint: string) =>
  `<path d="${path}" fill="url(#${paint})" stroke="url(#${paint})" stroke-width="1" stroke-linejoin="round"/>`

const letterMarkup = `
  <g filter="url(#lift)">
    <g ${MIRROR_ATTRIBUTE}>${facet(OUTER_FACET, 'dim')}${facet(INNER_FACET, 'bright')}${facet(END_FACET, 'end')}</g>
    ${facet(OUTER_FACET, 'lit')}${facet(INNER_FACET, 'mid')}${facet(END_FACET, 'end')}
  </g>`

const SPADE =
  'M0-34C6-20 30-8 30 11a14.5 14.5 0 0 1-25 10c1 8 4 13 10 16h-30c6-3 9-8 10-16a14.5 14.5 0 0 1-25-10C-30-8-6-20 0-34Z'
const spade = `<path d="${SPADE}" transform="translate(256 151) scale(.92)" fill="#fff4d6"/>`

const linearGradientDef = (id: string, from: string, to: string) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`

const SVG_DEFS = `
  ${linearGradientDef('lit', '#ffe7a0', '#dba13e')}${linearGradientDef('mid', '#bd842a', '#8f5f19')}
  ${linearGradientDef('bright', '#fff3c9', '#eec262')}${linearGradientDef('dim', '#a26e1e', '#6a430e')}${linearGradientDef('end', '#fffbe9', '#fdeebb')}
  <radialGradient id="felt" cx=".5" cy=".4" r=".74"><stop stop-color="#1d6f4d"/><stop offset=".5" stop-color="#0d4230"/><stop offset="1" stop-color="#041910"/></radialGradient>
  <filter id="lift" x="-20%" y="-20%" width="140%" height="150%"><feDropShadow dx="0" dy="7" stdDeviation="8" flood-color="#010805" flood-opacity=".55"/></filter>`

const scaleAroundCentre = (scale: number, centreY: number, drawing: string) =>
  `<g transform="translate(256 256) scale(${scale}) translate(-256 ${-centreY})">${drawing}</g>`

/** The complete logo, for sizes at which its number is legible. */
export const fullLogo = `${letterMarkup}${spade}
  <text x="259" y="424" text-anchor="middle" font-family="Cinzel" font-weight="900" font-size="65" letter-spacing="6" fill="url(#bright)">304</text>`

export const letterAndSpade = scaleAroundCentre(1.15, 216, letterMarkup + spade)

/** The letter only, for the smallest icons. */
export const letterAlone = scaleAroundCentre(1.42, 236, letterMarkup)

/** The letter as a single flat shape, for icons of which only the outline is used. */
export const flatLetter = scaleAroundCentre(1.5, 238, '<path d="M106 118h80l70 112 70-112h80L256 358Z" fill="#fff"/>')

export const felt = '<rect width="512" height="512" fill="url(#felt)"/>'
export const roundedFelt = '<rect width="512" height="512" rx="112" fill="url(#felt)"/>'

export const svg = (width: number, height: number, drawing: string, viewBox = '0 0 512 512') =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${viewBox}"><defs>${SVG_DEFS}</defs>${drawing}</svg>`
