import { type ComponentType, startTransition, useEffect, useState } from 'react'
import { useAskAgain } from '../backend/useAskAgain'

type ArrivingCode<Props> = { kind: 'loading' } | { kind: 'failed' } | { kind: 'ready'; part: ComponentType<Props> }

/**
 * Checks whether a new release has replaced this version, whose files then no longer exist. "silent" means that the
 * server does not respond.
 */
async function askServer(): Promise<'replaced' | 'same' | 'silent'> {
  const first = document.querySelector<HTMLScriptElement>('script[type="module"][src]')
  if (!first) return 'same'
  return fetch(first.src, { method: 'HEAD', cache: 'no-store' }).then(
    ({ status }) => (status === 404 ? 'replaced' : 'same'),
    () => 'silent',
  )
}

type Options<Props> = {
  /** The component, if it is already loaded. */
  here?: ComponentType<Props>
  /** If true, the page is never reloaded, even if that would solve the error. */
  keepsPage?: boolean
}

/** Loads a component and returns its state and a function that retries after an error. */
export function useLateCode<Props>(
  load: () => Promise<ComponentType<Props>>,
  { here, keepsPage }: Options<Props> = {},
) {
  const [arrived, setArrived] = useState<{ by: unknown; code: ArrivingCode<Props> }>()
  const [attempt, setAttempt] = useState(0)
  const isHere = here !== undefined
  useEffect(() => {
    if (isHere) return
    let left = false
    const setCode = (code: ArrivingCode<Props>) => setArrived({ by: load, code })
    setCode({ kind: 'loading' })
    load().then(
      (part) => {
        // A transition renders large components in small steps, which keeps slow phones responsive.
        startTransition(() => {
          if (!left) setCode({ kind: 'ready', part })
        })
      },
      async () => {
        const server = keepsPage ? 'silent' : await askServer()
        if (left) return
        // Some browsers cache a failed import until the page is reloaded.
        const mayHelp = server === 'replaced' || (server === 'same' && attempt > 0)
        if (mayHelp) window.location.reload()
        else setCode({ kind: 'failed' })
      },
    )
    return () => {
      left = true
    }
  }, [load, attempt, isHere, keepsPage])
  // Ignores the result if `load` has changed in the meantime.
  const code: ArrivingCode<Props> = arrived?.by === load ? arrived.code : { kind: 'loading' }
  // Another caller may have loaded the component in the meantime.
  const arriving: ArrivingCode<Props> = here && code.kind !== 'ready' ? { kind: 'ready', part: here } : code
  const tryAgain = () => setAttempt(attempt + 1)
  useAskAgain(arriving.kind === 'failed', tryAgain)
  return { code: arriving, tryAgain }
}
