import { resolveBackendConfig } from '../backend/backendConfig'
import type { QualityClient } from './clientQuality'

/**
 * Returns a client that sends telemetry while the page is being closed. The usual backend client would first read the
 * session, which takes too long; a `keepalive` request starts immediately and continues after the page is closed.
 */
export function beaconClient(): QualityClient {
  const { url, anonKey } = resolveBackendConfig()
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
