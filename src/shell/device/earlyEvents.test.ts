// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hearFromStart, keepEarlyEvents } from './earlyEvents'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

const TYPE = 'velmora304-achievement-unlocked'
const tell = (text: string) => window.dispatchEvent(new CustomEvent(TYPE, { detail: text, cancelable: true }))

function listen() {
  const heard: unknown[] = []
  const stop = hearFromStart(TYPE, (event) => heard.push(event instanceof CustomEvent && event.detail))
  return { heard, stop }
}

test('each listener added while the page loads receives early events once, and later events normally', () => {
  keepEarlyEvents()
  tell('early')
  const page = listen()
  tell('between')
  const toasts = listen()
  tell('later')
  toasts.stop()
  tell('last')
  expect(page.heard).toEqual(['early', 'between', 'later', 'last'])
  expect(toasts.heard).toEqual(['early', 'between', 'later'])

  vi.advanceTimersByTime(10_000)
  expect(listen().heard, 'the start is over').toEqual([])
})
