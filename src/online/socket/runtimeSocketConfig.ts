import { isRecord } from '../../shell/backend/isRecord'

declare global {
  interface Window {
    /** The operator's override of the game server's URL, as served in /ws-config.json. */
    __WS_CONFIG__?: Record<string, unknown>
  }
}

/** The timeout for loading the configuration file. The connection is opened afterwards. */
const CONFIG_TIMEOUT_MS = 8000

let configRequest: Promise<void> | undefined
let isConfigLoaded = false

/** True once the server has responded, even if the response sets no URL. */
export const isSocketConfigLoaded = () => isConfigLoaded

/**
 * A response without JSON counts as an empty configuration. Network errors are thrown, so that an incomplete response
 * is requested again.
 */
function ignoreInvalidJson(reason: unknown) {
  if (!(reason instanceof SyntaxError)) throw reason
}

async function requestConfig(): Promise<void> {
  try {
    const result = await fetch('/ws-config.json', {
      cache: 'no-cache',
      signal: AbortSignal.timeout(CONFIG_TIMEOUT_MS),
    })
    const config: unknown = result.ok && (await result.json().catch(ignoreInvalidJson))
    if (isRecord(config) && typeof config.wsUrl === 'string' && config.wsUrl.startsWith('ws'))
      window.__WS_CONFIG__ = config
    // The file is requested again after a server error, and after the login page of a public network.
    const isLoginPage = result.ok && result.headers.get('content-type')?.startsWith('text/html')
    isConfigLoaded = result.status < 500 && !isLoginPage
  } catch {
    // Without a network connection or a configuration, the default URL is used.
  }
}

/** Loads the configuration file. Resolves also after an error; the next call then sends a new request. */
export async function fetchRuntimeSocketConfig(): Promise<void> {
  if (isConfigLoaded || typeof window === 'undefined') return
  configRequest ??= requestConfig().finally(() => {
    configRequest = undefined
  })
  await configRequest
}
