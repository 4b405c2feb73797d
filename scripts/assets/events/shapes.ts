/** Shapes that several event pictures share. Each is drawn around (0, 0) unless noted otherwise. */

export const placeAt = (x: number, y: number, drawing: string, extraTransform = '') =>
  `<g transform="translate(${x} ${y}) ${extraTransform}">${drawing}</g>`

/**
 * The coordinates are fractions of the painted shape, so the gradient runs from its top to its
 * bottom whatever its size. Offsets go from 0 to 1 in ascending order.
 */
export const linearGradient = (id: string, ...stops: [offset: number, colour: string, opacity?: number][]) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stopsOf(stops)}</linearGradient>`

/**
 * Without a centre or radius, the gradient starts in the middle of the shape and ends at its
 * edges. A last stop with opacity 0 therefore lets a `glow` fade out without a visible rim.
 */
export const radialGradient = (id: string, ...stops: [offset: number, colour: string, opacity?: number][]) =>
  `<radialGradient id="${id}">${stopsOf(stops)}</radialGradient>`

/**
 * A stop without opacity is opaque.
 */
const stopsOf = (stops: [number, string, number?][]) =>
  stops
    .map(
      ([offset, colour, opacity = 1]) => `<stop offset="${offset}" stop-color="${colour}" stop-opacity="${opacity}"/>`,
    )
    .join('')

export const glow = (x: number, y: number, rx: number, ry: number, gradientId: string) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="url(#${gradientId})"/>`

/** Repeats a drawing `count` times. `draw` gets the index of each copy. */
export const repeat = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('')

/** Returns a number between 0 and 1 that looks random but is the same on every run. */
export const pseudoRandom = (index: number, salt: number) => {
  // The salt gives the same index several unrelated values, such as x and y. Adding 1 keeps index
  // 0 with salt 0 from giving sin 0 = 0.
  const value = Math.sin((index + 1) * 12.9898 + salt * 78.233) * 43758.5453
  // `Math.floor` rounds towards minus infinity, so negative values work as well: -3.2 - (-4) =
  // 0.8.
  return value - Math.floor(value)
}

/**
 * Each outline is about 70 units high around the origin, so `suit` can scale it in place.
 */
const SUITS = {
  spade:
    'M0-34C6-20 30-8 30 11a14.5 14.5 0 0 1-25 10c1 8 4 13 10 16h-30c6-3 9-8 10-16a14.5 14.5 0 0 1-25-10C-30-8-6-20 0-34Z',
  heart: 'M0 34C-8 20-32 6-32-12a16 16 0 0 1 32-6 16 16 0 0 1 32 6C32 6 8 20 0 34Z',
  diamond: 'M0-36C8-20 16-9 26 0 16 9 8 20 0 36-8 20-16 9-26 0-16-9-8-20 0-36Z',
  club: 'M0-33a15 15 0 0 1 12 24 15 15 0 1 1-7 25c1 8 4 13 10 16h-30c6-3 9-8 10-16a15 15 0 1 1-7-25A15 15 0 0 1 0-33Z',
} as const

export type Suit = keyof typeof SUITS

export const suit = (name: Suit, scale: number, fill: string) =>
  `<path d="${SUITS[name]}" transform="scale(${scale})" fill="${fill}"/>`

/** Returns an upright playing card, 150 by 214 units, with the given letter in two corners. */
export function card(name: Suit, letter: string): string {
  const ink = name === 'heart' || name === 'diamond' ? '#a8281c' : '#1c2420'
  // The corner is laid out for the top left. Half a turn around the centre of the card moves it
  // from (-58, -70) to (58, 70), upside down.
  const corner = `<text x="-58" y="-70" font-family="Cinzel" font-weight="900" font-size="34" fill="${ink}">${letter}</text>${placeAt(-46, -48, suit(name, 0.3, ink))}`
  return `
    <rect x="-75" y="-107" width="150" height="214" rx="13" fill="#fffaf0" stroke="#c9a252" stroke-width="2.5"/>
    <rect x="-66" y="-98" width="132" height="196" rx="8" fill="none" stroke="#c9a252" stroke-opacity=".4"/>
    ${corner}<g transform="rotate(180)">${corner}</g>${suit(name, 1.15, ink)}`
}

/**
 * The four diamonds shrink by 16 units in height and 10 in width per ring: the outermost reaches
 * 78 and 50 from the centre, the innermost 30 and 20.
 */
export const faceDownCard = (ground: string, line: string) => `
  <rect x="-75" y="-107" width="150" height="214" rx="13" fill="${ground}" stroke="${line}" stroke-width="2.5"/>
  <rect x="-64" y="-96" width="128" height="192" rx="7" fill="none" stroke="${line}" stroke-opacity=".6"/>
  ${repeat(4, (ring) => `<path d="M0 ${-78 + ring * 16}L${50 - ring * 10} 0 0 ${78 - ring * 16} ${-50 + ring * 10} 0Z" fill="none" stroke="${line}" stroke-opacity=".65"/>`)}`
