import { useEffect, useLayoutEffect } from 'react'
import { Button, ButtonLink } from '../shell/controls/Button'
import { SlowLoading } from '../shell/controls/SlowLoading'
import { Spinner } from '../shell/controls/Spinner'
import { useLazyComponent } from '../shell/controls/useLazyComponent'
import { currentProduct } from '../shell/product/product'
import { ErrorBoundary } from './ErrorBoundary'
import { endFirstScreen, replayClick } from './firstScreen/firstScreen'
import { loadFonts } from './loadFonts'
import { type LazyPage, MAIN_PAGES } from './pages'
import { useHeadingFocus } from './useHeadingFocus'
import './PageLoader.css'

/** Loads the code of a page when it is first opened. Shows a Retry button if loading fails. */
export function PageLoader({ page }: { page: LazyPage }) {
  const { state, retry } = useLazyComponent(page, true)
  // An invitation's short URL only redirects to the page of private tables, whose first screen is already visible.
  const isRedirect = state.kind === 'ready' && page === MAIN_PAGES['/r/:code']
  useLayoutEffect(() => {
    if (state.kind === 'ready') loadFonts()
    if (state.kind !== 'loading' && !isRedirect) endFirstScreen()
  }, [state.kind, isRedirect])
  useEffect(() => {
    if (state.kind === 'ready' && !isRedirect) replayClick()
  }, [state.kind, isRedirect])
  useHeadingFocus(state.kind === 'ready')

  if (state.kind === 'ready')
    return (
      <ErrorBoundary fallback={<BrokenPage />}>
        <state.component />
      </ErrorBoundary>
    )
  if (state.kind === 'loading')
    return (
      <div className="page-loading" data-testid="page-loading" aria-busy="true">
        <Spinner />
        <SlowLoading />
      </div>
    )
  return (
    <PageProblem
      testId="page-load-failed"
      title="This page did not arrive"
      text="The connection may have been lost for a moment."
      onRetry={state.needsReload ? () => window.location.reload() : retry}
    />
  )
}

/** Shown instead of a page that threw an error while rendering or unmounting. */
export const BrokenPage = () => (
  <PageProblem
    testId="page-broken"
    title="Something went wrong on this page"
    text="Your progress is kept."
    reloadsApp
    onRetry={() => window.location.reload()}
  />
)

type PageProblemProps = {
  testId: string
  title: string
  text: string
  /** If true, the home link reloads the whole application, whose state may be broken after the error. */
  reloadsApp?: boolean
  onRetry: () => void
}

function PageProblem({ testId, title, text, reloadsApp, onRetry }: PageProblemProps) {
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
          <ButtonLink to={home} reloadDocument={reloadsApp}>
            Home
          </ButtonLink>
        )}
      </div>
    </main>
  )
}
