import { type ComponentType, startTransition, useEffect, useState } from 'react'
import { useAskAgain } from '../backend/useAskAgain'

type ArrivingCode<Props> = { kind: 'loading' } | { kind: 'failed' } | { kind: 'ready'; part: ComponentType<Props> }

/** After a release the old version's pieces are gone, its first script among them; without a connection nobody answers. */
async function askServer(): Promise<'replaced' | 'same' | 'silent'> {
  const first = document.querySelector<HTMLScriptElement>('script[type="module"][src]')
  if (!first) return 'same'
  return fetch(first.src, { method: 'HEAD', cache: 'no-store' }).then(
    ({ status }) => (status === 404 ? 'replaced' : 'same'),
    () => 'silent',
  )
}

type Options<Props> = {
  /** It has come before. */
  here?: ComponentType<Props>
  /** Never loads the page anew, whatever that might help. */
  keepsPage?: boolean
}

/** Fetches what is drawn from a piece of code of its own; a lost connection offers another try. */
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
        // Drawn in small steps, so that a large page does not hold up a slow phone.
        startTransition(() => {
          if (!left) setCode({ kind: 'ready', part })
        })
      },
      async () => {
        const server = keepsPage ? 'silent' : await askServer()
        if (left) return
        // Some browsers remember a failed piece of code until the page is loaded anew.
        const mayHelp = server === 'replaced' || (server === 'same' && attempt > 0)
        if (mayHelp) window.location.reload()
        else setCode({ kind: 'failed' })
      },
    )
    return () => {
      left = true
    }
  }, [load, attempt, isHere, keepsPage])
  // What came for another part that stood in this place is not for this one.
  const code: ArrivingCode<Props> = arrived?.by === load ? arrived.code : { kind: 'loading' }
  // It may also have come for somebody else.
  const arriving: ArrivingCode<Props> = here && code.kind !== 'ready' ? { kind: 'ready', part: here } : code
  const tryAgain = () => setAttempt(attempt + 1)
  useAskAgain(arriving.kind === 'failed', tryAgain)
  return { code: arriving, tryAgain }
}
