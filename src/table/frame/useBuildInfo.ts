import { useEffect, useState } from 'react'
import * as v from 'valibot'

const POLL_MS = 8000

const text = v.fallback(v.string(), '')
const schema = v.object({ builtAtLocal: text, sha: text })
export type GameBuildInfo = v.InferOutput<typeof schema>

/** Returns the version of the application that the server currently delivers. This tab may still run an older one. */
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
        // After an error, the next interval sends the request again.
      }
    }
    // The first request waits until the table has rendered.
    setTimeout(requestBuildInfo)
    const poll = setInterval(requestBuildInfo, POLL_MS)
    return () => {
      clearInterval(poll)
      abortController.abort()
    }
  }, [])
  return info
}
