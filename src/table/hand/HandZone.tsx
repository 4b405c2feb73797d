import { type KeyboardEvent, type PointerEvent, type SyntheticEvent, useRef, useState } from 'react'
import type { CardView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { HAND_CARD_WIDTH } from '../stage/tableGeometry'
import { useTableMark } from '../stage/tableMarks'
import { cardInFan } from './cardInFan'
import { fanAngles, fanSpacing } from './fanLayout'
import { HandCard, type HandCardState } from './HandCard'
import { OVER_SCALE } from './heldCard'
import type { PlayRefusals } from './playRefusals'
import { RefusalBubble, type ShownRefusal } from './RefusalBubble'
import { noteThrow } from './thrownCards'
import { useCalledFocus } from './useCalledFocus'
import { useCardDrag } from './useCardDrag'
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
  /** A dragged card comes over the trick area, or leaves it. */
  onDragOverChange?: (isOver: boolean) => void
  /** What a player hears who tries a card that cannot be played. */
  refusals?: PlayRefusals
  marksPlayable?: boolean
  suggestedId?: string | null
}

/** A tap so soon after a played card is the second half of a double tap and asks for nothing. */
const DOUBLE_TAP_MS = 500

/** The fan's ends are easy to miss: they can be touched so far beside the card, in px. */
const BEYOND_FAN = 16

const ARROWS: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 }

/** The local player's cards: a tap, a key or a throw on the trick plays one. */
export function HandZone(props: HandZoneProps) {
  const { cards, dealing, selectedId, isMyTurnActive, pickingTrump = false, refusals, marksPlayable = true } = props
  const cx = useCx()
  const fan = useRef<HTMLDivElement>(null)
  const [pressingId, setPressingId] = useState<string | null>(null)
  const [pointedId, setPointedId] = useState<string | null>(null)
  const playedAtMs = useRef(Number.NEGATIVE_INFINITY)
  const [refusal, setRefusal] = useState<ShownRefusal | null>(null)
  const ids = cards.map((card) => card.id)
  useKeptFocus(fan, ids)
  useCalledFocus(pickingTrump ? 'trump' : isMyTurnActive ? 'card' : null, () =>
    fan.current?.querySelector<HTMLElement>('[tabindex="0"]'),
  )

  const { dragged, drag } = useCardDrag(cards, {
    onDrop: (card, element) => {
      noteThrow(card.id, element, HAND_CARD_WIDTH * OVER_SCALE, 0)
      props.onPlayCard(card)
    },
    onOverChange: (isOver) => props.onDragOverChange?.(isOver),
  })

  useTableMark('held', dragged !== null)

  if (cards.length === 0) return null

  const selectedAt = cards.findIndex((card) => card.id === selectedId)
  const angles = fanAngles(cards.length, pickingTrump)
  const { air, visible } = fanSpacing(angles, pickingTrump)
  const isEnabled = (card: CardView) => pickingTrump || card.legalToPlay === true
  const cardUnder = ({ target }: SyntheticEvent) => {
    const id = target instanceof Element && target.closest<HTMLElement>('[data-card-id]')?.dataset.cardId
    return cards.find((card) => card.id === id)
  }
  const elementOf = (card: CardView) => cardInFan(fan.current, card.id)
  const liftOf = (card: CardView) => elementOf(card)?.querySelector<HTMLElement>('.pt-hand-card__lift')

  const activate = (card: CardView) => {
    if (!isEnabled(card)) {
      const text = refusals?.[card.id]
      const isSecondTap = performance.now() - playedAtMs.current < DOUBLE_TAP_MS
      if (text && !isSecondTap) setRefusal((before) => ({ text, cardId: card.id, count: (before?.count ?? 0) + 1 }))
    } else if (pickingTrump && props.onPickTrump) props.onPickTrump(card)
    else {
      const lift = liftOf(card)
      if (lift) noteThrow(card.id, lift, HAND_CARD_WIDTH, angles[cards.indexOf(card)])
      playedAtMs.current = performance.now()
      props.onPlayCard(card)
    }
  }

  const letGo = () => setPressingId(null)

  const onClick = (event: SyntheticEvent) => {
    const card = cardUnder(event)
    letGo()
    if (card && !drag.swallowsClick()) activate(card)
  }

  const onKeyDown = (event: KeyboardEvent) => {
    const card = cardUnder(event)
    if (!card) return
    if (event.key === 'Enter' || event.key === ' ') {
      event.preventDefault()
      if (!event.repeat) activate(card)
    } else if (event.key in ARROWS) {
      const next = cards[cards.indexOf(card) + ARROWS[event.key]]
      if (next) elementOf(next)?.focus()
    }
  }

  const onPointerDown = (event: PointerEvent<HTMLElement>) => {
    const card = cardUnder(event)
    const lift = card && liftOf(card)
    if (!lift) return
    setRefusal(null)
    if (isEnabled(card)) setPressingId(card.id)
    if (card.legalToPlay && !pickingTrump) drag.press(event, card, lift, angles[cards.indexOf(card)])
  }

  const onPointerMove = (event: PointerEvent) => {
    drag.move(event)
    if (event.pointerType === 'mouse' && event.buttons === 0) setPointedId(cardUnder(event)?.id ?? null)
  }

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
        onClick={onClick}
        onKeyDown={onKeyDown}
        // Taking a card with the focus off the table makes the browser lay the page out in the midst of it.
        onMouseDown={(event) => event.preventDefault()}
        onPointerDown={onPointerDown}
        onPointerMove={onPointerMove}
        onPointerUp={(event) => {
          // The click that follows at once draws the hand anyway.
          setTimeout(letGo)
          drag.release(event)
        }}
        onPointerCancel={(event) => {
          letGo()
          drag.cancel(event)
        }}
        onPointerLeave={() => setPointedId(null)}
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
            refusal={refusals?.[card.id]}
            index={index}
            shift={(index - (cards.length - 1) / 2) * air}
            angle={angles[index]}
            hitLeft={index === 0 ? -BEYOND_FAN : 0}
            hitRight={index === cards.length - 1 ? -BEYOND_FAN : HAND_CARD_WIDTH - visible}
            isDealing={dealing}
            isAside={selectedAt >= 0 && index > selectedAt}
            isPressing={pressingId === card.id}
            isPointedAt={pointedId === card.id}
            refusedCount={refusal?.cardId === card.id ? refusal.count : 0}
            dragState={dragged?.cardId === card.id ? (dragged.isOver ? 'over-drop' : 'dragging') : undefined}
          />
        ))}
      </div>
      {refusal && refusedAt >= 0 && (
        <RefusalBubble
          key={refusal.count}
          refusal={refusal}
          angle={angles[refusedAt]}
          onGone={() => setRefusal(null)}
        />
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
