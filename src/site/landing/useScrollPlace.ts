import { type RefObject, useEffect, useRef, useState } from 'react'
import { LANDING_SCENES, sceneElement } from './landingScenes'

/** Where the visitor is: the scene that fills most of the middle of the window, and a bar for the whole way. */
export function useScrollPlace(): { activeIndex: number; progressBar: RefObject<HTMLDivElement | null> } {
  const [activeIndex, setActiveIndex] = useState(0)
  const progressBar = useRef<HTMLDivElement>(null)

  useEffect(() => {
    const sections: Element[] = LANDING_SCENES.map(sceneElement).filter((element) => element !== null)
    if (sections.length === 0) return

    const observer = new IntersectionObserver(
      (entries) => {
        let most = 0
        let fullest: Element | undefined
        for (const { isIntersecting, intersectionRatio, target } of entries) {
          if (!isIntersecting || intersectionRatio <= most) continue
          most = intersectionRatio
          fullest = target
        }
        if (fullest) setActiveIndex(sections.indexOf(fullest))
      },
      { rootMargin: '-20% 0px -40% 0px', threshold: [0.25, 0.5, 0.75] },
    )
    for (const section of sections) observer.observe(section)

    // Drawn past React: nothing else on the page depends on it, and it changes with every frame of a scroll.
    const showProgress = () => {
      const { scrollHeight, clientHeight } = document.documentElement
      const range = scrollHeight - clientHeight
      const progress = range > 0 ? Math.min(1, Math.max(0, window.scrollY / range)) : 0
      if (progressBar.current) progressBar.current.style.transform = `scaleX(${progress})`
    }
    showProgress()
    window.addEventListener('scroll', showProgress, { passive: true })
    return () => {
      observer.disconnect()
      window.removeEventListener('scroll', showProgress)
    }
  }, [])

  return { activeIndex, progressBar }
}
