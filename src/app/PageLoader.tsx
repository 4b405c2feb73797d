import { useCallback, useEffect, useLayoutEffect } from 'react'
import { Button, ButtonLink } from '../shell/controls/Button'
import { Spinner } from '../shell/controls/Spinner'
import { useLateCode } from '../shell/controls/useLateCode'
import { currentProduct } from '../shell/product/product'
import { arrivedPage, fetchPage } from './arrivedPages'
import { CrashGuard } from './CrashGuard'
import { endFirstScreen, pressAgain } from './firstScreen/firstScreen'
import { loadFonts } from './loadFonts'
import type { PageRoute } from './pages'
import './PageLoader.css'

/** Loads the code of a page when it is first opened. Shows a Retry button if loading fails. */
export function PageLoader({ load }: Pick<PageRoute, 'load'>) {
  const fetchCode = useCallback(() => fetchPage(load), [load])
  const { code, tryAgain } = useLateCode(fetchCode, { here: arrivedPage(load) })
  useLayoutEffect(() => {
    if (code.kind === 'ready') loadFonts()
    if (code.kind !== 'loading') endFirstScreen()
  }, [code.kind])
  useEffect(() => {
    if (code.kind === 'ready') pressAgain()
  }, [code.kind])

  if (code.kind === 'ready')
    return (
      <CrashGuard fallback={<BrokenPage />}>
        <code.part />
      </CrashGuard>
    )
  if (code.kind === 'loading')
    return (
      <div className="page-loading" data-testid="page-loading" aria-busy="true">
        <Spinner />
      </div>
    )
  return (
    <PageProblem
      testId="page-load-failed"
      title="This page did not arrive"
      text="The connection may have been lost for a moment."
      onRetry={tryAgain}
    />
  )
}

/** Shown instead of a page that threw an error while rendering or unmounting. */
export const BrokenPage = () => (
  <PageProblem
    testId="page-broken"
    title="Something went wrong on this page"
    text="Your progress is kept."
    startsAnew
    onRetry={() => window.location.reload()}
  />
)

type PageProblemProps = {
  testId: string
  title: string
  text: string
  /** If true, the home link reloads the whole application, whose state may be broken after the error. */
  startsAnew?: boolean
  onRetry: () => void
}

function PageProblem({ testId, title, text, startsAnew, onRetry }: PageProblemProps) {
  const { home } = currentProduct().routes
  return (
    <main className="v-state page-problem" data-testid={testId} role="alert">
      <h1 className="v-heading">{title}</h1>
      <p className="v-state-text">{text}</p>
      <div className="page-problem-ways">
        <Button tone="gold" onClick={onRetry} data-testid="page-retry">
          Try again
        </Button>
        {window.location.pathname !== home && (
          <ButtonLink to={home} reloadDocument={startsAnew}>
            Home
          </ButtonLink>
        )}
      </div>
    </main>
  )
}
