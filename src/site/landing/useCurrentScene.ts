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
        let largestRatio = 0
        let largestScene: Element | undefined
        for (const { isIntersecting, intersectionRatio, target } of entries) {
          if (!isIntersecting || intersectionRatio <= largestRatio) continue
          largestRatio = intersectionRatio
          largestScene = target
        }
        if (largestScene) setActiveIndex(sections.indexOf(largestScene))
      },
      { rootMargin: '-20% 0px -40% 0px', threshold: [0.25, 0.5, 0.75] },
    )
    for (const section of sections) observer.observe(section)

    return () => observer.disconnect()
  }, [])

  return activeIndex
}
