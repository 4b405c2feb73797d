import { type CSSProperties, memo, useLayoutEffect, useRef, useState } from 'react'
import { toSuitLetter } from '../../cardart/suitLetters'
import { TableCard } from '../../cardart/TableCard'
import type { CardView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { LockGlyph } from '../stage/LockGlyph'
import { HAND_CARD_WIDTH } from '../stage/tableGeometry'
import { cardName } from './cardNames'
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
  reason?: string
  /** The card's position in the fan, starting at 0 on the left. */
  index: number
  /** The distance in px by which the card is moved to the right. Negative for cards in the left half of the fan. */
  shift: number
  /** The card's rotation in degrees. */
  angle: number
  /** The distance in px from the card's left edge to its touch area. Negative if the area extends beyond the card. */
  touchAreaLeft: number
  /** The distance in px from the card's right edge to its touch area. Negative if the area extends beyond the card. */
  touchAreaRight: number
  isDealing: boolean
  /** True if the card moves to the right, to make room for a selected card on its left. */
  isMovedAside: boolean
  isPressing: boolean
  isPointedAt: boolean
  /** Increases with every attempt to play an unplayable card, which restarts the shake animation. */
  rejectedTaps: number
  dragState?: DragState
}

const FAN_ROTATION_MS = 280
const FAN_ROTATION_EASING = 'cubic-bezier(0.2, 0.8, 0.25, 1)'

/** A card in the player's hand. The fan handles its events. */
export const HandCard = memo(function HandCard(props: HandCardProps) {
  const { id, rank, suit, isLockedTrump, state, isDisabled, reason, index, shift, angle, dragState } = props
  const cx = useCx()
  const rotatingElement = useRef<HTMLDivElement>(null)
  // Only newly dealt cards have the deal animation. Cards that were already in the hand just move to their new places.
  const [dealStart] = useState(() => (props.isDealing ? { index, angle } : null))
  useFanRotation(rotatingElement, angle)
  useShake(rotatingElement, props.rejectedTaps)
  const style: CSSProperties & Record<`--${string}`, string | number> = {
    '--place-x': `${shift}px`,
    '--place-turn': `${angle}deg`,
    zIndex: dragState ? 200 : index,
  }
  const name = cardName({ rank, suit })
  return (
    <div className={cx('pt-hand-place')} style={style} data-card-id={id} data-aside={props.isMovedAside || undefined}>
      <div
        className={cx('pt-hand-card')}
        role="button"
        // Cards that cannot be played stay reachable, because players who listen read their hand with the keyboard.
        tabIndex={0}
        aria-disabled={isDisabled || undefined}
        aria-label={isLockedTrump ? `${name} (your closed trump card)` : name}
        aria-description={props.isSuggested ? 'Suggested card' : reason}
        data-testid={`hand-card-${id}`}
        data-card-state={state}
        data-drag-state={dragState}
        data-pressing={props.isPressing || undefined}
        data-pointed={props.isPointedAt || undefined}
        data-locked-trump={isLockedTrump || undefined}
        data-suggested={props.isSuggested || undefined}
      >
        <div
          ref={rotatingElement}
          className={cx('pt-hand-card__swing', dealStart && 'pt-hand-card__swing--dealt')}
          style={dealStart ? dealAnimationStart(dealStart) : undefined}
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
        {!props.isDealing && (
          <TouchArea id={id} isDisabled={isDisabled} left={props.touchAreaLeft} right={props.touchAreaRight} />
        )}
      </div>
    </div>
  )
})

/**
 * Returns the start of the deal animation. All cards start upright, whatever their angle in the fan, and follow each
 * other with a delay.
 */
function dealAnimationStart({ index, angle }: { index: number; angle: number }): CSSProperties {
  const start: CSSProperties & Record<`--deal-${string}`, string | number> = {
    '--deal-index': index,
    '--deal-turn': `${-angle}deg`,
  }
  return start
}

interface TouchAreaProps {
  id: string
  isDisabled: boolean
  left: number
  right: number
}

/**
 * The touch area of a card, slightly larger than its visible part. It does not move when the card is raised. It is
 * inside the card's button, so that screen readers on touch devices find the card under the finger.
 */
function TouchArea({ id, isDisabled, left, right }: TouchAreaProps) {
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
 * Rotates the card to its new angle when the number of cards changes. During the deal the angle changes again before
 * the rotation has ended, so each rotation continues from the current angle. The Web Animations API runs it outside the
 * main thread.
 */
function useFanRotation(rotatingElement: { current: HTMLElement | null }, angle: number): void {
  const previousAngle = useRef(angle)
  const runningRotation = useRef<{ turn: number; animation: Animation } | null>(null)
  useLayoutEffect(() => {
    const lastRotation = runningRotation.current
    const progress = lastRotation?.animation.effect?.getComputedTiming().progress ?? 1
    const turn = previousAngle.current - angle + (lastRotation ? lastRotation.turn * (1 - progress) : 0)
    previousAngle.current = angle
    const element = rotatingElement.current
    if (!element?.animate || Math.abs(turn) < 0.01 || isMotionReduced(element)) return
    const animation = element.animate([{ rotate: `${turn}deg` }, { rotate: '0deg' }], {
      duration: FAN_ROTATION_MS,
      easing: FAN_ROTATION_EASING,
    })
    lastRotation?.animation.finish()
    runningRotation.current = { turn, animation }
  }, [rotatingElement, angle])
}

const SHAKE = [0, -5, 4, -3, 1.5, 0].map((x) => ({ transform: `translateX(${x}px)` }))

function useShake(rotatingElement: { current: HTMLElement | null }, rejectedTaps: number): void {
  useLayoutEffect(() => {
    const element = rotatingElement.current
    if (rejectedTaps > 0 && element?.animate && !isMotionReduced(element)) element.animate(SHAKE, { duration: 300 })
  }, [rotatingElement, rejectedTaps])
}
