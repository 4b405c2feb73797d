import { useEffect, useState } from 'react'
import * as v from 'valibot'
import { onReconnectOrReturn } from '../../shell/device/onReconnectOrReturn'

const text = v.fallback(v.string(), '')
const schema = v.object({ builtAtLocal: text, sha: text })
export type GameBuildInfo = v.InferOutput<typeof schema>

/**
 * Returns the version of the application that the server delivers, as of the player's last return to the page. This tab
 * may still run an older one.
 */
export function useBuildInfo(): GameBuildInfo | null {
  const [info, setInfo] = useState<GameBuildInfo | null>(null)
  useEffect(() => {
    const abortController = new AbortController()
    const requestBuildInfo = async () => {
      try {
        const result = await fetch('/build-info.json', { cache: 'no-store', signal: abortController.signal })
        if (!result.ok) return
        const parsed = v.safeParse(schema, await result.json())
        if (!parsed.success || abortController.signal.aborted) return
        const next = parsed.output
        setInfo((info) => (info?.sha === next.sha && info.builtAtLocal === next.builtAtLocal ? info : next))
      } catch {
        // The request is sent again when the player returns to the page.
      }
    }
    // The first request waits until the table has rendered.
    setTimeout(requestBuildInfo)
    const stop = onReconnectOrReturn(requestBuildInfo)
    return () => {
      stop()
      abortController.abort()
    }
  }, [])
  return info
}
