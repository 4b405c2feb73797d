/*
 * Draws a small SVG illustration for a rule chapter, chosen by the chapter's id. The component
 * creates three gradients under ids of its own, passes references to them into the drawing
 * function of that chapter, and places the result in a square of 48 by 48 units. The drawings are
 * put together from small helpers for cards, texts and labels, which share that coordinate system.
 * An id without a drawing leaves the square empty.
 */
import { type ReactNode, useId } from 'react'
import type { SuitLetter } from '../../cardart/suitLetters'
import { TableCard } from '../../cardart/TableCard'
import type { Rank } from '../../engine/rules/cards'
import type { KestaniRuleChapterId } from './kestaniRuleChapters'
import './KestaniRuleChapterIcon.css'

/** References to the SVG gradients that the drawings of all chapters use. */
type GradientUrls = { readonly gold: string; readonly cloth: string; readonly lacquer: string }

/**
 * SVG applies the transforms of a card from right to left: first the card's middle moves to the
 * origin, then it turns, then it moves to its place. That order makes it turn around its own
 * middle. A width of 17 gives a height of 23.8, so the first shift is −8.5 and −11.9. `turn` is in
 * degrees, clockwise if positive. Children use the card's own coordinates, with 0, 0 at its top
 * left corner.
 */
type PlacedProps = { x: number; y: number; turn?: number; width?: number; children: ReactNode }

/** A blank playing card, centred at (`x`, `y`), with `children` drawn on it. */
const PositionedCard = ({ x, y, turn = 0, width = 17, children }: PlacedProps) => (
  <g className="k29r-card" transform={`translate(${x} ${y}) rotate(${turn}) translate(${-width / 2} ${-width * 0.7})`}>
    <rect width={width} height={width * 1.4} rx={width * 0.06} fill="#fbf4e0" />
    {children}
  </g>
)

/**
 * `children` is left out because the face itself fills that place.
 */
type FaceProps = Omit<PlacedProps, 'children'> & { rank: Rank; suit: SuitLetter }

/**
 * `width` is taken out of the other props because the blank card and the face on it must have the
 * same size. A missing `turn` passes through as undefined and becomes 0 in `PositionedCard`.
 */
const PositionedFace = ({ rank, suit, width = 17, ...place }: FaceProps) => (
  <PositionedCard {...place} width={width}>
    <TableCard rank={rank} suit={suit} width={width} />
  </PositionedCard>
)

/**
 * `x` is the middle of the text and `y` its baseline, so a text looks higher than a shape centred
 * at the same `y`. JSX removes the line breaks and indentation around a text on a line of its own,
 * so `children` is just "29" or "4 + 4".
 */
type SvgTextProps = { x: number; y: number; size?: number; fill: string; children: string }

/** Safari shifts the gradient of a text that is far from the origin, so the text has an origin of its own. */
const SvgText = ({ x, y, size = 9, fill, children }: SvgTextProps) => (
  <text transform={`translate(${x} ${y})`} fontSize={size} textAnchor="middle" fill={fill}>
    {children}
  </text>
)

/**
 * A plain colour needs no id in the document, so unlike the gradients it can be a constant outside
 * the component.
 */
const SYMBOL_COLOUR = '#2a1503'

/** A gold label with a hole, pointing to the right. */
const GoldLabel = ({ x, y, fill, children }: { x: number; y: number; fill: string; children: string }) => (
  <g transform={`translate(${x} ${y})`}>
    <path d="M2 0h17l7 7.500-7 7.500H2a2 2 0 0 1-2-2V2a2 2 0 0 1 2-2Z" fill={fill} stroke="#6d430c" strokeWidth=".5" />
    <path d="M2.500 1.500h16l5.600 6-5.600 6h-16Z" fill="none" stroke="#8a5a12" strokeWidth=".4" />
    <circle cx="21.500" cy="7.500" r="1.100" fill={SYMBOL_COLOUR} />
    <SvgText x={10.5} y={11} fill={SYMBOL_COLOUR}>
      {children}
    </SvgText>
  </g>
)

/**
 * Partners share a colour and sit opposite each other: top and bottom are gold, left and right
 * white. The side seats almost touch the edge: 5 minus the radius of 4.4 and half of the 0.9
 * stroke leaves 0.05 units, so a larger seat would be cut off. The positions also serve as React
 * keys and must differ.
 */
const SEAT_POSITIONS = [
  { x: 24, y: 7, fill: '#f4c95a' },
  { x: 24, y: 41, fill: '#f4c95a' },
  { x: 5, y: 24, fill: '#fff' },
  { x: 43, y: 24, fill: '#fff' },
]

/**
 * Each drawing is a function because the gradient references differ between the icons on a page.
 * The `Record` type makes a chapter without a drawing a compile error. SVG paints in document
 * order, so an element covers those before it: in "deck-rank" the Jack comes last in order to lie
 * on top of the 9 and the Ace.
 */
const CHAPTER_DRAWINGS: Record<KestaniRuleChapterId, (gradients: GradientUrls) => ReactNode> = {
  'how-to-play': ({ gold, cloth }) => (
    <>
      <ellipse cx="24" cy="24" rx="19" ry="14" fill={gold} />
      <ellipse cx="24" cy="24" rx="16.800" ry="11.800" fill={cloth} stroke="#5a1208" strokeWidth=".6" />
      <path d="M24 11v26M9 24h30" stroke="#f7d46c" strokeWidth=".7" strokeDasharray="1.600 1.600" opacity=".8" />
      {SEAT_POSITIONS.map(({ x, y, fill }) => (
        <g key={`${x}-${y}`}>
          <circle cx={x} cy={y} r="4.400" fill={SYMBOL_COLOUR} stroke={gold} strokeWidth=".9" />
          <circle cx={x} cy={y - 1.1} r="1.500" fill={fill} />
          <path d={`M${x - 2.6} ${y + 2.7}a2.600 2.400 0 0 1 5.200 0Z`} fill={fill} />
        </g>
      ))}
    </>
  ),
  'deck-rank': () => (
    <>
      <PositionedFace rank="9" suit="H" x={13} y={26} turn={-17} width={18} />
      <PositionedFace rank="A" suit="D" x={35} y={26} turn={17} width={18} />
      <PositionedFace rank="J" suit="S" x={24} y={23.5} width={20} />
    </>
  ),
  'card-points': ({ gold, lacquer }) => (
    <>
      <circle cx="24" cy="24" r="19" fill={gold} stroke="#6d430c" strokeWidth=".6" />
      <circle cx="24" cy="24" r="17" fill="none" stroke="#7a4f0e" strokeWidth=".9" strokeDasharray=".6 1.400" />
      <circle cx="24" cy="24" r="14" fill={lacquer} stroke="#ffedb0" strokeWidth=".8" />
      <SvgText x={24} y={30} size={17} fill={gold}>
        29
      </SvgText>
    </>
  ),
  // The cards mirror each other around the middle at x = 24. With a width of 19 they are 26.6
  // high, and tilted by 9 degrees they end just above y = 32, clear of the line at 34.5. Larger or
  // lower cards would run into it.
  dealing: ({ gold }) => (
    <>
      <PositionedFace rank="10" suit="C" x={19} y={17} turn={-9} width={19} />
      <PositionedFace rank="9" suit="D" x={29} y={17} turn={9} width={19} />
      <path d="M10 34.500h28" stroke={gold} strokeWidth="1" />
      <SvgText x={24} y={45} size={9.5} fill={gold}>
        4 + 4
      </SvgText>
    </>
  ),
  'first-ask': ({ gold, lacquer }) => (
    <>
      <path d="M4 44V35h10v-7h10v-7h10V44Z" fill={lacquer} />
      <path d="M4 44V35h10v-7h10v-7h10" fill="none" stroke={gold} strokeWidth="2" />
      <path d="M3 44h42" stroke={gold} strokeWidth="1" />
      <GoldLabel x={20} y={3} fill={gold}>
        16
      </GoldLabel>
    </>
  ),
  'high-ask': ({ gold }) => (
    <>
      <GoldLabel x={2} y={17} fill={gold}>
        28
      </GoldLabel>
      <path d="M38 5l7.500 10.500h-4.300V42h-6.400V15.500h-4.300Z" fill={gold} stroke="#6d430c" strokeWidth=".5" />
    </>
  ),
  'hidden-kestani': ({ gold, lacquer }) => (
    <>
      <PositionedCard x={22} y={23} turn={-4} width={28}>
        <rect width="28" height="39.200" rx="1.800" fill={lacquer} stroke={gold} strokeWidth=".9" />
        <rect x="2.200" y="2.200" width="23.600" height="34.800" rx="1" fill="none" stroke={gold} strokeWidth=".4" />
        <path d="m14 6.500 9 13.100-9 13.100-9-13.100Z" fill="none" stroke={gold} strokeWidth=".4" />
        <path d="m14 11.500 5.700 8.100-5.700 8.100-5.700-8.100Z" fill={gold} />
        {[
          'M2.200 8.200l6-6M2.200 11.200l9-9',
          'M25.800 8.200l-6-6M25.800 11.200l-9-9',
          'M2.200 31l6 6M2.200 28l9 9',
        ].map((d) => (
          <path key={d} d={d} stroke={gold} strokeWidth=".35" />
        ))}
        <path d="M25.800 31l-6 6M25.800 28l-9 9" stroke={gold} strokeWidth=".35" />
      </PositionedCard>
      <circle cx="37.500" cy="37.500" r="7.800" fill={SYMBOL_COLOUR} stroke={gold} strokeWidth="1" />
      <path d="M35 37v-2.200a2.500 2.500 0 0 1 5 0V37" fill="none" stroke={gold} strokeWidth="1.300" />
      <rect x="33.400" y="36.600" width="8.200" height="5.600" rx="1" fill={gold} />
    </>
  ),
  'trump-reveal': ({ gold }) => (
    <>
      <PositionedFace rank="A" suit="D" x={22} y={25} turn={-4} width={29} />
      <circle cx="38" cy="10.500" r="7.800" fill="#1c5c3e" stroke={gold} strokeWidth="1" />
      <path d="m34.500 10.700 2.600 2.800 4.600-5.400" fill="none" stroke="#fff4d2" strokeWidth="1.700" />
    </>
  ),
  'follow-suit': ({ gold }) => (
    <>
      <PositionedFace rank="A" suit="D" x={11} y={24} turn={-4} width={19} />
      <PositionedFace rank="9" suit="D" x={37} y={24} turn={4} width={19} />
      <path d="M17.500 22h7.500v-4l8 6-8 6v-4h-7.500Z" fill={gold} stroke={SYMBOL_COLOUR} strokeWidth=".8" />
    </>
  ),
  'match-scoring': ({ gold, lacquer }) => (
    <>
      <path
        d="M24 3c5 3.600 10.500 5 17 5v14c0 11-7 18.500-17 23C14 40.500 7 33 7 22V8c6.500 0 12-1.400 17-5Z"
        fill={gold}
      />
      <path
        d="M24 6.800c4.600 2.900 9 4 14.200 4.200V22c0 9.200-5.700 15.700-14.200 19.800C15.500 37.700 9.800 31.200 9.800 22V11c5.200-.2 9.600-1.300 14.200-4.200Z"
        fill={lacquer}
        stroke="#6d430c"
        strokeWidth=".6"
      />
      <SvgText x={24} y={29} size={16} fill={gold}>
        10
      </SvgText>
    </>
  ),
}

/**
 * Narrows a plain string to a key of the drawings. `Object.hasOwn` ignores inherited names, so
 * "toString" is not taken for a chapter.
 */
const isChapter = (id: string): id is KestaniRuleChapterId => Object.hasOwn(CHAPTER_DRAWINGS, id)

/** Illustration of a chapter, drawn with playing cards. */
export function KestaniRuleChapterIcon({ id }: { id: string }) {
  // Ids in SVG count for the whole page. With a fixed id, the icons would all refer to the first
  // gradient of that name on the page.
  const iconId = useId()
  // The name follows the icon's id without a separator, exactly as in the `id` attributes below.
  // The compiler checks the name here but not in those attributes, so a renamed gradient must be
  // changed in both places.
  const gradientUrl = (name: keyof GradientUrls) => `url(#${iconId}${name})`
  return (
    <svg className="k29r-drawing" viewBox="0 0 48 48" aria-hidden="true">
      <defs>
        <linearGradient id={`${iconId}gold`} x1="0" y1="0" x2="1" y2="1">
          <stop stopColor="#fff1b4" />
          <stop offset=".35" stopColor="#e6b548" />
          <stop offset=".6" stopColor="#f6da86" />
          <stop offset="1" stopColor="#9a6616" />
        </linearGradient>
        <radialGradient id={`${iconId}cloth`} cx=".5" cy=".35">
          <stop stopColor="#b3321c" />
          <stop offset="1" stopColor="#5e120a" />
        </radialGradient>
        <radialGradient id={`${iconId}lacquer`} cx=".5" cy=".3" r=".8">
          <stop stopColor="#5a2413" />
          <stop offset="1" stopColor="#1c0a05" />
        </radialGradient>
      </defs>
      {isChapter(id) &&
        CHAPTER_DRAWINGS[id]({
          gold: gradientUrl('gold'),
          cloth: gradientUrl('cloth'),
          lacquer: gradientUrl('lacquer'),
        })}
    </svg>
  )
}
