import { type RefObject, useEffect } from 'react'
import { nextFrame, whenIdle } from '../../shell/hooks/scheduling'
import './sceneHeights.css'

const windowSize = () => `${window.innerWidth} ${window.innerHeight}`

const INPUT_EVENTS = ['pointermove', 'pointerdown', 'keydown'] as const

/** Number of sections at the top of the page that are always rendered, as in sceneHeights.css. */
const INITIALLY_RENDERED = 3

/**
 * Resolves when the visitor first uses pointer or keyboard. The sections are measured only after that, because their
 * heights matter only for links and scrolling.
 */
const firstUserInput = (signal: AbortSignal) =>
  new Promise((resolve) => {
    for (const eventType of INPUT_EVENTS)
      window.addEventListener(eventType, resolve, { once: true, passive: true, signal })
  })

/** Renders each hidden section once for a short time, so that the browser remembers its height. */
export function useSceneHeights(scenes: RefObject<HTMLElement | null>) {
  useEffect(() => {
    const main = scenes.current
    const page = main?.closest<HTMLElement>('.land-page')
    if (!main || !page) return
    const abortController = new AbortController()
    const { signal } = abortController
    async function measure(page: HTMLElement, hiddenScenes: Element[]) {
      await firstUserInput(signal)
      const size = windowSize()
      await document.fonts?.ready
      for (const scene of hiddenScenes) {
        await whenIdle()
        // The measuring stops once the visitor has scrolled, because changed heights would make the page jump.
        if (signal.aborted || window.scrollY > 0) return
        scene.toggleAttribute('data-measuring', true)
        await nextFrame()
        await nextFrame()
        scene.toggleAttribute('data-measuring', false)
      }
      page.dataset.measured = size
    }
    measure(page, [...main.children].slice(INITIALLY_RENDERED))
    return () => abortController.abort()
  }, [scenes])
}

/**
 * Renders all sections, so that the page can scroll to the exact position of one of them. Does nothing if their heights
 * are already known for the current window size.
 */
export function renderAllScenes() {
  const page = document.querySelector<HTMLElement>('.land-page')
  if (page && page.dataset.measured !== windowSize()) page.dataset.allDrawn = ''
}
