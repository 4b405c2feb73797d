import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { afterFrame } from '../shell/hooks/afterFrame'

let isFirstPage = true
/** Some pages, such as match summaries, show their heading a few frames after they have opened. */
const MAX_FRAMES = 30

/**
 * Moves the focus to the heading of a page, or part of a page, that has just opened. Screen readers then read it and
 * continue from there. Returns a function that cancels the move.
 */
function focusHeading(): () => void {
  let framesLeft = MAX_FRAMES
  let cancel = () => {}
  const tryToFocus = () => {
    const heading = document.querySelector<HTMLElement>('#root h1')
    framesLeft--
    // A form or a dialog of the page may have taken the focus already.
    if (document.activeElement !== document.body) return
    if (!heading) {
      if (framesLeft > 0) cancel = afterFrame(tryToFocus)
      return
    }
    heading.tabIndex = -1
    heading.focus({ preventScroll: true })
  }
  tryToFocus()
  return () => cancel()
}

export function useHeadingFocus(isPageReady: boolean): void {
  const { pathname, search, hash } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: A page can contain several parts with their own URLs.
  useEffect(() => {
    if (!isPageReady) return
    // Screen readers read the first page of a visit by themselves.
    const isOpenedByPlayer = !isFirstPage
    isFirstPage = false
    return isOpenedByPlayer ? focusHeading() : undefined
  }, [isPageReady, pathname, search, hash])
}
