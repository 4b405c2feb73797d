import { useEffect, useState } from 'react'

export interface TargetBox {
  readonly top: number
  readonly left: number
  readonly width: number
  readonly height: number
  /** Rotation of the box, which follows the rotation of a card in the hand. */
  readonly rotate: string
}

const MARGIN_PX = 6
/**
 * Interval in ms at which the highlighted element is measured again. No event reports that the cards fan out or that
 * the table is scaled.
 */
const POLL_MS = 240

/**
 * Selectors for a card in the hand and for its visible part. Cards in the hand overlap, so only the visible part is
 * highlighted.
 */
const HAND_CARD_SELECTOR = '[data-card-id]'
const CARD_STRIP_SELECTOR = '[data-testid^="hand-hit-"]'

function measureTarget(selector: string): TargetBox | null {
  const target = document.querySelector(selector)
  const handCard = target?.closest(HAND_CARD_SELECTOR)
  const strip = handCard?.querySelector<HTMLElement>(CARD_STRIP_SELECTOR)
  const rect = (strip ?? target)?.getBoundingClientRect()
  if (!rect || rect.width === 0 || rect.height === 0) return null
  const { width, height, turn } = handCard && strip ? rotatedSize(handCard, strip, rect) : { ...sizeOf(rect), turn: 0 }
  return {
    top: rect.top + (rect.height - height) / 2 - MARGIN_PX,
    left: rect.left + (rect.width - width) / 2 - MARGIN_PX,
    width: width + 2 * MARGIN_PX,
    height: height + 2 * MARGIN_PX,
    rotate: `${turn}rad`,
  }
}

const sizeOf = ({ width, height }: DOMRect) => ({ width, height })

/**
 * Returns the size and rotation of a rotated element. The browser reports only the size of its upright bounding box.
 */
function rotatedSize(handCard: Element, { offsetWidth, offsetHeight }: HTMLElement, around: DOMRect) {
  const { a, b } = new DOMMatrix(getComputedStyle(handCard).transform)
  const turn = Math.atan2(b, a)
  const scale = around.height / (offsetHeight * Math.cos(turn) + offsetWidth * Math.abs(Math.sin(turn)))
  return { width: offsetWidth * scale, height: offsetHeight * scale, turn }
}

const isSame = (a: TargetBox | null, b: TargetBox | null) =>
  a === b ||
  (a !== null &&
    b !== null &&
    a.top === b.top &&
    a.left === b.left &&
    a.width === b.width &&
    a.height === b.height &&
    a.rotate === b.rotate)

/**
 * Returns the position and size of an element on the screen, with a small margin. Returns `null` while the element is
 * not visible.
 */
export function useTargetBox(selector: string | null): TargetBox | null {
  const [targetBox, setTargetBox] = useState<TargetBox | null>(null)

  useEffect(() => {
    if (selector === null) return
    let frame = 0
    const measure = () => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(() => {
        const next = measureTarget(selector)
        setTargetBox((previous) => (isSame(previous, next) ? previous : next))
      })
    }
    measure()
    const target = document.querySelector(selector)
    const resizeObserver = new ResizeObserver(measure)
    if (target) resizeObserver.observe(target)
    const mutationObserver = new MutationObserver(measure)
    mutationObserver.observe(document.body, {
      attributeFilter: ['style', 'class', 'data-card-state'],
      childList: true,
      subtree: true,
    })
    window.addEventListener('resize', measure)
    window.addEventListener('orientationchange', measure)
    const poll = setInterval(measure, POLL_MS)
    return () => {
      cancelAnimationFrame(frame)
      resizeObserver.disconnect()
      mutationObserver.disconnect()
      window.removeEventListener('resize', measure)
      window.removeEventListener('orientationchange', measure)
      clearInterval(poll)
      setTargetBox(null)
    }
  }, [selector])

  return targetBox
}
