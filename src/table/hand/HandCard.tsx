import { type CSSProperties, memo, useLayoutEffect, useRef, useState } from 'react'
import { toSuitLetter } from '../../cardart/suitLetters'
import { TableCard } from '../../cardart/TableCard'
import type { CardView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { LockGlyph } from '../stage/LockGlyph'
import { HAND_CARD_WIDTH } from '../stage/tableGeometry'
import { isMotionReduced } from './isMotionReduced'

export type HandCardState = 'selected' | 'pending' | 'illegal' | 'playable' | 'locked-trump' | 'in-hand'
export type DragState = 'dragging' | 'over-drop'

interface HandCardProps {
  id: string
  rank: CardView['rank']
  suit: CardView['suit']
  isLockedTrump: boolean
  isSuggested: boolean
  state: HandCardState
  isDisabled: boolean
  refusal?: string
  /** Place in the fan, how far that is from the middle of its arc in px, and its angle in degrees. */
  index: number
  shift: number
  angle: number
  /** How far inside the card it ends to be touched, in px. */
  hitLeft: number
  hitRight: number
  isDealing: boolean
  /** Makes room for the selected card on its left. */
  isAside: boolean
  isPressing: boolean
  isPointedAt: boolean
  /** Rises with every vain try: the card shakes its head. */
  refusedCount: number
  dragState?: DragState
}

const REFAN_MS = 280
const REFAN_EASING = 'cubic-bezier(0.2, 0.8, 0.25, 1)'

/** One card of the fan. Its events are the fan's: here it is only drawn. */
export const HandCard = memo(function HandCard(props: HandCardProps) {
  const { id, rank, suit, isLockedTrump, state, isDisabled, refusal, index, shift, angle, dragState } = props
  const cx = useCx()
  const swing = useRef<HTMLDivElement>(null)
  // Only a card that comes with the deal is dealt; those already in the hand make room.
  const [arrival] = useState(() => (props.isDealing ? { index, angle } : null))
  useMakeRoom(swing, angle)
  useShake(swing, props.refusedCount)
  const place: CSSProperties & Record<`--${string}`, string | number> = {
    '--place-x': `${shift}px`,
    '--place-turn': `${angle}deg`,
    zIndex: dragState ? 200 : index,
  }
  const name = `${rank} of ${suit}`
  return (
    <div className={cx('pt-hand-place')} style={place} data-card-id={id} data-aside={props.isAside || undefined}>
      <div
        className={cx('pt-hand-card')}
        role="button"
        tabIndex={isDisabled ? -1 : 0}
        aria-disabled={isDisabled || undefined}
        aria-label={isLockedTrump ? `${name} (your closed trump card)` : name}
        aria-description={props.isSuggested ? 'Suggested card' : refusal}
        data-testid={`hand-card-${id}`}
        data-card-state={state}
        data-drag-state={dragState}
        data-pressing={props.isPressing || undefined}
        data-pointed={props.isPointedAt || undefined}
        data-locked-trump={isLockedTrump || undefined}
        data-suggested={props.isSuggested || undefined}
      >
        <div
          ref={swing}
          className={cx('pt-hand-card__swing', arrival && 'pt-hand-card__swing--dealt')}
          style={arrival ? dealtFrom(arrival) : undefined}
        >
          <div className={cx('pt-hand-card__lift')}>
            <TableCard rank={rank} suit={toSuitLetter(suit)} width={HAND_CARD_WIDTH} />
            {isLockedTrump && (
              <span
                className={cx('pt-hand-card__lock')}
                title="Your closed trump card"
                data-testid={`hand-card-lock-badge-${id}`}
              >
                <span data-testid="hand-card-lock-glyph">
                  <LockGlyph size={14} />
                </span>
              </span>
            )}
          </div>
        </div>
        {!props.isDealing && <HitStrip id={id} isDisabled={isDisabled} left={props.hitLeft} right={props.hitRight} />}
      </div>
    </div>
  )
})

/** A dealt card comes upright, whatever its place in the fan, and after those dealt with it. */
function dealtFrom({ index, angle }: { index: number; angle: number }): CSSProperties {
  const start: CSSProperties & Record<`--deal-${string}`, string | number> = {
    '--deal-index': index,
    '--deal-turn': `${-angle}deg`,
  }
  return start
}

interface HitStripProps {
  id: string
  isDisabled: boolean
  left: number
  right: number
}

/**
 * What fingers and mice meet: the card's place in the fan, whatever the card itself does there, and a little around it.
 * It is part of the card's button, so that a finger that explores the screen for a screen reader finds the card.
 */
function HitStrip({ id, isDisabled, left, right }: HitStripProps) {
  const cx = useCx()
  return (
    <div
      className={cx('pt-hand-hit')}
      style={{ left, right }}
      aria-disabled={isDisabled || undefined}
      data-testid={`hand-hit-${id}`}
    />
  )
}

/**
 * When the fan closes or opens, the card swings over from where it was. While cards are dealt the next swing comes before
 * the last one is over, and takes over from there: the browser runs one at a time beside the page's own work.
 */
function useMakeRoom(swing: { current: HTMLElement | null }, angle: number): void {
  const before = useRef(angle)
  const running = useRef<{ turn: number; animation: Animation } | null>(null)
  useLayoutEffect(() => {
    const last = running.current
    const progress = last?.animation.effect?.getComputedTiming().progress ?? 1
    const turn = before.current - angle + (last ? last.turn * (1 - progress) : 0)
    before.current = angle
    const element = swing.current
    if (!element?.animate || Math.abs(turn) < 0.01 || isMotionReduced(element)) return
    const animation = element.animate([{ rotate: `${turn}deg` }, { rotate: '0deg' }], {
      duration: REFAN_MS,
      easing: REFAN_EASING,
    })
    last?.animation.finish()
    running.current = { turn, animation }
  }, [swing, angle])
}

const SHAKE = [0, -5, 4, -3, 1.5, 0].map((x) => ({ transform: `translateX(${x}px)` }))

function useShake(swing: { current: HTMLElement | null }, refusedCount: number): void {
  useLayoutEffect(() => {
    const element = swing.current
    if (refusedCount > 0 && element?.animate && !isMotionReduced(element)) element.animate(SHAKE, { duration: 300 })
  }, [swing, refusedCount])
}
