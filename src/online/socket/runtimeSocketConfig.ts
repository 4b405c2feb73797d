import { isRecord } from '../../shell/backend/isRecord'

declare global {
  interface Window {
    /** The operator's override of the game server's address, as served in /ws-config.json. */
    __WS_CONFIG__?: Record<string, unknown>
  }
}

/** How long the first page waits for the file, and how long a connection does. */
const START_PATIENCE_MS = 1500
const ANSWER_PATIENCE_MS = 8000

let asking: Promise<void> | undefined
let settled = false

/** Whether the server has said where games are played, be it that it has nothing to say. */
export const isSocketConfigSettled = () => settled

async function ask(): Promise<void> {
  try {
    const answer = await fetch('/ws-config.json', {
      cache: 'no-cache',
      signal: AbortSignal.timeout(ANSWER_PATIENCE_MS),
    })
    // A server in trouble is asked again; one without such a file is not.
    settled = answer.status < 500
    if (!answer.ok) return
    const config: unknown = await answer.json()
    if (isRecord(config) && typeof config.wsUrl === 'string' && config.wsUrl.startsWith('ws'))
      window.__WS_CONFIG__ = config
  } catch {
    // no network or no JSON: the game server's usual address holds
  }
}

/** Settles with the server's answer. After a failure the next caller asks anew. */
export async function socketConfigAnswer(): Promise<void> {
  if (settled || typeof window === 'undefined') return
  asking ??= ask().finally(() => {
    asking = undefined
  })
  await asking
}

/** Start-up waits for this, and holds up the first page only so long; connections then wait for the rest. */
export async function fetchRuntimeSocketConfig(): Promise<void> {
  await Promise.race([socketConfigAnswer(), new Promise((resolve) => setTimeout(resolve, START_PATIENCE_MS))])
}
