import { configFor } from '../backend/backendConfig'
import type { QualityClient } from './clientQuality'

/**
 * Sends rows while the page goes away. The shared client first asks for the session, and by then the page is gone;
 * this request leaves at once and outlives it.
 */
export function partingClient(): QualityClient {
  const { url, anonKey } = configFor()
  return {
    from: (table) => ({
      insert: (rows) =>
        fetch(`${url}/rest/v1/${table}`, {
          method: 'POST',
          keepalive: true,
          headers: { apikey: anonKey, authorization: `Bearer ${anonKey}`, 'content-type': 'application/json' },
          body: JSON.stringify(rows),
        }),
    }),
  }
}
