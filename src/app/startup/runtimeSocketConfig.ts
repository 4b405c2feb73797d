import { isRecord } from '../../shell/backend/backend'

declare global {
  interface Window {
    /** The operator's override of the game server's address, as served in /ws-config.json. */
    __WS_CONFIG__?: Record<string, unknown>
  }
}

/** The first render waits for this file; one that does not arrive in time counts as none. */
const PATIENCE_MS = 1500

export async function fetchRuntimeSocketConfig(): Promise<void> {
  if (typeof window === 'undefined') return
  try {
    const answer = await fetch('/ws-config.json', { cache: 'no-cache', signal: AbortSignal.timeout(PATIENCE_MS) })
    if (!answer.ok) return
    const config: unknown = await answer.json()
    if (isRecord(config) && typeof config.wsUrl === 'string' && config.wsUrl.startsWith('ws'))
      window.__WS_CONFIG__ = config
  } catch {
    // no file, no network or no JSON: the game server's usual address holds
  }
}
