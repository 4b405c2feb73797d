import { type ReactNode, startTransition, useLayoutEffect, useState } from 'react'
import { NavigationType, Router } from 'react-router'
import { followPages, keepPageHistory, pageNavigator, pageNow } from './pageHistory'

/** Connects the router to `pageHistory.ts`, which handles all navigation. */
export function PageRouter({ children }: { children: ReactNode }) {
  const [shown, show] = useState(() => ({ page: pageNow(), how: NavigationType.Pop }))
  useLayoutEffect(() => {
    keepPageHistory()
    return followPages((how) => {
      const next = { page: pageNow(), how }
      // The transition keeps the current page on the screen until the next page has loaded.
      startTransition(() => show(next))
    })
  }, [])
  return (
    <Router navigator={pageNavigator} location={shown.page} navigationType={shown.how}>
      {children}
    </Router>
  )
}
