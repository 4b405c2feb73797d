/*
 * Draws one playing card as an SVG inside a span, which gets a label and press handlers only if
 * there is a click handler. The outer component settles the name, the size and the corner radius,
 * then hands the size to either the face or the back. Both sides start with the same outline
 * rectangle. The viewBox equals the size in pixels, so all coordinates are pixels derived from
 * width and height.
 */
import { memo, useId } from 'react'
import { pressableProps } from '../../shell/controls/pressable'
import { cardName } from '../../table/hand/cardNames'
import type { ZozeCard } from '../rules/zozeCards'
import { ZOZE_SUIT_GLYPHS, ZOZE_SUIT_INK } from './zozeSuitStyles'
import './ZozeCardFace.css'

export interface ZozeCardFaceProps {
  /** The card to show. If missing, the back of a card is shown. */
  card?: ZozeCard
  /**
   * Takes precedence over `card`: the back is drawn even if a card is given.
   */
  faceDown?: boolean
  width?: number
  height?: number
  /** Called when the card is clicked. With this handler the card is a button. */
  onClick?: () => void
  /** True if the card is a button that cannot be pressed now. */
  disabled?: boolean
  ariaLabel?: string
  testId?: string
  highlighted?: boolean
  dimmed?: boolean
}

/**
 * `memo` skips rendering while all props are identical, so a handler that is created anew on each
 * render of the parent defeats it.
 */
export const ZozeCardFace = memo(function ZozeCardFace(props: ZozeCardFaceProps) {
  const { card, faceDown, width = 64, height = 92, onClick, disabled, testId, highlighted, dimmed } = props
  const name = props.ariaLabel ?? (card ? cardName(card) : 'Card')
  // A width of 64 gives 5.76, rounded to 6. The span and the SVG outline share this radius, so
  // their corners coincide.
  const corner = Math.round(width * 0.09)
  return (
    <span
      {...(onClick && { 'aria-label': name, 'aria-disabled': disabled, ...pressableProps(onClick) })}
      className="zoze-card"
      style={{ width, height, borderRadius: corner }}
      data-testid={testId}
      translate="no"
      data-pressable={onClick && !disabled ? '' : undefined}
      data-highlighted={highlighted ? '' : undefined}
      data-dimmed={dimmed ? '' : undefined}
    >
      <svg
        width={width}
        height={height}
        viewBox={`0 0 ${width} ${height}`}
        {...(onClick ? { 'aria-hidden': true } : { role: 'img', 'aria-label': name })}
      >
        {card && !faceDown ? (
          <Face card={card} width={width} height={height} corner={corner} />
        ) : (
          <Back width={width} height={height} corner={corner} />
        )}
      </svg>
    </span>
  )
})

interface SideProps {
  width: number
  height: number
  corner: number
}

/**
 * The inset of 0.5 keeps nearly the whole stroke inside the viewBox, which would otherwise cut off
 * its outer half. At width 64 the rectangle runs from 0.5 to 63.5.
 */
const body = ({ width, height, corner }: SideProps) => ({
  x: 0.5,
  y: 0.5,
  width: width - 1,
  height: height - 1,
  rx: corner,
  ry: corner,
  strokeWidth: 1.2,
})

function Face({ card, ...size }: SideProps & { card: ZozeCard }) {
  // Gradient ids apply to the whole document, so each card needs its own.
  const paperId = useId()
  const { width, height } = size
  const glyph = ZOZE_SUIT_GLYPHS[card.suit]
  // The lower limits here and below keep the marks readable on small cards. At 64 × 92 the margin
  // is 5.12 and the rank size 14.72; below a width of 50 the margin stays at 4.
  const side = Math.max(4, width * 0.08)
  const rankSize = Math.max(11, height * 0.16)
  // Used twice: upright, and turned by 180 degrees around the card's centre for the opposite
  // corner.
  const rank = (
    <text x={side} y={Math.max(15, height * 0.18)} fontSize={rankSize} fontWeight={700}>
      {card.rank}
    </text>
  )
  return (
    <>
      <linearGradient id={paperId} x1="0" y1="0" x2="0" y2="1">
        <stop offset="0" stopColor="#fcf6e3" />
        <stop offset="1" stopColor="#e9dcb6" />
      </linearGradient>
      <rect {...body(size)} fill={`url(#${paperId})`} stroke="#bea050" />
      <g className="zoze-card__marks" fill={ZOZE_SUIT_INK[card.suit]}>
        {rank}
        <text x={side} y={Math.max(28, height * 0.3)} fontSize={Math.max(10, height * 0.14)}>
          {glyph}
        </text>
        <text x={width / 2} y={height * 0.62} fontSize={Math.max(28, height * 0.42)} textAnchor="middle" opacity={0.92}>
          {glyph}
        </text>
        <g transform={`rotate(180 ${width / 2} ${height / 2})`}>{rank}</g>
      </g>
    </>
  )
}

function Back(size: SideProps) {
  const groundId = useId()
  const { width, height } = size
  // Radii depend on the shorter side, so the ornament fits both upright and wide cards. For 64 ×
  // 92 the circles have radii of 17.92 and 11.52.
  const shorterSide = Math.min(width, height)
  const middle = { cx: width / 2, cy: height / 2 }
  return (
    <>
      <linearGradient id={groundId} x1="0" y1="0" x2="1" y2="1">
        <stop offset="0" stopColor="#142a3e" />
        <stop offset="0.5" stopColor="#1b3855" />
        <stop offset="1" stopColor="#0c1828" />
      </linearGradient>
      <rect {...body(size)} fill={`url(#${groundId})`} stroke="#3a5b80" />
      <g fill="none" stroke="#c79b3a">
        <circle {...middle} r={shorterSide * 0.28} opacity={0.45} />
        <circle {...middle} r={shorterSide * 0.18} strokeWidth={0.8} opacity={0.65} />
        <g stroke="#d6a93f" strokeWidth={0.7} opacity={0.7}>
          {[0, 45, 90, 135].map((turn) => (
            <ellipse
              key={turn}
              {...middle}
              rx={shorterSide * 0.18}
              ry={shorterSide * 0.06}
              transform={`rotate(${turn} ${middle.cx} ${middle.cy})`}
            />
          ))}
        </g>
      </g>
    </>
  )
}
