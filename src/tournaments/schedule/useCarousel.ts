import { type RefObject, useEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'

const clampIndex = (count: number, card: number) => Math.min(count - 1, Math.max(0, card))

/** Returns the index of the visible card in a scrolling row, and a function that scrolls to another card. */
export function useCarousel(row: RefObject<HTMLElement | null>, count: number) {
  const [index, setIndex] = useState(0)
  /** Index of the card to which the row is scrolling. Cards passed on the way do not change `index`. */
  const target = useRef<number | null>(null)

  useEffect(() => {
    const element = row.current
    if (!element) return
    const subscribe = () => {
      const card = clampIndex(count, Math.round(element.scrollLeft / (element.clientWidth || 1)))
      if (target.current !== null && target.current !== card) return
      target.current = null
      setIndex(card)
    }
    // A touch or the mouse wheel interrupts the animation.
    const interruptScroll = () => {
      target.current = null
    }
    element.addEventListener('scroll', subscribe, { passive: true })
    element.addEventListener('pointerdown', interruptScroll, { passive: true })
    element.addEventListener('wheel', interruptScroll, { passive: true })
    return () => {
      element.removeEventListener('scroll', subscribe)
      element.removeEventListener('pointerdown', interruptScroll)
      element.removeEventListener('wheel', interruptScroll)
    }
  }, [row, count])

  const goTo = (card: number) => {
    const next = clampIndex(count, card)
    if (next === index) return
    setIndex(next)
    target.current = next
    const left = next * (row.current?.clientWidth ?? 0)
    row.current?.scrollTo({ left, behavior: prefersReducedMotion() ? 'auto' : 'smooth' })
  }
  return { index, goTo }
}
