import { type PointerEvent, useEffect, useMemo, useRef, useState } from 'react'
import type { CardView } from '../../engine/view/tableView'
import { DRAG_START_PX } from '../stage/tableGeometry'
import { DraggedCardAnimation } from './draggedCard'
import { artboardScaleAt, findArtboard } from './findArtboard'
import { isMotionReduced } from './isMotionReduced'

/** A click within this time after a drag was caused by the drag and is ignored. Touch devices can send it late. */
const LATE_CLICK_MS = 350

export interface DraggedCard {
  readonly cardId: string
  readonly isOver: boolean
}

interface DragRecord {
  readonly card: CardView
  readonly pointerId: number
  /** The position of the pointer at the start of the drag, in screen pixels. */
  readonly startX: number
  readonly startY: number
  /** The element inside the card that moves with the pointer. */
  readonly element: HTMLElement
  readonly angle: number
  /** The position of the trick area on the screen; null while the table shows none. */
  readonly trickRect: DOMRect | null
  readonly artboardScale: number
  animation: DraggedCardAnimation | null
  isOverDrop: boolean
}

interface DragListeners {
  /** Called when a card is dropped on the trick area. */
  readonly onDrop: (card: CardView, element: HTMLElement) => void
  readonly onOverChange: (isOver: boolean) => void
}

/**
 * Lets the player drag one card at a time. The state of the drag is kept outside React, which renders only when the
 * drag starts, when it enters or leaves the trick area, and when it ends.
 */
export function useCardDrag(cards: readonly CardView[], listeners: DragListeners) {
  const latest = useRef(listeners)
  latest.current = listeners
  const record = useRef<DragRecord | null>(null)
  const suppressClickUntil = useRef(0)
  const [dragged, setDragged] = useState<DraggedCard | null>(null)

  const drag = useMemo(() => {
    const setOver = (current: DragRecord, isOver: boolean) => {
      if (current.isOverDrop === isOver) return
      current.isOverDrop = isOver
      latest.current.onOverChange(isOver)
    }
    const end = (wasPlayed = false) => {
      const current = record.current
      if (!current) return
      record.current = null
      current.animation?.release(wasPlayed)
      setOver(current, false)
      setDragged(null)
    }
    const recordOfPointer = (event: PointerEvent) =>
      record.current?.pointerId === event.pointerId ? record.current : null

    return {
      end,
      /** True if a click was caused by the drag that has just ended. Such a click must not play a card. */
      ignoresClick: () => Date.now() < suppressClickUntil.current,

      press(event: PointerEvent<HTMLElement>, card: CardView, element: HTMLElement, angle: number) {
        suppressClickUntil.current = 0
        if (record.current || event.button > 0) return
        capture(event)
        const table = findArtboard(element) ?? document
        record.current = {
          card,
          pointerId: event.pointerId,
          startX: event.clientX,
          startY: event.clientY,
          element,
          angle,
          trickRect: table.querySelector('.pt-trick-area')?.getBoundingClientRect() ?? null,
          artboardScale: artboardScaleAt(element),
          animation: null,
          isOverDrop: false,
        }
      },

      move(event: PointerEvent) {
        const current = recordOfPointer(event)
        if (!current) return
        const dx = event.clientX - current.startX
        const dy = event.clientY - current.startY
        if (!current.animation && Math.hypot(dx, dy) <= DRAG_START_PX) return
        current.animation ??= new DraggedCardAnimation(current.element, current.angle, isMotionReduced(current.element))
        const isOver = contains(current.trickRect, event.clientX, event.clientY)
        setOver(current, isOver)
        current.animation.moveTo(dx / current.artboardScale, dy / current.artboardScale, isOver)
        const { id: cardId } = current.card
        setDragged((shown) => (shown?.cardId === cardId && shown.isOver === isOver ? shown : { cardId, isOver }))
      },

      release(event: PointerEvent<HTMLElement>) {
        const current = recordOfPointer(event)
        if (!current) return
        releaseCapture(event)
        if (current.animation) suppressClickUntil.current = Date.now() + LATE_CLICK_MS
        const isPlayed = current.animation !== null && current.isOverDrop
        if (isPlayed) latest.current.onDrop(current.card, current.element)
        end(isPlayed)
      },

      cancel(event: PointerEvent<HTMLElement>) {
        if (!recordOfPointer(event)) return
        releaseCapture(event)
        end()
      },
    }
  }, [])

  // The dragged card can disappear from the hand, because the turn timer may play it. The drag then ends.
  const draggedId = dragged?.cardId ?? record.current?.card.id
  const isCardGone = draggedId !== undefined && !cards.some((card) => card.id === draggedId)
  useEffect(() => {
    if (isCardGone) drag.end()
  }, [isCardGone, drag])
  useEffect(() => () => drag.end(), [drag])

  return { dragged, drag }
}

function contains(rect: DOMRect | null, x: number, y: number): boolean {
  return rect !== null && x >= rect.left && x <= rect.right && y >= rect.top && y <= rect.bottom
}

function capture({ currentTarget, target, pointerId }: PointerEvent<HTMLElement>): void {
  try {
    const pressedElement = target instanceof HTMLElement ? target : currentTarget
    pressedElement.setPointerCapture(pointerId)
  } catch {
    // If the browser does not capture the pointer, the drag works only while the pointer is above the hand.
  }
}

function releaseCapture({ target, pointerId }: PointerEvent<HTMLElement>): void {
  try {
    if (target instanceof HTMLElement) target.releasePointerCapture(pointerId)
  } catch {
    // The pointer was not captured, or has been released already.
  }
}
