import { type ComponentType, startTransition, useEffect, useState } from 'react'
import { useRetryOnReconnect } from '../backend/useRetryOnReconnect'

type LazyComponentState<Props> =
  { kind: 'loading' } | { kind: 'failed' } | { kind: 'ready'; component: ComponentType<Props> }

/**
 * Checks whether a new release has replaced this version, whose files then no longer exist. "silent" means that the
 * server does not respond.
 */
async function checkForNewRelease(): Promise<'replaced' | 'same' | 'silent'> {
  const mainScript = document.querySelector<HTMLScriptElement>('script[type="module"][src]')
  if (!mainScript) return 'same'
  return fetch(mainScript.src, { method: 'HEAD', cache: 'no-store' }).then(
    ({ status }) => (status === 404 ? 'replaced' : 'same'),
    () => 'silent',
  )
}

type Options<Props> = {
  /** The component, if it is already loaded. */
  loaded?: ComponentType<Props>
  /** If true, the page is never reloaded, even if that would solve the error. */
  keepsPageVisible?: boolean
}

/** Loads a component and returns its state and a function that retries after an error. */
export function useLazyComponent<Props>(
  load: () => Promise<ComponentType<Props>>,
  { loaded, keepsPageVisible }: Options<Props> = {},
) {
  const [loadResult, setLoadResult] = useState<{ load: unknown; state: LazyComponentState<Props> }>()
  const [attempt, setAttempt] = useState(0)
  const isLoaded = loaded !== undefined
  useEffect(() => {
    if (isLoaded) return
    let isUnmounted = false
    const setState = (state: LazyComponentState<Props>) => setLoadResult({ load, state })
    setState({ kind: 'loading' })
    load().then(
      (component) => {
        // A transition renders large components in small steps, which keeps slow phones responsive.
        startTransition(() => {
          if (!isUnmounted) setState({ kind: 'ready', component })
        })
      },
      async () => {
        const releaseStatus = keepsPageVisible ? 'silent' : await checkForNewRelease()
        if (isUnmounted) return
        // A reload helps after a new release, and in browsers that cache a failed import until the page is reloaded.
        const canReloadHelp = releaseStatus === 'replaced' || (releaseStatus === 'same' && attempt > 0)
        if (canReloadHelp) window.location.reload()
        else setState({ kind: 'failed' })
      },
    )
    return () => {
      isUnmounted = true
    }
  }, [load, attempt, isLoaded, keepsPageVisible])
  // Ignores the result if `load` has changed in the meantime.
  const state: LazyComponentState<Props> = loadResult?.load === load ? loadResult.state : { kind: 'loading' }
  // Another caller may have loaded the component in the meantime.
  const currentState: LazyComponentState<Props> =
    loaded && state.kind !== 'ready' ? { kind: 'ready', component: loaded } : state
  const retry = () => setAttempt(attempt + 1)
  useRetryOnReconnect(currentState.kind === 'failed', retry)
  return { state: currentState, retry }
}
