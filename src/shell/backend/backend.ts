import type { SupabaseClient } from '@supabase/supabase-js'
import { getSupabaseBrowserClient, isSupabaseConfigured } from './backendClient'
import { isRecord } from './isRecord'

export { getSupabaseBrowserClient as getBackendClient, isRecord, isSupabaseConfigured as isBackendConfigured }

/** The shared client, or nothing when this build has no usable backend settings. */
export function backendOrNothing(): SupabaseClient | undefined {
  try {
    return getSupabaseBrowserClient()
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
