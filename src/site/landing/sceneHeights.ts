import { type RefObject, useEffect } from 'react'
import './sceneHeights.css'

const windowSize = () => `${window.innerWidth} ${window.innerHeight}`

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

const quietMoment = () =>
  new Promise<unknown>((resolve) => {
    if (window.requestIdleCallback) window.requestIdleCallback(resolve)
    else setTimeout(resolve, 50)
  })

/** Draws what is below the first screen one scene at a time, for a moment: from then on the browser knows its height. */
export function useSceneHeights(scenes: RefObject<HTMLElement | null>) {
  useEffect(() => {
    const main = scenes.current
    const page = main?.closest<HTMLElement>('.land-page')
    if (!main || !page) return
    let left = false
    async function measure(page: HTMLElement, waiting: Element[]) {
      const size = windowSize()
      await document.fonts?.ready
      for (const scene of waiting) {
        await quietMoment()
        // Below a reader who has moved on, nothing may jump.
        if (left || window.scrollY > 0) return
        scene.toggleAttribute('data-measuring', true)
        await nextFrame()
        await nextFrame()
        scene.toggleAttribute('data-measuring', false)
      }
      page.dataset.measured = size
    }
    measure(page, [...main.children].slice(1))
    return () => {
      left = true
    }
  }, [scenes])
}

/** Where they are not known, or the window has changed, the whole page is laid out for the jump. */
export function knowSceneHeights(scene: Element) {
  const page = scene.closest<HTMLElement>('.land-page')
  if (page && page.dataset.measured !== windowSize()) page.dataset.allDrawn = ''
}
