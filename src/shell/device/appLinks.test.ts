// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'

/**
 * Behaves like the phone's bridge: pending links go to the first listener only, and the latest link is reported again
 * after each reload.
 */
const bridge = vi.hoisted(() => {
  let waiting: string[] = []
  let newest: string | undefined
  let hear: ((opened: { url: string }) => void) | undefined
  return {
    open(url: string) {
      newest = url
      if (hear) hear({ url })
      else waiting.push(url)
    },
    reload() {
      hear = undefined
    },
    App: {
      async addListener(_event: string, listener: (opened: { url: string }) => void) {
        hear ??= listener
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
  const heard: (string | undefined)[][] = [[], []]
  for (const links of heard) {
    await appLinks.addListener('appUrlOpen', ({ url }) => links.push(url))
    const launched = await appLinks.getLaunchUrl()
    if (launched) links.push(launched.url)
  }
  return heard
}

test('every listener receives the links that open the app, and no link is opened again after a reload', async () => {
  bridge.open('first')
  const heard = await loadPage()
  bridge.open('second')
  bridge.open('second')
  expect(heard).toEqual(Array(2).fill(['first', 'second', 'second']))
  expect(await loadPage()).toEqual([[], []])
})
