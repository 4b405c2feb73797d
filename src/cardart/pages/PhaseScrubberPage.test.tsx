// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { PhaseScrubberPage } from './PhaseScrubberPage'

// Unmounting comes before the globals are restored, so the page is gone when the window gets its
// old size back. Without the second step the stubbed 1920 × 1200 would leak into the next test.
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

const openPage = () =>
  render(
    <MemoryRouter>
      <PhaseScrubberPage />
    </MemoryRouter>,
  )

test('the canvas is scaled to fit the window', () => {
  openPage()
  const canvas = screen.getByTestId('v304-stage-inner')
  // The rows fit the smaller of width / 1920 and height / 900. In the last one the height would
  // allow 1.33, but the width allows only 1, so 1 wins.
  for (const [width, height, scale] of [
    [960, 450, 0.5],
    [3840, 1800, 2],
    [1920, 1200, 1],
  ]) {
    vi.stubGlobal('innerWidth', width)
    vi.stubGlobal('innerHeight', height)
    act(() => void window.dispatchEvent(new Event('resize')))
    expect(canvas.style.transform).toBe(`scale(${scale})`)
  }
})

test('the menu opens every scene and keeps the selected one while it is hidden', () => {
  openPage()
  const picker = () => screen.getByTestId('v304-scrub')
  expect([...picker().querySelectorAll('h2')].map((heading) => heading.textContent)).toEqual([
    'GAMEPLAY',
    'BIDDING',
    'DECISION',
    'SCORECARD',
    'REFERENCE',
  ])
  // Strips the prefix, so `v304-scrub-callouts` gives `callouts`. The toggle button shares the
  // prefix but sits outside the menu, so it is not collected.
  const ids = [...picker().querySelectorAll('button')].map(({ dataset }) => dataset.testid?.replace('v304-scrub-', ''))
  expect(ids).toHaveLength(7)
  // The last click decides which scene stays selected, so the checks after hiding and showing rely
  // on `callouts` being the last button.
  for (const id of ids) {
    fireEvent.click(screen.getByTestId(`v304-scrub-${id}`))
    expect(screen.getByTestId(`v304-scene-${id}`)).toBeTruthy()
  }
  fireEvent.click(screen.getByRole('button', { name: 'Hide phase scrubber' }))
  expect(screen.queryByTestId('v304-scrub')).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Show phase scrubber' }))
  expect(screen.getByTestId('v304-scrub-callouts').getAttribute('aria-pressed')).toBe('true')
  expect(screen.getByTestId('v304-scene-callouts')).toBeTruthy()
})
