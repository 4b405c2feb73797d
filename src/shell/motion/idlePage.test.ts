// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { pauseWhenIdle } from './idlePage'

const MINUTE_MS = 60_000

/** An animation object with the properties that the idle page reads. */
function animation(iterations: number) {
  const fakeAnimation = {
    playState: 'running',
    effect: { getComputedTiming: () => ({ iterations }) },
    pause() {
      fakeAnimation.playState = 'paused'
    },
    play() {
      fakeAnimation.playState = 'running'
    },
  }
  return fakeAnimation
}

afterEach(() => {
  vi.useRealTimers()
  document.body.innerHTML = ''
})

test('without input endless animations pause until the next touch, except on a page with a running match', () => {
  vi.useFakeTimers()
  const [ornament, removed, single] = [animation(Infinity), animation(Infinity), animation(1)]
  document.getAnimations = () => [ornament, removed, single] as unknown as Animation[]
  const states = () => [ornament.playState, removed.playState, single.playState]
  const stop = pauseWhenIdle()

  vi.advanceTimersByTime(MINUTE_MS / 2)
  window.dispatchEvent(new Event('pointermove'))
  vi.advanceTimersByTime(MINUTE_MS - 1)
  expect(states()).toEqual(['running', 'running', 'running'])
  vi.advanceTimersByTime(MINUTE_MS)
  expect(states()).toEqual(['paused', 'paused', 'running'])

  removed.playState = 'idle'
  window.dispatchEvent(new Event('keydown'))
  expect(states()).toEqual(['running', 'idle', 'running'])

  document.body.innerHTML = '<div data-watched></div>'
  vi.advanceTimersByTime(5 * MINUTE_MS)
  expect(states()).toEqual(['running', 'idle', 'running'])
  stop()
})
