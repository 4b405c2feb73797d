import { afterAll } from 'vitest'

if ('document' in globalThis) {
  const { configure } = await import('@testing-library/react')
  // Lazy-loaded components take long while all tests run in parallel. Components that are already loaded do not wait.
  configure({ asyncUtilTimeout: 8000 })
}

// The backend client may finish loading after the last test of a file and start an interval that is never cleared. The
// test runner would then wait for it forever.
afterAll(() => {
  Object.assign(globalThis, { setInterval: () => 0 })
})
