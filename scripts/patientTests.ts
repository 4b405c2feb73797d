import { afterAll } from 'vitest'

if ('document' in globalThis) {
  const { configure } = await import('@testing-library/react')
  // Parts that come late take their time while everything is tested side by side; what is there at once costs nothing.
  configure({ asyncUtilTimeout: 8000 })
}

// The backend's client may arrive after a file's last test, and starts a clock that nobody stops: the runner, which waits
// until its window rests, would wait for ever.
afterAll(() => {
  Object.assign(globalThis, { setInterval: () => 0 })
})
