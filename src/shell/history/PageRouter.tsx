import { type ReactNode, startTransition, useEffect, useLayoutEffect, useState } from 'react'
import { NavigationType, type Navigator, Router } from 'react-router'
import { useTopDialog } from '../controls/openDialogs'
import { currentPage, NAVIGATION_TIMEOUT_MS, onNavigation, pageNavigator, startPageHistory } from './pageHistory'
import { repeatedTaps } from './repeatedTapFilter'

/**
 * Returns a navigator that goes back or forward only once until the next page is shown. On slow phones the old page
 * stays on the screen for a while, and a second press of its Back button would skip a page.
 */
function createSingleStepNavigator() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const allowNextStep = () => {
    clearTimeout(timer)
    timer = undefined
  }
  const navigator: Navigator = {
    ...pageNavigator,
    go(delta) {
      if (timer !== undefined) return
      timer = setTimeout(allowNextStep, NAVIGATION_TIMEOUT_MS)
      pageNavigator.go(delta)
    },
  }
  return { navigator, allowNextStep }
}

/** Connects the router to `pageHistory.ts`, which handles all navigation. */
export function PageRouter({ children }: { children: ReactNode }) {
  const [shown, show] = useState(() => ({ page: currentPage(), navigationType: NavigationType.Pop }))
  const [{ navigator, allowNextStep }] = useState(createSingleStepNavigator)
  useLayoutEffect(() => {
    startPageHistory()
    return onNavigation((navigationType) => {
      const next = { page: currentPage(), navigationType }
      // The transition keeps the current page on the screen until the next page has loaded.
      startTransition(() => show(next))
    })
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs whenever another page is shown
  useLayoutEffect(allowNextStep, [shown])
  const { pathname } = shown.page
  const topDialog = useTopDialog()
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs whenever another page or dialog is shown
  useLayoutEffect(() => repeatedTaps.pageShown(performance.now()), [pathname, topDialog])
  useEffect(() => {
    const { pointerDown, filter } = repeatedTaps
    window.addEventListener('pointerdown', pointerDown, true)
    window.addEventListener('click', filter, true)
    return () => {
      window.removeEventListener('pointerdown', pointerDown, true)
      window.removeEventListener('click', filter, true)
    }
  }, [])
  return (
    <Router navigator={navigator} location={shown.page} navigationType={shown.navigationType}>
      {children}
    </Router>
  )
}
