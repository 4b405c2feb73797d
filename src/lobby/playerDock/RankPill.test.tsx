// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { backendOrUndefined } from '../../shell/backend/backend'
import { RankPill } from './RankPill'

// Only `backendOrUndefined` is replaced. The other exports stay real, so modules that import them
// still work.
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: vi.fn(),
}))
afterEach(cleanup)

test.each([
  ['on the ladder', { ok: true, rank: { rating: 1020, rank: 12, total_ranked: 19 } }, '⭐ Rank #12'],
  ['before the first ranked match', { ok: true, rank: null }, '⭐ Unranked'],
])('%s the dock shows the rank from the ladder, and nothing before it is loaded', async (_when, data, text) => {
  // Answers every procedure call with the data of the current case.
  const rpc = async () => ({ data, error: null })
  vi.mocked(backendOrUndefined).mockReturnValue({ rpc } as unknown as ReturnType<typeof backendOrUndefined>)
  // An `unknown` identity keeps the pill waiting, whatever the backend call does.
  const { rerender } = render(<RankPill identity={{ kind: 'unknown', expectedId: 'ann' }} />)
  const pill = screen.getByTestId('player-dock-rank')
  expect(pill.dataset.waiting).toBe('true')
  // The same element stays mounted, so `pill` remains valid. The rank is now being loaded, and the
  // pill must still wait until the answer arrives.
  rerender(<RankPill identity={{ kind: 'member', userId: 'ann' }} />)
  expect(pill.dataset.waiting).toBe('true')
  await vi.waitFor(() => expect(pill.dataset.waiting).toBeUndefined())
  expect(pill.textContent).toBe(text)
})
