import { isRecord } from '../../shell/backend/isRecord'

declare global {
  interface Window {
    /** The operator's override of the game server's address, as served in /ws-config.json. */
    __WS_CONFIG__?: Record<string, unknown>
  }
}

/** Pages do not wait for the file; a connection does, but no longer. */
const ANSWER_PATIENCE_MS = 8000

let asking: Promise<void> | undefined
let settled = false

/** Whether the server has said where games are played, be it that it has nothing to say. */
export const isSocketConfigSettled = () => settled

/** A file that holds something else counts as none; one that has not arrived whole is asked for again. */
function ifNoJson(reason: unknown) {
  if (!(reason instanceof SyntaxError)) throw reason
}

async function ask(): Promise<void> {
  try {
    const answer = await fetch('/ws-config.json', {
      cache: 'no-cache',
      signal: AbortSignal.timeout(ANSWER_PATIENCE_MS),
    })
    const config: unknown = answer.ok && (await answer.json().catch(ifNoJson))
    if (isRecord(config) && typeof config.wsUrl === 'string' && config.wsUrl.startsWith('ws'))
      window.__WS_CONFIG__ = config
    // The file is requested again after a server error, and after the login page of a public network.
    const isLoginPage = answer.ok && answer.headers.get('content-type')?.startsWith('text/html')
    settled = answer.status < 500 && !isLoginPage
  } catch {
    // no network or no JSON: the game server's usual address holds
  }
}

/** Settles with the server's answer. After a failure the next caller asks anew. */
export async function fetchRuntimeSocketConfig(): Promise<void> {
  if (settled || typeof window === 'undefined') return
  asking ??= ask().finally(() => {
    asking = undefined
  })
  await asking
}
