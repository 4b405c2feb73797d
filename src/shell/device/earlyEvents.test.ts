// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { addReplayingListener, recordEarlyEvents } from './earlyEvents'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

const TYPE = 'velmora304-achievement-unlocked'
const notify = (text: string) => window.dispatchEvent(new CustomEvent(TYPE, { detail: text, cancelable: true }))

function listen() {
  const receivedEvents: unknown[] = []
  const stop = addReplayingListener(TYPE, (event) => receivedEvents.push(event instanceof CustomEvent && event.detail))
  return { heard: receivedEvents, stop }
}

test('each listener added while the page loads receives early events once, and later events normally', () => {
  recordEarlyEvents()
  notify('early')
  const page = listen()
  notify('between')
  const toasts = listen()
  notify('later')
  toasts.stop()
  notify('last')
  expect(page.heard).toEqual(['early', 'between', 'later', 'last'])
  expect(toasts.heard).toEqual(['early', 'between', 'later'])

  vi.advanceTimersByTime(10_000)
  expect(listen().heard, 'the start is over').toEqual([])
})
