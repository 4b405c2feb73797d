import { useEffect, useRef } from 'react'
import './ReadingProgress.css'

/** How much of the page lies behind the reader, along the upper edge of the window. */
export function ReadingProgress({ className }: { className?: string }) {
  const bar = useRef<HTMLDivElement>(null)

  useEffect(() => {
    // Drawn past React: nothing else on the page depends on it, and it changes with every frame of a scroll.
    const show = () => {
      const { scrollHeight, clientHeight } = document.documentElement
      const range = scrollHeight - clientHeight
      const progress = range > 0 ? Math.min(1, Math.max(0, window.scrollY / range)) : 0
      if (bar.current) bar.current.style.transform = `scaleX(${progress})`
    }
    show()
    window.addEventListener('scroll', show, { passive: true })
    return () => window.removeEventListener('scroll', show)
  }, [])

  return <div className={className ? `land-progress ${className}` : 'land-progress'} ref={bar} aria-hidden="true" />
}
