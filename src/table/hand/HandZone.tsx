/*
 * Draws the local player's cards as a fan and connects them to the hooks for input and focus. The
 * angles of the fan are calculated once per render and shared by the input hook, the spacing and
 * the cards. The input hook reports the dragged, pressed and refused card and decides which cards
 * are enabled, and the focus hook builds on that decision. The cards handle no events themselves,
 * because the handlers of both hooks sit on the element around them.
 */
import { useRef } from 'react'
import type { CardView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { useStageFlag } from '../stage/stageFlags'
import { HAND_CARD_WIDTH } from '../stage/tableGeometry'
import { fanAngles, fanSpacing } from './fanLayout'
import { HandCard, type HandCardState } from './HandCard'
import { UnplayableBubble } from './UnplayableBubble'
import type { UnplayableReasons } from './unplayableReasons'
import { useFocusOnRequest } from './useFocusOnRequest'
import { useHandFocus } from './useHandFocus'
import { useHandInput } from './useHandInput'
import './HandZone.css'

interface HandZoneProps {
  cards: readonly CardView[]
  /**
   * While true, the cards have no touch areas and the focus hook is told that the hand is busy.
   */
  dealing: boolean
  selectedId?: string
  isMyTurnActive: boolean
  onPlayCard: (card: CardView) => void
  pickingTrump?: boolean
  onPickTrump?: (card: CardView) => void
  /** Called when a dragged card enters or leaves the trick area. */
  onDragOverChange?: (isOver: boolean) => void
  /** The explanations for cards that cannot be played. */
  unplayableReasons?: UnplayableReasons
  /**
   * If false, the fan only gets an extra data attribute. The state of each card stays the same.
   */
  marksPlayable?: boolean
  suggestedId?: string | null
}

/** The touch area extends beyond both ends of the fan by this distance in px. */
const FAN_TOUCH_MARGIN = 16

/**
 * Relies on the markup of HandCard, which sets aria-disabled only on disabled cards and omits it
 * otherwise.
 */
const ENABLED_CARD = '[role="button"]:not([aria-disabled])'

/** The local player's cards. A tap, a key or a drag to the trick area plays a card. */
export function HandZone(props: HandZoneProps) {
  const {
    cards,
    dealing,
    selectedId,
    isMyTurnActive,
    pickingTrump = false,
    unplayableReasons,
    marksPlayable = true,
  } = props
  const cx = useCx()
  const fan = useRef<HTMLDivElement>(null)
  // Picking a trump takes precedence over playing a card, and null requests nothing.
  useFocusOnRequest(pickingTrump ? 'trump' : isMyTurnActive ? 'card' : null, () => {
    const find = (selector: string) => fan.current?.querySelector<HTMLElement>(selector)
    // A card that the player has already focused keeps the focus.
    return find(`${ENABLED_CARD}:focus`) ?? find(ENABLED_CARD)
  })

  const angles = fanAngles(cards.length, pickingTrump)
  // The two values after the spread replace those in the props, so the hook gets false and not
  // undefined if pickingTrump was left out.
  const handInput = useHandInput(fan, { ...props, angles, pickingTrump })
  const { dragged, unplayableReason, isEnabled } = handInput
  // Must follow the input hook, whose isEnabled it needs. The input handlers are spread after
  // these, so they would win if both hooks returned a handler of the same name.
  const focusHandlers = useHandFocus(fan, cards, { isBusy: dealing, isEnabled })

  useStageFlag('held', dragged !== null)

  // Must stay below all hooks, because React needs the same hooks in every render, also when the
  // hand becomes empty.
  if (cards.length === 0) return null

  // The result is -1 if no card is selected, and then no card may move aside. With the second of
  // five cards selected, the last three move.
  const selectedAt = cards.findIndex((card) => card.id === selectedId)
  // The shifts are centred on the middle of the fan: four cards lie at -1.5, -0.5, 0.5 and 1.5
  // times the gap. Each touch area ends where the next card begins to cover it, except on the last
  // card.
  const { cardGap, visibleWidth } = fanSpacing(angles, pickingTrump)
  // The reason can outlast its card. The index is then -1 and no bubble is drawn.
  const unplayableIndex = cards.findIndex((card) => card.id === unplayableReason?.cardId)
  return (
    <div className={cx('pt-hand-zone', dragged && 'pt-hand-zone--holding')}>
      <div
        ref={fan}
        className={cx('pt-hand-fan', pickingTrump && 'pt-hand-fan--picking')}
        role="group"
        aria-label="Your hand"
        data-testid="hand-fan"
        translate="no"
        data-anim={dealing ? 'deal' : undefined}
        data-unmarked={!marksPlayable || undefined}
        {...focusHandlers}
        {...handInput.handlers}
      >
        {cards.map((card, index) => (
          <HandCard
            key={card.id}
            id={card.id}
            rank={card.rank}
            suit={card.suit}
            isLockedTrump={card.lockedTrump === true}
            isSuggested={card.id === props.suggestedId}
            state={stateOf(card, selectedId, pickingTrump, isMyTurnActive)}
            isDisabled={!isEnabled(card)}
            // Between the player's turns the reasons change with every move, and screen readers would repeat them.
            reason={isMyTurnActive ? unplayableReasons?.[card.id] : undefined}
            index={index}
            shift={(index - (cards.length - 1) / 2) * cardGap}
            angle={angles[index]}
            touchAreaLeft={index === 0 ? -FAN_TOUCH_MARGIN : 0}
            touchAreaRight={index === cards.length - 1 ? -FAN_TOUCH_MARGIN : HAND_CARD_WIDTH - visibleWidth}
            isDealing={dealing}
            isMovedAside={selectedAt >= 0 && index > selectedAt}
            isPressing={handInput.pressingId === card.id}
            isPointedAt={handInput.pointedId === card.id}
            rejectedTaps={unplayableReason?.cardId === card.id ? unplayableReason.count : 0}
            dragState={dragged?.cardId === card.id ? (dragged.isOver ? 'over-drop' : 'dragging') : undefined}
          />
        ))}
      </div>
      {unplayableReason && unplayableIndex >= 0 && (
        <UnplayableBubble
          key={unplayableReason.count}
          reason={unplayableReason}
          angle={angles[unplayableIndex]}
          onHidden={handInput.hideUnplayableReason}
        />
      )}
    </div>
  )
}

/**
 * The order of the checks matters: a selected card stays "selected" while a trump is picked. Only
 * an explicit false makes a card "illegal", and only during the turn. Between turns, a locked
 * trump with legalToPlay false is therefore "locked-trump".
 */
function stateOf(card: CardView, selectedId: string | undefined, picking: boolean, isMyTurn: boolean): HandCardState {
  if (card.id === selectedId) return 'selected'
  if (picking) return 'pending'
  if (isMyTurn && card.legalToPlay === false) return 'illegal'
  if (card.legalToPlay) return 'playable'
  return card.lockedTrump ? 'locked-trump' : 'in-hand'
}
