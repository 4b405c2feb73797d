import type { SupabaseClient } from '@supabase/supabase-js'
import { onReconnectOrReturn } from '../device/onReconnectOrReturn'
import { isSupabaseConfigured, resolveBackendConfig } from './backendConfig'
import { isRecord } from './isRecord'
import { lazyProxy } from './lazyProxy'

export { isRecord, isSupabaseConfigured as isBackendConfigured }

let loadedClient: SupabaseClient | undefined
let clientRequest: Promise<SupabaseClient> | undefined
let firstPage: Promise<unknown> = Promise.resolve()

/**
 * Delays the download of the backend client until `page` resolves. The client is larger than most pages and would delay
 * a first page that does not need the client.
 */
export function delayClientUntil(page: Promise<unknown>) {
  firstPage = page
}

/** Loads the client. After a failed download, the next call tries again. */
function loadClient(): Promise<SupabaseClient> {
  clientRequest ??= fetchClient().catch((failure) => {
    clientRequest = undefined
    throw failure
  })
  return clientRequest
}

async function fetchClient() {
  await firstPage
  const { getSupabaseBrowserClient } = await import('./backendClient')
  loadedClient = getSupabaseBrowserClient()
  for (const notifyLoaded of loadListeners) notifyLoaded()
  return loadedClient
}

const loadListeners = new Set<() => void>()

/** Resolves when the client has loaded. After a failure the download is repeated when the connection is back. */
export function onceClientLoaded(): Promise<void> {
  if (loadedClient) return Promise.resolve()
  const stop = onReconnectOrReturn(() => void loadClient().catch(() => {}))
  return new Promise<void>((resolve) => loadListeners.add(resolve)).finally(stop)
}

const clientProxy = lazyProxy(loadClient)

/**
 * Returns the shared client. While the client is loading, returns a proxy: await it before using channels. Throws in
 * builds without valid backend settings.
 */
export function getBackendClient(): SupabaseClient {
  if (loadedClient) return loadedClient
  resolveBackendConfig()
  return clientProxy
}

/** Returns the shared client, or undefined in builds without valid backend settings. */
export function backendOrUndefined(): SupabaseClient | undefined {
  try {
    return getBackendClient()
  } catch {
    return undefined
  }
}

/** Returns the first row of a procedure's result, which may be a list or a single row. */
export function firstRowOf(data: unknown): Record<string, unknown> | undefined {
  const row = Array.isArray(data) ? data[0] : data
  return isRecord(row) ? row : undefined
}

/** Returns true if the error means that the procedure does not exist in this deployment. */
export function isRpcMissingError(error: unknown): boolean {
  if (!isRecord(error)) return false
  if (error.code === '42883' || error.code === 'PGRST202') return true
  const message = typeof error.message === 'string' ? error.message.toLowerCase() : ''
  return message.includes('could not find function') || message.includes('does not exist')
}
