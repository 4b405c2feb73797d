import { useRef } from 'react'
import type { CardView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { HAND_CARD_WIDTH } from '../stage/tableGeometry'
import { useTableMark } from '../stage/tableMarks'
import { fanAngles, fanSpacing } from './fanLayout'
import { HandCard, type HandCardState } from './HandCard'
import type { PlayRefusals } from './playRefusals'
import { RefusalBubble } from './RefusalBubble'
import { useCalledFocus } from './useCalledFocus'
import { useHandTouches } from './useHandTouches'
import { useKeptFocus } from './useKeptFocus'
import './HandZone.css'

interface HandZoneProps {
  cards: readonly CardView[]
  dealing: boolean
  selectedId?: string
  isMyTurnActive: boolean
  onPlayCard: (card: CardView) => void
  pickingTrump?: boolean
  onPickTrump?: (card: CardView) => void
  /** Called when a dragged card enters or leaves the trick area. */
  onDragOverChange?: (isOver: boolean) => void
  /** The explanations for cards that cannot be played. */
  refusals?: PlayRefusals
  marksPlayable?: boolean
  suggestedId?: string | null
}

/** The touch area extends beyond both ends of the fan by this distance in px. */
const BEYOND_FAN = 16

/** The local player's cards. A tap, a key or a drag to the trick area plays a card. */
export function HandZone(props: HandZoneProps) {
  const { cards, dealing, selectedId, isMyTurnActive, pickingTrump = false, refusals, marksPlayable = true } = props
  const cx = useCx()
  const fan = useRef<HTMLDivElement>(null)
  const ids = cards.map((card) => card.id)
  useKeptFocus(fan, ids)
  useCalledFocus(pickingTrump ? 'trump' : isMyTurnActive ? 'card' : null, () => {
    const find = (selector: string) => fan.current?.querySelector<HTMLElement>(selector)
    // A card that the player has already focused keeps the focus.
    return find('[tabindex="0"]:focus') ?? find('[tabindex="0"]')
  })

  const angles = fanAngles(cards.length, pickingTrump)
  const touches = useHandTouches(fan, { ...props, angles, pickingTrump })
  const { dragged, refusal } = touches

  useTableMark('held', dragged !== null)

  if (cards.length === 0) return null

  const selectedAt = cards.findIndex((card) => card.id === selectedId)
  const { air, visible } = fanSpacing(angles, pickingTrump)
  const refusedAt = cards.findIndex((card) => card.id === refusal?.cardId)
  return (
    <div className={cx('pt-hand-zone', dragged && 'pt-hand-zone--holding')}>
      <div
        ref={fan}
        className={cx('pt-hand-fan', pickingTrump && 'pt-hand-fan--picking')}
        role="group"
        aria-label="Your hand"
        data-testid="hand-fan"
        data-anim={dealing ? 'deal' : undefined}
        data-unmarked={!marksPlayable || undefined}
        {...touches.handlers}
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
            isDisabled={!touches.isEnabled(card)}
            refusal={refusals?.[card.id]}
            index={index}
            shift={(index - (cards.length - 1) / 2) * air}
            angle={angles[index]}
            hitLeft={index === 0 ? -BEYOND_FAN : 0}
            hitRight={index === cards.length - 1 ? -BEYOND_FAN : HAND_CARD_WIDTH - visible}
            isDealing={dealing}
            isAside={selectedAt >= 0 && index > selectedAt}
            isPressing={touches.pressingId === card.id}
            isPointedAt={touches.pointedId === card.id}
            refusedCount={refusal?.cardId === card.id ? refusal.count : 0}
            dragState={dragged?.cardId === card.id ? (dragged.isOver ? 'over-drop' : 'dragging') : undefined}
          />
        ))}
      </div>
      {refusal && refusedAt >= 0 && (
        <RefusalBubble key={refusal.count} refusal={refusal} angle={angles[refusedAt]} onGone={touches.forgetRefusal} />
      )}
    </div>
  )
}

function stateOf(card: CardView, selectedId: string | undefined, picking: boolean, isMyTurn: boolean): HandCardState {
  if (card.id === selectedId) return 'selected'
  if (picking) return 'pending'
  if (isMyTurn && card.legalToPlay === false) return 'illegal'
  if (card.legalToPlay) return 'playable'
  return card.lockedTrump ? 'locked-trump' : 'in-hand'
}
