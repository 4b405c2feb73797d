import { afterAll, vi } from 'vitest'
import { WebSocket } from 'ws'

if ('document' in globalThis) {
  const { configure } = await import('@testing-library/react')
  // While all tests run in parallel, lazy-loaded components take longer than the default timeout.
  configure({ asyncUtilTimeout: 30_000 })
}

// The backend client needs a WebSocket, which Node has from version 22 on.
if (!('WebSocket' in globalThis)) Object.assign(globalThis, { WebSocket })

// The backend client may finish loading after the last test of a file and start an interval that is never cleared. The
// test runner would then wait for it forever.
afterAll(() => {
  Object.assign(globalThis, { setInterval: () => 0 })
})

// Test files that run one after another in the same process share its environment variables.
afterAll(() => {
  vi.unstubAllEnvs()
})
