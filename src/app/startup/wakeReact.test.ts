/*
 * Runs the real React over a message channel that drops messages while the page is being left, and
 * checks that a return to the page gets rendering going again. The order matters: the window is
 * replaced first, then wakeReactAfterReturn wraps its channel, and only then is React imported,
 * because it creates its channel while loading.
 */
import { Window } from 'happy-dom'
import { expect, test, vi } from 'vitest'
import { wakeReactAfterReturn } from './wakeReact'

test('React goes on after a return to a page whose last message was lost', async () => {
  let isLeaving = false
  class LossyChannel {
    readonly port1 = { onmessage() {} }
    /**
     * Delivers a message in a later task, as a browser does, or drops it while isLeaving is true.
     */
    readonly port2 = { postMessage: () => void (isLeaving || setTimeout(() => this.port1.onmessage())) }
  }
  // In the test runner's own browser environment, React would be loaded before the test.
  const window = Object.assign(new Window(), { MessageChannel: LossyChannel })
  vi.stubGlobal('window', window)
  wakeReactAfterReturn()
  const { document, navigator, MessageChannel } = window
  // React would prefer `setImmediate`, which browsers lack.
  const globals = { document, navigator, MessageChannel, setImmediate: undefined }
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value)
  const { createRoot } = await import('react-dom/client')
  const page = globalThis.document.createElement('div')
  const root = createRoot(page)
  root.render('Lobby')
  await vi.waitFor(() => expect(page.textContent).toBe('Lobby'))

  isLeaving = true
  root.render('Lobby in the background')
  // Lets a timer pass, so React's message for this render is sent and lost. React still counts on
  // it and sends no other for 'Store'.
  await new Promise((resolve) => setTimeout(resolve))
  isLeaving = false
  window.dispatchEvent(Object.assign(new window.Event('pageshow'), { persisted: true }))
  root.render('Store')
  await vi.waitFor(() => expect(page.textContent).toBe('Store'))
})
