/*
 * Draws the large logo as one inline SVG from three tables: suits, card fans and lines of text.
 * SVG paints in document order, so the frame and panel come first, then the suits and the fans,
 * and the text lies on top. Positions are in units of the 760 by 940 view box, whose vertical
 * centre line is x = 380. Gradients and the grain filter are defined once per logo and found
 * through ids that start with the same `useId` prefix.
 */
import { type CSSProperties, useId } from 'react'
import { SUIT_PATHS } from '../../cardart/faces/suitPaths'
import type { SuitLetter } from '../../cardart/suitLetters'
import './Kestani29Plaque.css'

const RED = '#b22a2a'
const BLACK = '#1c1c1c'

/**
 * Each point is where the origin of the suit's path lands. Left and right mirror each other around
 * x = 380: 181 + 579 and 177 + 583 both give 760. The suit is also the React key, so it may occur
 * only once.
 */
const CORNERS: readonly { suit: SuitLetter; x: number; y: number }[] = [
  { suit: 'S', x: 181, y: 186 },
  { suit: 'H', x: 579, y: 186 },
  { suit: 'D', x: 177, y: 755 },
  { suit: 'C', x: 583, y: 755 },
]

/**
 * `turn` is an angle in degrees, negative to the left. `isUpsideDown` is a number, not a flag: it
 * shifts the card vertically, and positive values move it down. A card shows `index`, `suit` or
 * both, whichever is set.
 */
type FanCard = { turn: number; isUpsideDown: number; ink: string; index?: string; suit?: SuitLetter }

/**
 * The fans stand 176 units left and right of the centre line. Later cards cover earlier ones, so
 * the card with the suit is on top. In each fan the outer cards are 8 units lower than the inner
 * ones (6 against -2), which gives the arc. `turn` is the React key and must differ within a fan.
 */
const CARD_FANS: readonly { x: number; cards: readonly FanCard[] }[] = [
  {
    x: 204,
    cards: [
      { turn: -26, isUpsideDown: 6, ink: RED, index: 'A' },
      { turn: -9, isUpsideDown: -2, ink: BLACK, index: 'K' },
      { turn: 9, isUpsideDown: -2, ink: RED, index: 'Q' },
      { turn: 26, isUpsideDown: 6, ink: RED, suit: 'D' },
    ],
  },
  {
    x: 556,
    cards: [
      { turn: -26, isUpsideDown: 6, ink: BLACK, index: 'A' },
      { turn: -9, isUpsideDown: -2, ink: RED, index: 'K' },
      { turn: 9, isUpsideDown: -2, ink: BLACK, index: 'Q' },
      { turn: 26, isUpsideDown: 6, ink: RED, suit: 'H' },
    ],
  },
]

/**
 * The lines of text on the logo. SVG also adds the letter spacing after the last letter, so centred lines have to be
 * shifted to the right.
 */
const TEXT_LINES = [
  { text: 'ORVELLE', y: 189, size: 41, weight: 700, spacing: 0.22 },
  { text: 'GAMES', y: 216, size: 19, weight: 600, spacing: 0.54 },
  { text: 'KESTANI', y: 416, size: 70, weight: 700, spacing: 0.14 },
  { text: '29', y: 656, size: 277, weight: 800, spacing: 0.02 },
]

/**
 * Shared by the gradient of the suits and by those of the text lines, so that all silver parts
 * have the same shading.
 */
const SILVER_STOPS = (
  <>
    <stop offset=".1" stopColor="#fff" />
    <stop offset=".35" stopColor="#dfe3e8" />
    <stop offset=".55" stopColor="#9aa2ab" />
    <stop offset=".75" stopColor="#666f79" />
    <stop offset=".95" stopColor="#c3c9cf" />
  </>
)

/** Distance of the letters' upper and lower edge from the baseline, for the font size 1. */
const ASCENT = 0.98
/**
 * For "29" with y = 656 and size 277, the gradient runs from 656 - 0.98 * 277 = 384.54 to 656 +
 * 0.37 * 277 = 758.49.
 */
const DESCENT = 0.37

/**
 * The large logo on the landing page of Kestani 29: a gold frame, the four suits, two fans of cards and the names in
 * silver.
 */
export function Kestani29Plaque({
  maxWidth = 360,
  testId = 'kestani29-plaque',
}: {
  maxWidth?: number
  testId?: string
}) {
  // Ids are global in the document. Without this prefix, a second logo on the page would refer to
  // the gradients of the first.
  const id = useId()
  // `name` must be the suffix of an id in `defs`. Text lines use their own text as the name, so a
  // line must not be called like another entry, such as `gold`, and must not contain spaces, which
  // neither an id nor an unquoted `url()` allows.
  const gradientUrl = (name: string) => `url(#${id}${name})`
  return (
    <div
      className="k29p-plaque"
      role="img"
      aria-label="Kestani 29 — Orvelle Games"
      data-testid={testId}
      style={{ '--k29p-w': `${maxWidth}px` } as CSSProperties}
    >
      <svg aria-hidden="true" viewBox="0 0 760 940">
        <defs>
          <linearGradient id={`${id}rim`} x2="1" y2="1">
            <stop stopColor="#3a2610" />
            <stop offset=".5" stopColor="#120b04" />
            <stop offset="1" stopColor="#2a1a0a" />
          </linearGradient>
          <linearGradient id={`${id}gold`} x2="1" y2="1">
            {['#fff1b4', '#c08a26', '#f6da86', '#8a5c12', '#ffedb0', '#a8741b', '#f1d27a', '#7a4f0e'].map(
              (colour, index) => (
                <stop key={colour} offset={index / 7} stopColor={colour} />
              ),
            )}
          </linearGradient>
          <radialGradient id={`${id}panel`} cx=".5" cy=".38" r=".75">
            <stop stopColor="#ffe27a" />
            <stop offset=".5" stopColor="#f3bd38" />
            <stop offset="1" stopColor="#c4820f" />
          </radialGradient>
          <linearGradient id={`${id}silver`} x2="0" y2="1">
            {SILVER_STOPS}
          </linearGradient>
          {/* In a small picture, Safari shifts gradients that refer to the box of a text. */}
          {TEXT_LINES.map(({ text, y, size }) => (
            <linearGradient
              key={text}
              id={id + text}
              gradientUnits="userSpaceOnUse"
              x2="0"
              y1={y - ASCENT * size}
              y2={y + DESCENT * size}
            >
              {SILVER_STOPS}
            </linearGradient>
          ))}
          <filter id={`${id}grain`}>
            <feTurbulence type="fractalNoise" baseFrequency=".8" numOctaves="2" />
            <feColorMatrix values="0 0 0 0 .25  0 0 0 0 .14  0 0 0 0 0  0 0 0 .9 0" />
          </filter>
        </defs>
        <rect className="k29p-rim" x="82" y="81" width="596" height="778" rx="54" fill={gradientUrl('rim')} />
        <rect x="89" y="88" width="582" height="764" rx="48" fill={gradientUrl('gold')} />
        <rect x="111" y="110" width="538" height="720" rx="30" fill="none" stroke="#6d470d" strokeWidth="3" />
        <rect x="119" y="118" width="522" height="704" rx="26" fill={gradientUrl('panel')} />
        <rect x="119" y="118" width="522" height="704" rx="26" filter={gradientUrl('grain')} opacity=".07" />
        <path d="m380 107 11 11-11 11-11-11Z" fill={gradientUrl('gold')} stroke="#6d470d" />
        {CORNERS.map(({ suit, x, y }) => (
          <path
            key={suit}
            className="k29p-suit"
            d={SUIT_PATHS[suit]}
            transform={`translate(${x} ${y})`}
            fill={gradientUrl('silver')}
          />
        ))}
        {CARD_FANS.map(({ x, cards }) => (
          <g key={x} transform={`translate(${x} 336) scale(1.05)`}>
            {cards.map((card) => (
              <FannedCard key={card.turn} {...card} />
            ))}
          </g>
        ))}
        {TEXT_LINES.map(({ text, y, size, weight, spacing }) => (
          <text
            key={text}
            className={size > 100 ? 'k29p-ink k29p-numeral' : 'k29p-ink'}
            x={380 + (spacing * size) / 2}
            y={y}
            fill={gradientUrl(text)}
            fontSize={size}
            fontWeight={weight}
            letterSpacing={spacing * size}
          >
            {text}
          </text>
        ))}
      </svg>
    </div>
  )
}

/**
 * The transform works from right to left: the card first turns around a point 7 units below its
 * bottom edge, then moves down. The group around the fan then scales everything by 1.05, so a
 * shift of 6 becomes 6.3 units in the logo.
 */
function FannedCard({ turn, isUpsideDown: down, ink, index, suit }: FanCard) {
  return (
    <g className="k29p-card" transform={`translate(0 ${down}) rotate(${turn} 0 7)`} fill={ink}>
      <rect x="-25" y="-70" width="50" height="70" rx="6" />
      {index && (
        <text x="-20" y="-55.500">
          {index}
        </text>
      )}
      {suit && <path d={SUIT_PATHS[suit]} transform="translate(0 -19) scale(.2)" />}
    </g>
  )
}
