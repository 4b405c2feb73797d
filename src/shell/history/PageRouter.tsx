import { type ReactNode, startTransition, useLayoutEffect, useState } from 'react'
import { NavigationType, Router } from 'react-router'
import { currentPage, onNavigation, pageNavigator, startPageHistory } from './pageHistory'

/** Connects the router to `pageHistory.ts`, which handles all navigation. */
export function PageRouter({ children }: { children: ReactNode }) {
  const [shown, show] = useState(() => ({ page: currentPage(), navigationType: NavigationType.Pop }))
  useLayoutEffect(() => {
    startPageHistory()
    return onNavigation((navigationType) => {
      const next = { page: currentPage(), navigationType }
      // The transition keeps the current page on the screen until the next page has loaded.
      startTransition(() => show(next))
    })
  }, [])
  return (
    <Router navigator={pageNavigator} location={shown.page} navigationType={shown.navigationType}>
      {children}
    </Router>
  )
}
