import { type RefObject, useEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'

const clampIndex = (count: number, cardIndex: number) => Math.min(count - 1, Math.max(0, cardIndex))

/**
 * Controls a row of event panels that scrolls sideways. Returns the index of the visible panel, and a function that
 * scrolls to another one.
 */
export function useCarousel(row: RefObject<HTMLElement | null>, count: number) {
  const [index, setIndex] = useState(0)
  /** Index of the panel to which the row is scrolling. Panels passed on the way do not change `index`. */
  const target = useRef<number | null>(null)

  useEffect(() => {
    const element = row.current
    if (!element) return
    const handleScroll = () => {
      const cardIndex = clampIndex(count, Math.round(element.scrollLeft / (element.clientWidth || 1)))
      if (target.current !== null && target.current !== cardIndex) return
      target.current = null
      setIndex(cardIndex)
    }
    // A touch or the mouse wheel interrupts the animation.
    const interruptScroll = () => {
      target.current = null
    }
    element.addEventListener('scroll', handleScroll, { passive: true })
    element.addEventListener('pointerdown', interruptScroll, { passive: true })
    element.addEventListener('wheel', interruptScroll, { passive: true })
    return () => {
      element.removeEventListener('scroll', handleScroll)
      element.removeEventListener('pointerdown', interruptScroll)
      element.removeEventListener('wheel', interruptScroll)
    }
  }, [row, count])

  const goTo = (cardIndex: number) => {
    const next = clampIndex(count, cardIndex)
    if (next === index) return
    setIndex(next)
    target.current = next
    const left = next * (row.current?.clientWidth ?? 0)
    row.current?.scrollTo({ left, behavior: prefersReducedMotion() ? 'auto' : 'smooth' })
  }
  return { index, goTo }
}
