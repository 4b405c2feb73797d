import { type ComponentType, startTransition, useEffect, useState } from 'react'
import { useRetryOnReconnect } from '../backend/useRetryOnReconnect'
import { afterFrame } from '../hooks/afterFrame'
import { hasRunningMatch } from '../hooks/runningMatch'
import { readText, writeText } from '../storage/storage'
import { type LazyComponent, preloadComponents } from './lazyComponent'

export type LazyComponentState<Props> =
  | { kind: 'loading' }
  /** `outdated`: a new release has replaced the files, but the page cannot be reloaded during a match. */
  | { kind: 'failed'; reason: 'connection' | 'outdated' }
  | { kind: 'ready'; component: ComponentType<Props> }

/** Time after which a server that does not respond counts as unreachable. */
const RELEASE_CHECK_TIMEOUT_MS = 10_000

/** Session storage key of the last release that was reloaded because its files no longer existed. */
const RELOADED_RELEASE_KEY = 'velmora304:reloadedRelease'

/** Time after which the download of the first page is repeated. */
const FIRST_RETRY_MS = 1000

let hasRenderedComponent = false

/**
 * Loads a component. The first page of a visit is requested twice before the player sees an error. In the meantime, the
 * script in index.html can reload the page, which is necessary in browsers that cache a failed import.
 */
const loadPatiently = <Props>(load: LazyComponent<Props>['load']) =>
  load().catch(async (error) => {
    if (hasRenderedComponent) throw error
    await new Promise((resolve) => setTimeout(resolve, FIRST_RETRY_MS))
    return load()
  })

/** Returns the URL of the main script, which is different in each release. */
const currentRelease = () => document.querySelector<HTMLScriptElement>('script[type="module"][src]')?.src ?? ''

/**
 * Checks whether a new release has replaced this version, whose files then no longer exist. "silent" means that the
 * server does not respond.
 */
async function checkForNewRelease(): Promise<'replaced' | 'same' | 'silent'> {
  const release = currentRelease()
  if (!release) return 'same'
  return fetch(release, {
    method: 'HEAD',
    cache: 'no-store',
    signal: AbortSignal.timeout(RELEASE_CHECK_TIMEOUT_MS),
  }).then(
    ({ status }) => (status === 404 ? 'replaced' : 'same'),
    () => 'silent',
  )
}

/**
 * Loads a component and returns its state and a function that retries after an error. `reloads` tells whether the page
 * may be reloaded if that solves the error, for example after a new release.
 */
export function useLazyComponent<Props>(
  { load, loaded }: LazyComponent<Props>,
  reloads: 'always' | 'unless-playing' | 'never',
) {
  const [loadResult, setLoadResult] = useState<{ load: unknown; state: LazyComponentState<Props> }>()
  const [attempt, setAttempt] = useState(0)
  const isLoaded = loaded !== undefined
  useEffect(() => {
    if (isLoaded) return
    let isUnmounted = false
    const setState = (state: LazyComponentState<Props>) => setLoadResult({ load, state })
    setState({ kind: 'loading' })
    loadPatiently(load).then(
      (component) => {
        // A transition renders large components in small steps, which keeps slow phones responsive.
        startTransition(() => {
          if (!isUnmounted) setState({ kind: 'ready', component })
        })
      },
      async () => {
        const releaseStatus = reloads === 'never' ? 'silent' : await checkForNewRelease()
        if (isUnmounted) return
        // A reload helps after a new release, and in browsers that cache a failed import until the page is reloaded.
        // If a cache still contains the old page, the page would reload forever, so only the player can repeat it.
        const canReloadHelp =
          attempt > 0
            ? releaseStatus !== 'silent'
            : releaseStatus === 'replaced' && readText(RELOADED_RELEASE_KEY, 'session') !== currentRelease()
        const mayReload = reloads === 'always' || !hasRunningMatch()
        if (canReloadHelp && mayReload) {
          writeText(RELOADED_RELEASE_KEY, currentRelease(), 'session')
          window.location.reload()
        } else
          setState({ kind: 'failed', reason: releaseStatus === 'replaced' && !mayReload ? 'outdated' : 'connection' })
      },
    )
    return () => {
      isUnmounted = true
    }
  }, [load, attempt, isLoaded, reloads])
  // Ignores the result if `load` has changed in the meantime.
  const state: LazyComponentState<Props> = loadResult?.load === load ? loadResult.state : { kind: 'loading' }
  // Another caller may have loaded the component in the meantime.
  const currentState: LazyComponentState<Props> =
    loaded && state.kind !== 'ready' ? { kind: 'ready', component: loaded } : state
  const isReady = currentState.kind === 'ready'
  useEffect(() => {
    if (!isReady) return
    hasRenderedComponent = true
    return afterFrame(preloadComponents)
  }, [isReady])
  const retry = () => setAttempt(attempt + 1)
  useRetryOnReconnect(currentState.kind === 'failed', retry)
  return { state: currentState, retry }
}
