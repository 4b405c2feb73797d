// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'

/**
 * Behaves like the phone's bridge: pending links go to the first listener only, and the latest link is reported again
 * after each reload.
 */
const bridge = vi.hoisted(() => {
  let pendingLinks: string[] = []
  let newest: string | undefined
  let listen: ((link: { url: string }) => void) | undefined
  return {
    open(url: string) {
      newest = url
      if (listen) listen({ url })
      else pendingLinks.push(url)
    },
    reload() {
      listen = undefined
    },
    /** Android restarts the app, which it had closed in the background, with the latest link. */
    restart() {
      pendingLinks = newest ? [newest] : []
      sessionStorage.clear()
    },
    App: {
      async addListener(_event: string, listener: (link: { url: string }) => void) {
        listen ??= listener
        for (const url of pendingLinks) listener({ url })
        pendingLinks = []
        return { remove: async () => {} }
      },
      getLaunchUrl: async () => newest && { url: newest },
    },
  }
})
vi.mock('@capacitor/app', () => ({ App: bridge.App }))

beforeEach(bridge.reload)

/** Loads the page with two listeners, one after the other, and returns the links that each of them received. */
async function loadPage() {
  bridge.reload()
  vi.resetModules()
  const { appLinks } = await import('./appLinks')
  const receivedUrls: (string | undefined)[][] = [[], []]
  for (const links of receivedUrls) {
    await appLinks.addListener('appUrlOpen', ({ url }) => links.push(url))
    const launchLink = await appLinks.getLaunchUrl()
    if (launchLink) links.push(launchLink.url)
  }
  return receivedUrls
}

test('every listener receives the links that open the app, and no link is opened again after a reload', async () => {
  bridge.open('first')
  const receivedUrls = await loadPage()
  bridge.open('second')
  bridge.open('second')
  expect(receivedUrls).toEqual(Array(2).fill(['first', 'second', 'second']))
  expect(await loadPage()).toEqual([[], []])
})

test('a link that the phone delivers again after a restart is opened only if the player may have just opened it', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const invite = 'https://play.example/r/ABC123'
  const restartAfter = async (minutes: number) => {
    vi.setSystemTime(Date.now() + minutes * 60_000)
    bridge.restart()
    return (await loadPage())[0]
  }
  bridge.open(invite)
  await loadPage()
  expect(await restartAfter(1)).toEqual([invite])
  expect(await restartAfter(30)).toEqual([])
  expect(await restartAfter(1), 'it stays old').toEqual([])
  bridge.open('app://callback?code=once')
  expect(await restartAfter(1)).toEqual([])
  vi.useRealTimers()
})
