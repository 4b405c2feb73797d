// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'

/**
 * Behaves like the phone's bridge: pending links go to the first listener only, and the latest link is reported again
 * after each reload.
 */
const bridge = vi.hoisted(() => {
  let waiting: string[] = []
  let newest: string | undefined
  let listen: ((opened: { url: string }) => void) | undefined
  return {
    open(url: string) {
      newest = url
      if (listen) listen({ url })
      else waiting.push(url)
    },
    reload() {
      listen = undefined
    },
    App: {
      async addListener(_event: string, listener: (opened: { url: string }) => void) {
        listen ??= listener
        for (const url of waiting) listener({ url })
        waiting = []
        return { remove: async () => {} }
      },
      getLaunchUrl: async () => newest && { url: newest },
    },
  }
})
vi.mock('@capacitor/app', () => ({ App: bridge.App }))

/** Loads the page with two listeners, one after the other, and returns the links that each of them received. */
async function loadPage() {
  bridge.reload()
  vi.resetModules()
  const { appLinks } = await import('./appLinks')
  const received: (string | undefined)[][] = [[], []]
  for (const links of received) {
    await appLinks.addListener('appUrlOpen', ({ url }) => links.push(url))
    const launched = await appLinks.getLaunchUrl()
    if (launched) links.push(launched.url)
  }
  return received
}

test('every listener receives the links that open the app, and no link is opened again after a reload', async () => {
  bridge.open('first')
  const received = await loadPage()
  bridge.open('second')
  bridge.open('second')
  expect(received).toEqual(Array(2).fill(['first', 'second', 'second']))
  expect(await loadPage()).toEqual([[], []])
})
