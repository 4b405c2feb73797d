import { type ComponentType, startTransition, useEffect, useState } from 'react'
import { useRetryOnReconnect } from '../backend/useRetryOnReconnect'
import { afterFrame } from '../hooks/afterFrame'
import { readText, writeText } from '../storage/storage'
import { type LazyComponent, preloadComponents } from './lazyComponent'

export type LazyComponentState<Props> =
  | { kind: 'loading' }
  /** `needsReload`: further attempts will hardly help, for example because a new release has replaced the files. */
  | { kind: 'failed'; needsReload: boolean }
  | { kind: 'ready'; component: ComponentType<Props> }

/** Time after which a failed download is repeated. It doubles with each attempt. */
const FIRST_RETRY_MS = 1000
const MAX_RETRY_MS = 30_000

/** Time after which a server that does not respond counts as unreachable. */
const SERVER_TIMEOUT_MS = 10_000

/** Session storage key of the last release that was reloaded because its files no longer existed. */
const RELOADED_RELEASE_KEY = 'velmora304:reloadedRelease'

/** The URL of this script, which is different in each release. */
const CURRENT_RELEASE = import.meta.url

/** Returns the status with which the server answers a request for a file, or 0 if it does not respond. */
const statusOf = (url: string) =>
  fetch(url, { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(SERVER_TIMEOUT_MS) }).then(
    ({ status }) => status,
    () => 0,
  )

/**
 * Checks whether a new release has replaced this version, whose files then no longer exist. "unavailable" means that the
 * server cannot deliver the page, for example while it restarts. A reload would then lose the game.
 */
async function checkForNewRelease(): Promise<'replaced' | 'same' | 'unavailable'> {
  const [page, script] = await Promise.all([window.location.href, CURRENT_RELEASE].map(statusOf))
  if (page !== 200) return 'unavailable'
  return script === 404 ? 'replaced' : 'same'
}

/** Loads the new release, unless a cache has returned the old one again. The page would otherwise reload forever. */
function openNewRelease(): boolean {
  if (readText(RELOADED_RELEASE_KEY, 'session') === CURRENT_RELEASE) return false
  writeText(RELOADED_RELEASE_KEY, CURRENT_RELEASE, 'session')
  window.location.reload()
  return true
}

/**
 * Loads a component, and repeats failed downloads until they succeed. Returns the component's state and a function that
 * tries again at once. `isPage` means that the component is the page which the player is opening: only then, the
 * document may be reloaded to get a new release.
 */
export function useLazyComponent<Props>({ load, loaded }: LazyComponent<Props>, isPage = false) {
  const [loadResult, setLoadResult] = useState<{ load: unknown; state: LazyComponentState<Props> }>()
  const [attempt, setAttempt] = useState(0)
  const isLoaded = loaded !== undefined
  useEffect(() => {
    if (isLoaded) return
    let isUnmounted = false
    let timer: ReturnType<typeof setTimeout> | undefined
    const setState = (state: LazyComponentState<Props>) => {
      if (!isUnmounted) setLoadResult({ load, state })
    }
    const tryToLoad = (retryMs: number): Promise<void> =>
      load().then(
        // A transition renders large components in small steps, which keeps slow phones responsive.
        (component) => startTransition(() => setState({ kind: 'ready', component })),
        async () => {
          const release = await checkForNewRelease()
          if (isUnmounted || (isPage && release === 'replaced' && openNewRelease())) return
          const needsReload = release === 'replaced' || (release === 'same' && attempt > 0)
          // Many downloads succeed at the second attempt, so only then an error is shown.
          if (needsReload || retryMs > FIRST_RETRY_MS) setState({ kind: 'failed', needsReload })
          timer = setTimeout(tryToLoad, retryMs, Math.min(2 * retryMs, MAX_RETRY_MS))
        },
      )
    setState({ kind: 'loading' })
    void tryToLoad(FIRST_RETRY_MS)
    return () => {
      isUnmounted = true
      clearTimeout(timer)
    }
  }, [load, attempt, isLoaded, isPage])
  // Ignores the result if `load` has changed in the meantime.
  const state: LazyComponentState<Props> = loadResult?.load === load ? loadResult.state : { kind: 'loading' }
  // Another caller may have loaded the component in the meantime.
  const currentState: LazyComponentState<Props> =
    loaded && state.kind !== 'ready' ? { kind: 'ready', component: loaded } : state
  const isReady = currentState.kind === 'ready'
  useEffect(() => {
    if (isReady) return afterFrame(preloadComponents)
  }, [isReady])
  const retry = () => setAttempt(attempt + 1)
  useRetryOnReconnect(currentState.kind === 'failed', retry)
  return { state: currentState, retry }
}
