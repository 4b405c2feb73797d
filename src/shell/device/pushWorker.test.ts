import { readFileSync } from 'node:fs'
import { runInNewContext } from 'node:vm'
import { expect, test, vi } from 'vitest'

const source = readFileSync('public/push-worker.js', 'utf8')
const ORIGIN = 'https://cards.test'

type Page = { url: string; focused?: boolean; postMessage: () => void; focus: () => Promise<void> }
const page = (url: string, options: Partial<Page> = {}): Page => ({
  url,
  postMessage: vi.fn(),
  focus: vi.fn(async () => {}),
  ...options,
})

function startWorker({ configured = true, pages = [] as Page[] } = {}) {
  const listeners = new Map<string, (event: unknown) => void>()
  const showNotification = vi.fn()
  const openWindow = vi.fn()
  const warn = vi.fn()
  const self = {
    location: { origin: ORIGIN },
    registration: { showNotification },
    clients: { matchAll: async () => pages, openWindow },
    addEventListener: (name: string, listener: (event: unknown) => void) => listeners.set(name, listener),
  }
  runInNewContext(configured ? source.replace(/[A-Z]+_PLACEHOLDER/g, 'set') : source, { self, URL, console: { warn } })
  const send = async (name: string, event: object) => {
    let pendingWork: unknown
    listeners.get(name)?.({ ...event, waitUntil: (promise: unknown) => (pendingWork = promise) })
    await pendingWork
  }
  return {
    push: (message: unknown) => send('push', { data: { json: () => message } }),
    tap: (data: unknown) => send('notificationclick', { notification: { data, close() {} } }),
    showNotification,
    openWindow,
    warn,
  }
}

test('a worker without configuration shows no notifications but still handles taps', async () => {
  const worker = startWorker({ configured: false })
  await worker.push({})
  await worker.tap({ deepLink: '' })
  expect(worker.warn).toHaveBeenCalledOnce()
  expect(worker.showNotification).not.toHaveBeenCalled()
  expect(worker.openWindow).toHaveBeenCalledWith('/lobby')
})

test('a notification shows its own text or the default, and replaces an earlier one with the same tag', async () => {
  const worker = startWorker({ pages: [page(`${ORIGIN}/lobby`)] })
  await worker.push({})
  await worker.push({ notification: { title: 'Your seat', body: '' }, data: { deepLink: '/clubs', outboxId: '7' } })
  const [[title, plain], [ownTitle, own]] = worker.showNotification.mock.calls as [string, object][]
  expect([title, plain]).toMatchObject([
    'Velmora 304',
    { body: 'Tap to open.', data: { deepLink: '/lobby', outboxId: null } },
  ])
  expect(plain).not.toHaveProperty('tag')
  expect([ownTitle, own]).toMatchObject([
    'Your seat',
    { body: '', data: { deepLink: '/clubs', outboxId: '7' }, tag: 'velmora304-outbox-7' },
  ])
})

test('no notification is shown while the game has the focus', async () => {
  const game = page(`${ORIGIN}/game`, { focused: true })
  const worker = startWorker({ pages: [game] })
  await worker.push({})
  expect(worker.showNotification).not.toHaveBeenCalled()
  game.focused = false
  await worker.push({})
  expect(worker.showNotification).toHaveBeenCalledOnce()
})

test('a tap focuses the first of the game’s windows that can be focused', async () => {
  const foreign = page('https://other.test/')
  const stubborn = page(`${ORIGIN}/game`, { focus: () => Promise.reject(new Error()) })
  const willing = page(`${ORIGIN}/lobby`)
  const worker = startWorker({ pages: [page('about:'), foreign, stubborn, willing] })
  await worker.tap({ deepLink: '/clubs', outboxId: '7' })
  expect(willing.postMessage).toHaveBeenCalledWith({
    type: 'velmora304:notification_open',
    deepLink: '/clubs',
    outboxId: '7',
  })
  expect(willing.focus).toHaveBeenCalledOnce()
  expect(foreign.postMessage).not.toHaveBeenCalled()
  expect(worker.openWindow).not.toHaveBeenCalled()
})
