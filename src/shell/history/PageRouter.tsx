import { type ReactNode, startTransition, useLayoutEffect, useState } from 'react'
import { NavigationType, Router } from 'react-router'
import { followPages, keepPageHistory, pageNavigator, pageNow } from './pageHistory'

/** Shows the page of the browser's address; every way to another one goes through `pageHistory.ts`. */
export function PageRouter({ children }: { children: ReactNode }) {
  const [shown, show] = useState(() => ({ page: pageNow(), how: NavigationType.Pop }))
  useLayoutEffect(() => {
    keepPageHistory()
    return followPages((how) => {
      const next = { page: pageNow(), how }
      // The page that stands stays until the next one is there.
      startTransition(() => show(next))
    })
  }, [])
  return (
    <Router navigator={pageNavigator} location={shown.page} navigationType={shown.how}>
      {children}
    </Router>
  )
}
