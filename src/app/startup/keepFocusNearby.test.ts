// @vitest-environment happy-dom
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { keepFocusNearby } from './keepFocusNearby'

beforeAll(() => {
  vi.useFakeTimers()
  keepFocusNearby()
})
afterAll(() => void vi.useRealTimers())

function disableFocused(element: HTMLElement | null) {
  element?.focus()
  // Browsers take the focus from a disabled element by themselves.
  element?.blur()
  // This must follow in the same task as the blur. The focusout listener decides in a microtask
  // and would forget a button that is still enabled by then.
  element?.setAttribute('disabled', '')
}

test('the focus moves to the area of a button that stays disabled, although the page keeps changing', async () => {
  document.body.innerHTML = '<section><button>Equip</button></section><p></p>'
  const [area, clock] = document.body.children
  disableFocused(area.querySelector('button'))
  for (let second = 0; second < 5; second++) {
    // Changes every second must not restart the 2000 ms wait for a disabled button.
    clock.replaceChildren(document.createElement('b'))
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect(document.activeElement).toBe(area)
})

test('the focus returns to a text field, however long it was disabled', async () => {
  document.body.innerHTML = '<form><input></form>'
  const field = document.querySelector('input')
  disableFocused(field)
  // Far beyond 2000 ms, yet a text field only starts the wait again.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(document.activeElement).toBe(document.body)
  field?.removeAttribute('disabled')
  // Covers the 150 ms delay after the attribute changes.
  await vi.advanceTimersByTimeAsync(200)
  expect(document.activeElement).toBe(field)
})
