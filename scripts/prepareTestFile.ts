import { afterAll, vi } from 'vitest'
import { WebSocket } from 'ws'

/** While all tests run in parallel, many things take longer than the default limit of a second. */
const WAIT_TIMEOUT_MS = 30_000

const { waitFor, waitUntil } = vi
vi.waitFor = (callback, options = WAIT_TIMEOUT_MS) => waitFor(callback, options)
vi.waitUntil = (callback, options = WAIT_TIMEOUT_MS) => waitUntil(callback, options)

if ('document' in globalThis) {
  const { configure } = await import('@testing-library/react')
  configure({ asyncUtilTimeout: WAIT_TIMEOUT_MS })
}

// The backend client needs a WebSocket, which Node has from version 22 on.
if (!('WebSocket' in globalThis)) Object.assign(globalThis, { WebSocket })

// Test files that run one after another in the same process share its environment variables.
afterAll(() => {
  vi.unstubAllEnvs()
})
