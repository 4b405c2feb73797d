/*
 * Draws one played card at its seat's place in the trick and hands the numbers for its movement to
 * the stylesheet as custom properties. The start of the flight is fixed when the slot mounts,
 * whereas the way to the pile follows `collectTo`. The parent decides the state; this code only
 * exposes it as data attributes and adds sparkles for the winner.
 */
import { type CSSProperties, memo, useState } from 'react'
import { toSuitLetter } from '../../cardart/suitLetters'
import { TableCard } from '../../cardart/TableCard'
import type { SeatId } from '../../engine/rules/seats'
import type { CardView, TablePosition, TableTrickCard } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { LockGlyph } from '../stage/LockGlyph'
import { sameContent } from '../stage/memoByContent'
import { type TablePoint, TRICK_AREA, TRICK_CARD_WIDTH, TRICK_SLOTS } from '../stage/tableGeometry'
import { flightStart, SLOT_ROTATION } from './trickFlight'

export type TrickState = 'collecting' | 'winner' | 'entering' | 'landed' | 'complete'

interface TrickSlotProps {
  ownerId: SeatId
  card: CardView
  visibility: TableTrickCard['visibility']
  position: TablePosition
  /** The card's position in the order of play, starting at 0. */
  index: number
  state: TrickState
  isWinner: boolean
  /**
   * Uses the same coordinates as `TRICK_SLOTS`; null means that the card has nowhere to go yet.
   */
  collectTo: TablePoint | null
  /** The front of a face-down card, if the viewer may see it as the owner of the hidden trump card; otherwise null. */
  peek: CardView | null
}

const PEEK_CARD_WIDTH = Math.round(TRICK_CARD_WIDTH * 0.62)

/** A played card, with its animations to the table and to the winner's pile. */
export const TrickSlot = memo(function TrickSlot(props: TrickSlotProps) {
  const { ownerId, card, visibility, position, index, state, isWinner, collectTo, peek } = props
  const cx = useCx()
  // Only an unrevealed card shows its back. A revealed one shows its front with a style of its
  // own.
  const isClosed = visibility === 'CLOSED_UNREVEALED'
  // The initializer runs only on mount. A later render, such as one that turns the card up,
  // therefore cannot change where its flight began.
  const [flight] = useState(() => flightStart(card.id, position, isClosed))
  const slot = TRICK_SLOTS[position]
  // Slots and `TRICK_AREA` share one coordinate system, so `left` and `top` subtract the area's
  // origin. The collect offsets start from the slot instead: with a slot at x 466 and a pile at x
  // 800, the card moves 334px. Without a pile both offsets are 0.
  const style: CSSProperties & Record<`--${string}`, string | number> = {
    left: slot.x - TRICK_AREA.x,
    top: slot.y - TRICK_AREA.y,
    '--rot': `${SLOT_ROTATION[position]}deg`,
    '--from-dx': `${flight.dx}px`,
    '--from-dy': `${flight.dy}px`,
    '--from-turn': `${flight.turn}deg`,
    '--from-scale': flight.scale,
    '--collect-dx': `${collectTo ? collectTo.x - slot.x : 0}px`,
    '--collect-dy': `${collectTo ? collectTo.y - slot.y : 0}px`,
    '--collect-stagger': index,
  }
  // Flags use `|| undefined` so that the attribute is missing when false, rather than present with
  // the value "false".
  return (
    <div
      className={cx('pt-trick-slot')}
      style={style}
      data-testid={`trick-slot-${ownerId}`}
      data-position={position}
      data-trick-actor={position === 'bottom' ? 'user' : 'bot'}
      data-trick-closed={isClosed || undefined}
      data-collecting={collectTo ? 'true' : undefined}
      data-trick-winner={isWinner || undefined}
      data-trick-state={state}
    >
      <div className={cx('pt-trick-slot__flight')}>
        <div className={cx('pt-trick-card')}>
          {isClosed ? (
            <>
              <TableCard back width={TRICK_CARD_WIDTH} />
              <span className={cx('pt-trick-card__lock')}>
                <LockGlyph size={15} />
              </span>
            </>
          ) : (
            <div className={cx(visibility === 'CLOSED_REVEALED' && 'pt-trick-card__revealed')}>
              <TableCard rank={card.rank} suit={toSuitLetter(card.suit)} width={TRICK_CARD_WIDTH} />
            </div>
          )}
        </div>
        {state === 'winner' && <Sparkles />}
      </div>
      {isClosed && peek && (
        <div className={cx('pt-peek pt-plate')} data-testid={`trick-private-peek-${ownerId}`} aria-hidden="true">
          <span className={cx('pt-peek__tag')}>For your eyes only</span>
          <TableCard rank={peek.rank} suit={toSuitLetter(peek.suit)} width={PEEK_CARD_WIDTH} />
        </div>
      )}
    </div>
  )
}, sameContent)

/**
 * The angles also serve as React keys, so they must be distinct.
 */
const SPARKLE_ANGLES = [10, 62, 118, 170, 222, 290]

function Sparkles() {
  const cx = useCx()
  return (
    <span className={cx('pt-sparkles')} aria-hidden="true">
      {SPARKLE_ANGLES.map((angle) => (
        <i key={angle} style={{ rotate: `${angle}deg` }} />
      ))}
    </span>
  )
}
