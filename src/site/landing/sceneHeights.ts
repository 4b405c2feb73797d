import { type RefObject, useEffect } from 'react'
import { nextFrame, quietMoment } from '../../shell/hooks/moments'
import './sceneHeights.css'

const windowSize = () => `${window.innerWidth} ${window.innerHeight}`

const HANDS = ['pointermove', 'pointerdown', 'keydown'] as const

/** So many scenes the style sheet beside this lets be. */
const DRAWN_AT_ONCE = 3

/** A visitor who only looks needs no heights, and a slow phone no more work; whoever reaches for a link soon does. */
const firstMove = (signal: AbortSignal) =>
  new Promise((resolve) => {
    for (const hand of HANDS) window.addEventListener(hand, resolve, { once: true, passive: true, signal })
  })

/** Draws what is below the first screen one scene at a time, for a moment: from then on the browser knows its height. */
export function useSceneHeights(scenes: RefObject<HTMLElement | null>) {
  useEffect(() => {
    const main = scenes.current
    const page = main?.closest<HTMLElement>('.land-page')
    if (!main || !page) return
    const leaving = new AbortController()
    const { signal } = leaving
    async function measure(page: HTMLElement, waiting: Element[]) {
      await firstMove(signal)
      const size = windowSize()
      await document.fonts?.ready
      for (const scene of waiting) {
        await quietMoment()
        // Below a reader who has moved on, nothing may jump.
        if (signal.aborted || window.scrollY > 0) return
        scene.toggleAttribute('data-measuring', true)
        await nextFrame()
        await nextFrame()
        scene.toggleAttribute('data-measuring', false)
      }
      page.dataset.measured = size
    }
    measure(page, [...main.children].slice(DRAWN_AT_ONCE))
    return () => leaving.abort()
  }, [scenes])
}

/** Where their heights are not known, or the window has changed, the whole page is laid out for the jump. */
export function drawAllScenes() {
  const page = document.querySelector<HTMLElement>('.land-page')
  if (page && page.dataset.measured !== windowSize()) page.dataset.allDrawn = ''
}
