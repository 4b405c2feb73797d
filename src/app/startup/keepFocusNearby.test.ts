// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { keepFocusNearby } from './keepFocusNearby'

test('the focus moves to the area of a button that stays disabled, although the page keeps changing', async () => {
  vi.useFakeTimers()
  keepFocusNearby()
  document.body.innerHTML = '<section><button>Equip</button></section><p></p>'
  const [area, clock] = document.body.children
  const button = area.querySelector('button')
  button?.focus()
  // Browsers take the focus from a disabled button by themselves.
  button?.blur()
  button?.setAttribute('disabled', '')
  for (let second = 0; second < 10; second++) {
    clock.replaceChildren(document.createElement('b'))
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect(document.activeElement).toBe(area)
  vi.useRealTimers()
})
