// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { Dialog } from '../controls/Dialog'
import { Tabs } from '../controls/Tabs'
import { LandscapePage } from './LandscapePage'
import { LandscapePages } from './LandscapePages'

// Unmounting also removes the pager's key listener from `window`, so keys pressed in one test
// cannot reach the pager of another.
afterEach(cleanup)

/**
 * Titles count from 0 but the page counter from 1, so "Page 0" is open at "1 / 3".
 */
const pages = (count: number) => Array.from({ length: count }, (_, i) => <LandscapePage key={i} title={`Page ${i}`} />)
const pageCounter = () => screen.getByText(/^\d+ \/ \d+/).textContent
/**
 * A lifted finger is no longer in `touches`, so the end position is passed in `changedTouches`,
 * where the pager reads it. Both events bubble from the track to the root element, which has the
 * handlers.
 */
const swipe = (from: number, to: number, otherFingers: object[] = []) => {
  fireEvent.touchStart(screen.getByTestId('lp-track'), { touches: [{ clientX: from }, ...otherFingers] })
  fireEvent.touchEnd(screen.getByTestId('lp-track'), { changedTouches: [{ clientX: to }] })
}

test('arrow keys, buttons, dots and swipes change the page and stop at both ends', () => {
  const onChange = vi.fn()
  render(
    <LandscapePages onPageChange={onChange} totalLabel="Rules">
      {false}
      {pages(3)}
    </LandscapePages>,
  )
  // The step to -1 is clamped to 0, and `onPageChange` is still called with that index.
  fireEvent.keyDown(window, { key: 'ArrowLeft' })
  expect([onChange.mock.lastCall, pageCounter()]).toEqual([[0], '1 / 3 · Rules'])
  fireEvent.click(screen.getByRole('button', { name: 'Next page' }))
  expect(pageCounter()).toBe('2 / 3 · Rules')
  // Exactly 50 px is not enough, because the pager compares with "greater than". The swipe of 51
  // px below goes back one page.
  swipe(100, 150)
  expect(pageCounter()).toBe('2 / 3 · Rules')
  // Two fingers enlarge the page.
  swipe(100, 200, [{ clientX: 300 }])
  expect(pageCounter()).toBe('2 / 3 · Rules')
  swipe(100, 151)
  expect(pageCounter()).toBe('1 / 3 · Rules')
  fireEvent.click(screen.getByRole('button', { name: 'Go to page 3' }))
  expect(screen.getByRole('button', { name: 'Next page' })).toHaveProperty('disabled', true)
  expect(screen.getAllByTestId('lp-page').map((page) => page.hasAttribute('inert'))).toEqual([true, true, false])
})

test('arrow keys in tabs, a slider or a dialog above do not change the page', () => {
  const period = { id: 'all', label: 'All time' }
  const page = (dialog?: ReactNode) => (
    <>
      <Tabs label="Period" tabs={[period, { id: 'week', label: 'Week' }]} selected="all" onSelect={() => {}} />
      <input type="range" />
      <LandscapePages>{pages(3)}</LandscapePages>
      {dialog}
    </>
  )
  const { rerender } = render(page())
  // A tab is not among the fields that the pager ignores, so this passes only if Tabs itself
  // handles or stops the key.
  fireEvent.keyDown(screen.getByRole('tab', { name: 'All time' }), { key: 'ArrowRight' })
  fireEvent.keyDown(screen.getByRole('slider'), { key: 'ArrowRight' })
  // The pager lies outside this dialog and ignores keys while it is open. The render without the
  // dialog makes the same key work again.
  rerender(page(<Dialog label="Player card">Anna</Dialog>))
  fireEvent.keyDown(window, { key: 'ArrowRight' })
  expect(pageCounter()).toBe('1 / 3')
  rerender(page())
  fireEvent.keyDown(window, { key: 'ArrowRight' })
  expect(pageCounter()).toBe('2 / 3')
})

test('with a controlled index, only the parent changes the page', () => {
  const onChange = vi.fn()
  const pager = (index: number) => (
    <LandscapePages controlledIndex={index} onPageChange={onChange}>
      {pages(3)}
    </LandscapePages>
  )
  // Index 9 is clamped to 2, the last of three pages. From there, right reports 2 and left reports
  // 1, but the counter stays because the parent has not changed its index.
  const { rerender } = render(pager(9))
  fireEvent.keyDown(window, { key: 'ArrowRight' })
  fireEvent.keyDown(window, { key: 'ArrowLeft' })
  expect([onChange.mock.calls, pageCounter()]).toEqual([[[2], [1]], '3 / 3'])
  rerender(pager(1))
  expect(pageCounter()).toBe('2 / 3')
})

test('the index stays valid when pages are removed', () => {
  const { rerender } = render(<LandscapePages initialIndex={3}>{pages(4)}</LandscapePages>)
  // The own index drops from 3 to 1 and is not restored when four pages return. Leaving out
  // `initialIndex` has no effect here, since it is read only on the first render.
  rerender(<LandscapePages>{pages(2)}</LandscapePages>)
  expect(pageCounter()).toBe('2 / 2')
  rerender(<LandscapePages>{pages(4)}</LandscapePages>)
  expect(pageCounter()).toBe('2 / 4')
})

test('tabs are shown only with a label for each page, and a single page has no controls', () => {
  const { rerender } = render(<LandscapePages tabLabels={['A', 'B']}>{pages(3)}</LandscapePages>)
  expect(screen.queryByRole('tablist')).toBeNull()
  rerender(<LandscapePages tabLabels={['A', 'B']}>{pages(2)}</LandscapePages>)
  fireEvent.click(screen.getByRole('tab', { name: 'B' }))
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('B')
  rerender(<LandscapePages>{pages(1)}</LandscapePages>)
  expect(screen.queryByTestId('lp-controls')).toBeNull()
  // Plain text is not a React element, so it does not count as a page and the root stays empty.
  rerender(<LandscapePages>text only</LandscapePages>)
  expect(screen.getByTestId('landscape-pages').childElementCount).toBe(0)
})
