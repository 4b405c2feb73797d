import { type ComponentType, startTransition, useEffect, useLayoutEffect, useState } from 'react'
import { Button, ButtonLink } from '../shell/controls/Button'
import { currentProduct } from '../shell/product/product'
import { CrashGuard } from './CrashGuard'
import { endFirstScreen, pressAgain } from './firstScreen/firstScreen'
import { loadFonts } from './loadFonts'
import './PageLoader.css'

type Loading = { kind: 'loading' } | { kind: 'failed' } | { kind: 'ready'; page: ComponentType }

/** After a release the old version's pieces are gone, its first script among them; without a connection nobody answers. */
async function askServer(): Promise<'replaced' | 'same' | 'silent'> {
  const first = document.querySelector<HTMLScriptElement>('script[type="module"][src]')
  if (!first) return 'same'
  return fetch(first.src, { method: 'HEAD', cache: 'no-store' }).then(
    ({ status }) => (status === 404 ? 'replaced' : 'same'),
    () => 'silent',
  )
}

/** Fetches a page's own piece of code when it is first opened; a lost connection offers another try, never a white screen. */
export function PageLoader({ load }: { load: () => Promise<ComponentType> }) {
  const [state, setState] = useState<Loading>({ kind: 'loading' })
  const [attempt, setAttempt] = useState(0)

  useEffect(() => {
    let left = false
    setState({ kind: 'loading' })
    load().then(
      (page) => {
        loadFonts()
        // Drawn in small steps, so that a large page does not hold up a slow phone.
        startTransition(() => {
          if (!left) setState({ kind: 'ready', page })
        })
      },
      async () => {
        const server = await askServer()
        if (left) return
        // Some browsers remember a failed piece of code until the page is loaded anew.
        const mayHelp = server === 'replaced' || (server === 'same' && attempt > 0)
        if (mayHelp) window.location.reload()
        else setState({ kind: 'failed' })
      },
    )
    return () => {
      left = true
    }
  }, [load, attempt])

  useLayoutEffect(() => {
    if (state.kind !== 'loading') endFirstScreen()
  }, [state.kind])
  useEffect(() => {
    if (state.kind === 'ready') pressAgain()
  }, [state.kind])

  if (state.kind === 'ready')
    return (
      <CrashGuard
        fallback={
          <PageProblem
            testId="page-broken"
            title="Something went wrong on this page"
            text="Your progress is kept."
            onRetry={() => window.location.reload()}
          />
        }
      >
        <state.page />
      </CrashGuard>
    )
  if (state.kind === 'loading') return <div className="page-loading" data-testid="page-loading" aria-busy="true" />
  return (
    <PageProblem
      testId="page-load-failed"
      title="This page did not arrive"
      text="The connection may have been lost for a moment."
      onRetry={() => setAttempt(attempt + 1)}
    />
  )
}

type PageProblemProps = { testId: string; title: string; text: string; onRetry: () => void }

function PageProblem({ testId, title, text, onRetry }: PageProblemProps) {
  const { home } = currentProduct().routes
  return (
    <main className="page-problem" data-testid={testId} role="alert">
      <h1>{title}</h1>
      <p>{text}</p>
      <div className="page-problem-ways">
        <Button tone="gold" onClick={onRetry} data-testid="page-retry">
          Try again
        </Button>
        {window.location.pathname !== home && <ButtonLink to={home}>Home</ButtonLink>}
      </div>
    </main>
  )
}
