import { useEffect } from 'react'
import { useLocation } from 'react-router'

let isFirstPage = true

/**
 * Moves the focus to the heading of a page that has just opened, so that screen readers read it and continue from there.
 * They read the first page of a visit by themselves.
 */
function focusHeading() {
  const isOpenedByPlayer = !isFirstPage
  isFirstPage = false
  const heading = document.querySelector<HTMLElement>('#root h1')
  // If the page contains a form or opens a dialog, this may have the focus already.
  if (!heading || !isOpenedByPlayer || document.activeElement !== document.body) return
  heading.tabIndex = -1
  heading.focus({ preventScroll: true })
}

export function useHeadingFocus(isPageReady: boolean): void {
  const { pathname } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: Pages such as news posts stay mounted for another path.
  useEffect(() => {
    if (isPageReady) focusHeading()
  }, [isPageReady, pathname])
}
