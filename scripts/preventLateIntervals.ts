import { afterAll } from 'vitest'

// The backend client may finish loading after the last test of a file and start an interval that is never cleared. The
// test runner would then wait for it forever.
afterAll(() => {
  Object.assign(globalThis, { setInterval: () => 0 })
})
