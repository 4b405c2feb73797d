import { useEffect, useState } from 'react'
import { LANDING_SCENES, sceneElement } from './landingScenes'

/** Returns the index of the section in the middle of the window. */
export function useCurrentScene(): number {
  const [activeIndex, setActiveIndex] = useState(0)

  useEffect(() => {
    const sections: Element[] = LANDING_SCENES.map(sceneElement).filter((element) => element !== null)
    if (sections.length === 0) return

    const observer = new IntersectionObserver(
      (entries) => {
        // On a busy device, one call reports several positions of the page. Only the last one counts.
        const current = entries.findLast(({ isIntersecting }) => isIntersecting)
        if (current) setActiveIndex(sections.indexOf(current.target))
      },
      // Reduces the observed area to a line across the middle of the window.
      { rootMargin: '-50% 0px' },
    )
    for (const section of sections) observer.observe(section)

    return () => observer.disconnect()
  }, [])

  return activeIndex
}
