import { type RefObject, useEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'

const within = (count: number, card: number) => Math.min(count - 1, Math.max(0, card))

/** Which of several cards, each as wide as the row that scrolls them, is in view; and how to get to another. */
export function useCarousel(row: RefObject<HTMLElement | null>, count: number) {
  const [index, setIndex] = useState(0)
  /** The card that the row is on its way to. Those it passes are not in view. */
  const target = useRef<number | null>(null)

  useEffect(() => {
    const element = row.current
    if (!element) return
    const follow = () => {
      const card = within(count, Math.round(element.scrollLeft / (element.clientWidth || 1)))
      if (target.current !== null && target.current !== card) return
      target.current = null
      setIndex(card)
    }
    // The player stops the row where they like.
    const takeOver = () => {
      target.current = null
    }
    element.addEventListener('scroll', follow, { passive: true })
    element.addEventListener('pointerdown', takeOver, { passive: true })
    element.addEventListener('wheel', takeOver, { passive: true })
    return () => {
      element.removeEventListener('scroll', follow)
      element.removeEventListener('pointerdown', takeOver)
      element.removeEventListener('wheel', takeOver)
    }
  }, [row, count])

  const goTo = (card: number) => {
    const next = within(count, card)
    if (next === index) return
    setIndex(next)
    target.current = next
    const left = next * (row.current?.clientWidth ?? 0)
    row.current?.scrollTo({ left, behavior: prefersReducedMotion() ? 'auto' : 'smooth' })
  }
  return { index, goTo }
}
