import { useEffect, useRef } from 'react'
import './ReadingProgress.css'

/** A bar at the top of the window that shows the scroll position. */
export function ReadingProgress({ className }: { className?: string }) {
  const bar = useRef<HTMLDivElement>(null)

  useEffect(() => {
    // Changes the element's style directly instead of rendering, because the value changes in every frame while
    // scrolling.
    const show = () => {
      const { scrollHeight, clientHeight } = document.documentElement
      const scrollRange = scrollHeight - clientHeight
      const progress = scrollRange > 0 ? Math.min(1, Math.max(0, window.scrollY / scrollRange)) : 0
      if (bar.current) bar.current.style.transform = `scaleX(${progress})`
    }
    show()
    window.addEventListener('scroll', show, { passive: true })
    return () => window.removeEventListener('scroll', show)
  }, [])

  return <div className={className ? `land-progress ${className}` : 'land-progress'} ref={bar} aria-hidden="true" />
}
