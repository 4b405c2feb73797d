import type { SupabaseClient } from '@supabase/supabase-js'
import { onReturn } from '../device/onReturn'
import { configFor, isSupabaseConfigured } from './backendConfig'
import { isRecord } from './isRecord'
import { onItsWay } from './onItsWay'

export { isRecord, isSupabaseConfigured as isBackendConfigured }

let here: SupabaseClient | undefined
let arriving: Promise<SupabaseClient> | undefined
let turn: Promise<unknown> = Promise.resolve()

/** The client is larger than most pages. Where the first page shows nothing of the backend, it fetches it after that. */
export function fetchClientAfter(page: Promise<unknown>) {
  turn = page
}

/** A client whose code did not come is fetched again for the next who needs it. */
function arrive(): Promise<SupabaseClient> {
  arriving ??= fetchClient().catch((failure) => {
    arriving = undefined
    throw failure
  })
  return arriving
}

async function fetchClient() {
  await turn
  const { getSupabaseBrowserClient } = await import('./backendClient')
  here = getSupabaseBrowserClient()
  for (const tell of waiting) tell()
  return here
}

const waiting = new Set<() => void>()

/** Ends when the client is here, whoever has fetched it; after a failure it is fetched again when the connection is back. */
export function onceClientLoaded(): Promise<void> {
  if (here) return Promise.resolve()
  const stop = onReturn(() => void arrive().catch(() => {}))
  return new Promise<void>((resolve) => waiting.add(resolve)).finally(stop)
}

const early = onItsWay(arrive)

/** The shared client; throws where this build has no usable backend settings. Channels need the awaited one. */
export function getBackendClient(): SupabaseClient {
  if (here) return here
  configFor()
  return early
}

/** The shared client, or nothing when this build has no usable backend settings. */
export function backendOrNothing(): SupabaseClient | undefined {
  try {
    return getBackendClient()
  } catch {
    return undefined
  }
}

/** Procedures answer one row as a list or bare. */
export function firstRowOf(data: unknown): Record<string, unknown> | undefined {
  const row = Array.isArray(data) ? data[0] : data
  return isRecord(row) ? row : undefined
}

/** Whether the answer says that the procedure is not deployed, so that its feature shows itself unavailable. */
export function isRpcMissingError(error: unknown): boolean {
  if (!isRecord(error)) return false
  if (error.code === '42883' || error.code === 'PGRST202') return true
  const message = typeof error.message === 'string' ? error.message.toLowerCase() : ''
  return message.includes('could not find function') || message.includes('does not exist')
}
