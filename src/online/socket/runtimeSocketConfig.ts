import { isRecord } from '../../shell/backend/isRecord'

declare global {
  interface Window {
    /** The operator's override of the game server's URL, as served in /ws-config.json. */
    __WS_CONFIG__?: Record<string, unknown>
  }
}

/** The timeout for loading the configuration file. The connection is opened afterwards. */
const ANSWER_PATIENCE_MS = 8000

let asking: Promise<void> | undefined
let settled = false

/** True once the server has responded, even if the response sets no URL. */
export const isSocketConfigSettled = () => settled

/**
 * A response without JSON counts as an empty configuration. Network errors are thrown, so that an incomplete response
 * is requested again.
 */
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
    // without a network or a configuration, the default URL is used
  }
}

/** Loads the configuration file. Resolves also after an error; the next call then sends a new request. */
export async function fetchRuntimeSocketConfig(): Promise<void> {
  if (settled || typeof window === 'undefined') return
  asking ??= ask().finally(() => {
    asking = undefined
  })
  await asking
}
