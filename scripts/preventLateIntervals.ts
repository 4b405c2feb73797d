import { afterAll } from 'vitest'

// If the backend client finishes loading after the last test of a file, it starts an interval that nothing stops, and
// the test runner waits forever. Therefore, no interval can start after the last test. Only for files with a VM context
// of their own: in a shared process, later files would have no intervals either.
afterAll(() => {
  Object.assign(globalThis, { setInterval: () => 0 })
})
