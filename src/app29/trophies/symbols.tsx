/*
 * Draws the symbols as SVG fragments without an `svg` element of their own; `TrophyMedal` places
 * one inside a 24 × 24 view box. Shapes that several symbols need are defined first, as functions
 * where they must also appear scaled down. Where a shape sets no fill or stroke, it inherits them
 * from the surrounding SVG. Later elements are painted over earlier ones, so the order of the
 * children matters. The keys of `SYMBOLS` also form the type that emblems are checked against.
 */
import type { ReactNode } from 'react'

/**
 * Fill of the shapes that a symbol consists of. It equals the colour of the medal, so that shapes look transparent but
 * still hide those behind them.
 */
const MEDAL_COLOUR = 'var(--metal)'
/**
 * Resolves to the CSS `color` that applies where the symbol is drawn, so one rule on an ancestor
 * recolours all solid parts.
 */
const SYMBOL_COLOUR = 'currentColor'

/**
 * Draws one card of a fan. The default card spans 7.7 to 16.3 across and 2.6 to 15.8 down, and it
 * turns about (12, 21), a point below its lower edge, so the cards spread at the top and stay
 * close at the bottom. `hand` uses -26, 0 and 26 degrees; the opaque fill lets each card cover the
 * one before it. The angle is also the React key, so it must not occur twice in one fan. `sweep`
 * passes a narrower card and turns six of them in steps of 18 degrees.
 */
const card = (turn: number, d = 'M7.7 2.6h8.6v13.2H7.7Z') => (
  <path key={turn} d={d} fill={MEDAL_COLOUR} transform={`rotate(${turn} 12 21)`} />
)
/**
 * Without `transform` the spade fills the grid. In 'translate(6 5.6) scale(.5)' the scaling
 * applies first, then the shift: the tip at (12, 3) lands on (12, 7.1) and the foot at y = 21 on
 * 16.1, inside the card of `openTrump`. Having no stroke keeps an outline from thickening the
 * small copies.
 */
const spade = (transform?: string) => (
  <path
    transform={transform}
    fill={SYMBOL_COLOUR}
    stroke="none"
    d="M12 3C9 7 4.6 9.4 4.6 13.5a3.7 3.7 0 0 0 6.3 2.6C10.8 18 10.2 19.6 8.8 21h6.4c-1.4-1.4-2-3-2.1-4.9a3.7 3.7 0 0 0 6.3-2.6C19.4 9.4 15 7 12 3Z"
  />
)
/**
 * Full size for `heart`, reduced for `shield` and `suits`. In the shield, x = 12 becomes 12 × .47
 * + 6.4 = 12.04, which keeps it practically centred.
 */
const heart = (transform?: string) => (
  <path
    transform={transform}
    fill={SYMBOL_COLOUR}
    stroke="none"
    d="M12 20.5C6 16 3.4 12.8 3.4 9A4.5 4.5 0 0 1 12 7a4.5 4.5 0 0 1 8.6 2c0 3.8-2.6 7-8.6 11.5Z"
  />
)
/**
 * In `crownedTrump` its base at y = 18 lands on 18 × .55 - 1.6 = 8.3, while the tip of the spade
 * lands on 3 × .75 + 6.4 = 8.65. The two therefore nearly touch without overlapping; changing one
 * transform means adjusting the other.
 */
const crown = (transform?: string) => (
  <path transform={transform} fill={SYMBOL_COLOUR} stroke="none" d="m5 18-1.8-9.6 5 3.6L12 5l3.8 7 5-3.6L19 18Z" />
)
const bolt = <path d="M13.4 2.8 5.8 13.4h5l-1.2 7.8 8.2-11h-5.2Z" fill={SYMBOL_COLOUR} />
/**
 * Comes first in `bid` and `quiet`, so that the dots or the cross lie on top of it. Dots in this
 * and other symbols are strokes only .1 long: they owe their size to `strokeWidth` and their shape
 * to the inherited line cap.
 */
const bubble = (
  <path d="M12 4c5 0 8.6 2.8 8.6 6.6s-3.6 6.6-8.6 6.6c-.8 0-1.6-.1-2.3-.2L5.4 20l.8-4.3c-1.7-1.2-2.8-3-2.8-5.1C3.4 6.8 7 4 12 4Z" />
)
/**
 * Only the bowl is solid. Handles, stem and foot are open lines in a second path that sets no
 * fill, so they look right only if the surrounding SVG supplies a stroke and turns the fill off.
 */
const cup = (
  <>
    <path d="M7 4h10v5.4a5 5 0 0 1-10 0Z" fill={SYMBOL_COLOUR} />
    <path d="M7 5.4H3.8v1.2A3.4 3.4 0 0 0 7.2 10M17 5.4h3.2v1.2a3.4 3.4 0 0 1-3.4 3.4M12 14.4v3M8 20h8" />
  </>
)
/**
 * The outline of this card is repeated in `hiddenCrown` and `openTrump`, which put a crown or a
 * spade where the lozenge is. Change all three together to keep them the same size.
 */
const back = (
  <>
    <path d="M6.4 3.4h11.2v17.2H6.4Z" />
    <path d="m12 6.6 3.2 5.4-3.2 5.4L8.8 12Z" />
  </>
)

/** Symbols for trophies and rewards, on a 24 × 24 grid. */
export const SYMBOLS = {
  hand: <>{[-26, 0, 26].map((turn) => card(turn))}</>,
  trick: (
    <>
      <path d="M9.4 3h9.4v13.4H9.4Z" fill={MEDAL_COLOUR} />
      <path d="M5.2 7.2h9.4v13.4H5.2Z" fill={MEDAL_COLOUR} />
      <path d="m7.6 14 1.9 2 3.2-4" />
    </>
  ),
  cup,
  bid: (
    <>
      {bubble}
      <path d="M8.2 10.6h.1M12 10.6h.1M15.8 10.6h.1" strokeWidth="2.2" />
    </>
  ),
  target: (
    <>
      <circle cx="12" cy="12" r="9" />
      <circle cx="12" cy="12" r="5" />
      <circle cx="12" cy="12" r="1.4" fill={SYMBOL_COLOUR} />
    </>
  ),
  quiet: (
    <>
      {bubble}
      <path d="m8.8 7.6 6.4 6M15.2 7.6l-6.4 6" />
    </>
  ),
  trump: spade(),
  crownedTrump: (
    <>
      {crown('translate(5.4 -1.6) scale(.55)')}
      {spade('translate(3 6.4) scale(.75)')}
    </>
  ),
  partners: (
    <>
      <circle cx="8.2" cy="8" r="3.1" fill={SYMBOL_COLOUR} />
      <circle cx="15.8" cy="8" r="3.1" fill={SYMBOL_COLOUR} />
      <path d="M2.8 19c.2-3.8 2.2-5.8 5.4-5.8 1.6 0 2.9.5 3.8 1.5.9-1 2.2-1.5 3.8-1.5 3.2 0 5.2 2 5.4 5.8" />
    </>
  ),
  bolt,
  table: (
    <>
      <ellipse cx="12" cy="12" rx="6.6" ry="5" fill={SYMBOL_COLOUR} />
      <path d="M12 3.4h.1M12 20.6h.1M2.6 12h.1M21.4 12h.1" strokeWidth="3.4" />
    </>
  ),
  gear: (
    <>
      <circle cx="12" cy="12" r="5.4" />
      <circle cx="12" cy="12" r="1.6" fill={SYMBOL_COLOUR} />
      <path
        d="M12 2.8v2.6M12 18.6v2.6M2.8 12h2.6M18.6 12h2.6M5.5 5.5l1.8 1.8M16.7 16.7l1.8 1.8M5.5 18.5l1.8-1.8M16.7 7.3l1.8-1.8"
        strokeWidth="2.6"
      />
    </>
  ),
  book: (
    <path d="M12 6.4C9.6 4.8 6.6 4.4 3 4.7v13.4c3.6-.3 6.6.2 9 1.8 2.4-1.6 5.4-2.1 9-1.8V4.7c-3.6-.3-6.6.1-9 1.7ZM12 6.4v13.2M6 8.6c1.2 0 2.2.1 3 .4M6 12c1.2 0 2.2.1 3 .4M18 8.6c-1.2 0-2.2.1-3 .4M18 12c-1.2 0-2.2.1-3 .4" />
  ),
  list: (
    <>
      <path d="M5.4 3.4h13.2v17.2H5.4Z" />
      <path d="m8.2 8 1 1.1 1.7-2M8.2 12.4l1 1.1 1.7-2M13.4 8.2h2.4M13.4 12.6h2.4M8.4 17h7.4" />
    </>
  ),
  hidden: back,
  hiddenCrown: (
    <>
      <path d="M6.4 3.4h11.2v17.2H6.4Z" />
      {crown('translate(5.2 5.4) scale(.57)')}
    </>
  ),
  openTrump: (
    <>
      <path d="M6.4 3.4h11.2v17.2H6.4Z" />
      {spade('translate(6 5.6) scale(.5)')}
    </>
  ),
  rise: <path d="M3.4 7.4 8.6 15l4-3.6 7.6-7M14.4 4h6v6M3.4 20h17.2" strokeWidth="2" />,
  days: (
    <>
      <path d="M3.8 5.4h16.4v14.8H3.8ZM8 3v4M16 3v4M3.8 10h16.4" />
      <path d="M8 13.6h.1M12 13.6h.1M16 13.6h.1M8 17h.1M12 17h.1" strokeWidth="2.4" />
    </>
  ),
  dealer: (
    <>
      <circle cx="12" cy="12" r="9" />
      <path d="M9.2 7.6h2.6c2.8 0 4.4 1.7 4.4 4.4s-1.6 4.4-4.4 4.4H9.2Z" strokeWidth="2.2" />
    </>
  ),
  scales: (
    <>
      <path d="M12 3.6v16M8 20h8M4.6 6.6 12 5.4l7.4 1.2" />
      <path d="M4.6 6.6 2 13.4h5.2ZM19.4 6.6l-2.6 6.8H22Z" fill={SYMBOL_COLOUR} />
    </>
  ),
  robot: (
    <>
      <path d="M4.6 8h14.8v11H4.6ZM12 8V4.4M2.4 12v3.4M21.6 12v3.4M9.4 16h5.2" />
      <path d="M9 12.2h.1M15 12.2h.1M12 3.8h.1" strokeWidth="3" />
    </>
  ),
  hourglass: (
    <>
      <path d="M6 3.4h12M6 20.6h12M7.4 3.4c0 4.4 1.2 6 4.6 8.6 3.4-2.6 4.6-4.2 4.6-8.6M7.4 20.6c0-4.4 1.2-6 4.6-8.6 3.4 2.6 4.6 4.2 4.6 8.6" />
      <path d="M9.2 20c.4-2.2 1.4-3.2 2.8-4.2 1.4 1 2.4 2 2.8 4.2Z" fill={SYMBOL_COLOUR} stroke="none" />
    </>
  ),
  shield: (
    <>
      <path d="M12 2.8c2.6 1.8 5 2.6 8 2.8 0 7.4-2 12.4-8 15.6C6 18 4 13 4 5.6c3-.2 5.4-1 8-2.8Z" />
      {heart('translate(6.4 6) scale(.47)')}
    </>
  ),
  ladder: (
    <>
      <path d="M3 20.4v-5h6M9 20.4v-9.6h6M15 20.4V6.2h6v14.2ZM3 20.4h18" />
      <path d="M17.9 3h.2" strokeWidth="2.6" />
    </>
  ),
  sweep: (
    <>
      {[-45, -27, -9, 9, 27, 45].map((turn) => card(turn, 'M9.4 3.4h5.2v11H9.4Z'))}
      <circle cx="12" cy="20.4" r="1" fill={SYMBOL_COLOUR} />
    </>
  ),
  stripes: (
    <>
      <path d="m5 12 7-5.4L19 12M5 16.4 12 11l7 5.4M5 20.8l7-5.4 7 5.4" strokeWidth="2.2" />
      <path d="M12 2.9h.1" strokeWidth="2.8" />
    </>
  ),
  anvil: (
    <path d="M2.6 6.4h18.8c-.4 3.4-3 5-6.6 5.2v3.2l3 4H6.6l3-4v-3.2C5.8 11.4 3 9.8 2.6 6.4Z" fill={SYMBOL_COLOUR} />
  ),
  music: (
    <>
      <path d="M8.4 17.4V5.4l10.4-2v12" strokeWidth="2" />
      <circle cx="6" cy="17.6" r="2.4" fill={SYMBOL_COLOUR} />
      <circle cx="16.4" cy="15.6" r="2.4" fill={SYMBOL_COLOUR} />
    </>
  ),
  suits: (
    <>
      {spade('translate(1.6 1.4) scale(.44)')}
      {heart('translate(12 1.4) scale(.44)')}
      <path d="m6.8 12.8 3.8 4.8-3.8 4.8L3 17.6Z" fill={SYMBOL_COLOUR} stroke="none" />
      <path
        d="M17.2 12.8a2.2 2.2 0 0 1 1.9 3.4 2.2 2.2 0 1 1-1.2 3.5l.7 2.5h-2.8l.7-2.5a2.2 2.2 0 1 1-1.2-3.5 2.2 2.2 0 0 1 1.9-3.4Z"
        fill={SYMBOL_COLOUR}
        stroke="none"
      />
    </>
  ),
  swords: (
    <path
      d="M4 3.6 16.6 17M20 3.6 7.4 17M13.6 18.4l4.6-4.2M10.4 18.4l-4.6-4.2M16.6 17l2.8 3M7.4 17l-2.8 3"
      strokeWidth="2"
    />
  ),
  heart: heart(),
  flag: (
    <>
      <path d="M5.4 21V3.6h13.8l-3 4.7 3 4.7H5.4" />
      <path d="M5.4 3.6h4.4v4.7H5.4ZM9.8 8.3h4.4V13H9.8Z" fill={SYMBOL_COLOUR} stroke="none" />
    </>
  ),
  crown: crown('translate(0 .6)'),
  coins: (
    <>
      <circle cx="14.8" cy="9.6" r="6.2" fill={SYMBOL_COLOUR} />
      <circle cx="9.2" cy="14.4" r="6.2" fill={MEDAL_COLOUR} />
      <path d="m9.2 11.4 2 3-2 3-2-3Z" fill={SYMBOL_COLOUR} stroke="none" />
    </>
  ),
  frame: (
    <>
      <circle cx="12" cy="12" r="9" />
      <circle cx="12" cy="9.8" r="2.6" fill={SYMBOL_COLOUR} />
      <path d="M7 17c.5-2.8 2.3-4 5-4s4.5 1.2 5 4Z" fill={SYMBOL_COLOUR} />
    </>
  ),
  charm: (
    <>
      <path d="M12 2.8v3.6M7.6 3.4c.8 2 2.3 3 4.4 3s3.6-1 4.4-3" />
      <path d="m12 6.6 5.6 6.2L12 21l-5.6-8.2Z" fill={SYMBOL_COLOUR} />
    </>
  ),
  throne: (
    <>
      <path d="M7 13V4.6l2.4 1.8L12 3l2.6 3.4L17 4.6V13" />
      <path d="M4.8 11v4h14.4v-4M6.6 15v6M17.4 15v6" />
      <path d="M4.8 13h14.4v2.4H4.8Z" fill={SYMBOL_COLOUR} />
    </>
  ),
  laurel: (
    <>
      <path d="M9 20.4C4.8 18.6 3 15 3.6 9.6M15 20.4c4.2-1.8 6-5.4 5.4-10.8M3.8 12.4l2.6 1M4.8 16l2.8-.2M3.6 9.2l1.8-2.4M20.2 12.4l-2.6 1M19.2 16l-2.8-.2M20.4 9.2l-1.8-2.4" />
      <path
        d="m12 6 1.6 3.4 3.6.4-2.7 2.5.8 3.7-3.3-1.9L8.7 16l.8-3.7-2.7-2.5 3.6-.4Z"
        fill={SYMBOL_COLOUR}
        stroke="none"
      />
    </>
  ),
} satisfies Record<string, ReactNode>

/**
 * Works because `satisfies` checks the values yet keeps the exact keys; annotating `SYMBOLS` as a
 * `Record<string, ReactNode>` would widen this to `string`, and misspelt emblems would compile. A
 * key must not contain a space, since `TrophyMedal` cuts the emblem there.
 */
export type SymbolName = keyof typeof SYMBOLS
