/*
 * Holds both sides of the shared card paints: functions that return references such as
 * `url(#tc-gold)`, and the markup that defines those ids. Only the text of the id connects the
 * two, so a renamed paint must change in the type and in the markup. `installCardFaceDefs` passes
 * the markup to `installSvgDefs`, and a shape whose id is not in the page gets no paint.
 */
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from '../cardBox'
import { isRedSuitLetter, type SuitLetter } from '../suitLetters'
import { damaskPattern, installSvgDefs, linearGradient, radialGradient } from '../svgDefs'

/**
 * Each name here has a definition in `cardFaceDefs` with `tc-` in front. The compiler checks the
 * names that callers pass, but not that the markup defines them. `tc-fibre-noise` is not listed,
 * because it is a filter inside the fibre pattern and cannot serve as a fill.
 */
export type CardFaceFill =
  | 'face'
  | 'face-spot'
  | 'gold'
  | 'red'
  | 'black'
  | 'emerald'
  | 'sapphire'
  | 'damask'
  | 'back-shine'
  | 'back-shadow'
  | 'fibre'
  | 'gild-edge'
  | 'red-metal'
  | 'black-metal'

export function cardFaceFill(name: CardFaceFill): string {
  return `url(#tc-${name})`
}

/**
 * Fill of the corner symbols, with three colour stops: `url(#tc-red)` for a red suit and
 * `url(#tc-black)` for the others.
 */
export function cornerSymbolFill(suit: SuitLetter): string {
  return cardFaceFill(isRedSuitLetter(suit) ? 'red' : 'black')
}

/**
 * Fill with five stops and a brighter top. The ace uses it for both colours, but `CardPips` only
 * for red suits.
 */
export function pipFill(suit: SuitLetter): string {
  return cardFaceFill(isRedSuitLetter(suit) ? 'red-metal' : 'black-metal')
}

/**
 * The fibre pattern and the rectangle inside it share this size. One tile therefore spans the
 * whole card box, and the noise does not repeat within a card.
 */
const CARD_SIZE = `width="${CARD_BOX_WIDTH}" height="${CARD_BOX_HEIGHT}"`

/** The SVG markup of the gradients and patterns of all card faces and of the default back. */
export const cardFaceDefs = () =>
  [
    linearGradient('tc-face', [
      [0, '#fffaf0'],
      [55, '#f4ecd8'],
      [100, '#e8dcb8'],
    ]),
    radialGradient('tc-face-spot', 30, 20, 80, [
      [0, '#fff', 0.55],
      [100, '#fff', 0],
    ]),
    linearGradient('tc-gold', [
      [0, '#fff6c8'],
      [20, '#ffe89a'],
      [55, '#b88324'],
      [85, '#7a4f12'],
      [100, '#3a2606'],
    ]),
    linearGradient('tc-red', [
      [0, '#c93040'],
      [50, '#8a0a18'],
      [100, '#3a0008'],
    ]),
    linearGradient('tc-black', [
      [0, '#3a3a3a'],
      [50, '#0a0a0a'],
      [100, '#000'],
    ]),
    radialGradient('tc-emerald', 50, 40, 80, [
      [0, '#1a7a4e'],
      [55, '#0a3a26'],
      [100, '#02110a'],
    ]),
    radialGradient('tc-sapphire', 50, 40, 80, [
      [0, '#1c4f8a'],
      [55, '#0a2855'],
      [100, '#02091a'],
    ]),
    damaskPattern('tc-damask', '#b88324', 0.5, 1, 0.4),
    radialGradient('tc-back-shine', 22, 20, 65, [
      [0, '#fff', 0.55],
      [42, '#fff', 0.12],
      [100, '#fff', 0],
    ]),
    radialGradient('tc-back-shadow', 84, 86, 72, [
      [0, '#000', 0.42],
      [55, '#000', 0.1],
      [100, '#000', 0],
    ]),
    '<filter id="tc-fibre-noise" color-interpolation-filters="sRGB" x="0" y="0" width="1" height="1">',
    '<feTurbulence type="fractalNoise" baseFrequency="0.92" numOctaves="2" stitchTiles="stitch"/>',
    '<feColorMatrix values="0 0 0 0 0.55  0 0 0 0 0.40  0 0 0 0 0.18  0 0 0 0.40 0"/></filter>',
    `<pattern id="tc-fibre" ${CARD_SIZE} patternUnits="userSpaceOnUse">`,
    `<rect ${CARD_SIZE} filter="url(#tc-fibre-noise)"/></pattern>`,
    linearGradient('tc-gild-edge', [
      [0, '#fff6c8', 0.95],
      [35, '#f0c878', 0.7],
      [65, '#b88324', 0.55],
      [100, '#7a4f12', 0.78],
    ]),
    linearGradient('tc-red-metal', [
      [0, '#ff8a98'],
      [22, '#d83446'],
      [55, '#8a0a18'],
      [85, '#5a0410'],
      [100, '#2a0006'],
    ]),
    linearGradient('tc-black-metal', [
      [0, '#787878'],
      [22, '#3a3a3a'],
      [55, '#0a0a0a'],
      [85, '#040404'],
      [100, '#000'],
    ]),
  ].join('')

/** Adds the gradients and patterns of all card faces and of the default back to the page. */
export const installCardFaceDefs = () => installSvgDefs('tc', cardFaceDefs)
