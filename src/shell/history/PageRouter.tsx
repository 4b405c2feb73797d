import { type ReactNode, startTransition, useEffect, useLayoutEffect, useState } from 'react'
import { NavigationType, type Navigator, Router } from 'react-router'
import { useTopDialog } from '../controls/openDialogs'
import { createRepeatedTapFilter } from './ignoreRepeatedTap'
import { currentPage, NAVIGATION_TIMEOUT_MS, onNavigation, pageNavigator, startPageHistory } from './pageHistory'

/**
 * Returns a navigator with which a button goes back or forward only once. On slow phones the old page stays on the
 * screen for a while, and a second press would lead past the next page.
 */
function createPatientNavigator() {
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
  const [{ navigator, allowNextStep }] = useState(createPatientNavigator)
  const [taps] = useState(createRepeatedTapFilter)
  useLayoutEffect(() => {
    startPageHistory()
    return onNavigation((navigationType) => {
      const next = { page: currentPage(), navigationType }
      // The transition keeps the current page on the screen until the next page has loaded.
      startTransition(() => show(next))
    })
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the next page is on the screen
  useLayoutEffect(allowNextStep, [shown])
  const { pathname } = shown.page
  const topDialog = useTopDialog()
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page or dialog is on the screen
  useLayoutEffect(() => taps.pageShown(performance.now()), [pathname, topDialog])
  useEffect(() => {
    const filter = (event: MouseEvent) => taps.filter(event)
    window.addEventListener('pointerdown', taps.pointerDown, true)
    window.addEventListener('click', filter, true)
    return () => {
      window.removeEventListener('pointerdown', taps.pointerDown, true)
      window.removeEventListener('click', filter, true)
    }
  }, [taps])
  return (
    <Router navigator={navigator} location={shown.page} navigationType={shown.navigationType}>
      {children}
    </Router>
  )
}
