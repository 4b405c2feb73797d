import { afterAll } from 'vitest'

// If the backend client finishes loading after the last test of a file, it starts an interval that nothing stops, and
// the test runner waits forever. This replacement is only for files with a VM context of their own: it would break the
// later files of a shared process.
afterAll(() => {
  Object.assign(globalThis, { setInterval: () => 0 })
})
