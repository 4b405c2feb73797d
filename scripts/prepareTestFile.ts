import { createRequire } from 'node:module'
import { afterAll, vi } from 'vitest'

/** While all tests run in parallel, many things take longer than the default limit of a second. */
const WAIT_TIMEOUT_MS = 30_000

const { waitFor, waitUntil } = vi
vi.waitFor = (callback, options = WAIT_TIMEOUT_MS) => waitFor(callback, options)
vi.waitUntil = (callback, options = WAIT_TIMEOUT_MS) => waitUntil(callback, options)

if ('document' in globalThis) {
  const { configure } = await import('@testing-library/react')
  configure({ asyncUtilTimeout: WAIT_TIMEOUT_MS })
}

// The backend client needs a WebSocket, which Node has from version 22 on. The package is only loaded if a test uses it.
if (!('WebSocket' in globalThis)) {
  const get = () => createRequire(import.meta.url)('ws')
  Object.defineProperty(globalThis, 'WebSocket', { get, configurable: true })
}

afterAll(() => {
  // Test files that run one after another in the same process share its environment variables.
  vi.unstubAllEnvs()
  // If the backend client finishes loading after the last test of a file, it would start an interval that nothing stops,
  // and the test runner would wait forever. Therefore, no interval can start after the last test.
  Object.assign(globalThis, { setInterval: () => 0 })
})
