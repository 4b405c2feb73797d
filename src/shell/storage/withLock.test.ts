/*
 * Checks that `withLock` runs its work exactly once per call, whether `navigator` grants the lock,
 * has none, rejects the request or throws when `locks` is read.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { withLock } from './withLock'

afterEach(() => vi.unstubAllGlobals())

const refuse = () => {
  throw new DOMException('The request was denied.', 'SecurityError')
}
test.each([
  ['grants locks', { locks: { request: async (_name: string, work: () => Promise<void>) => work() } }],
  ['has no locks', {}],
  ['refuses each lock', { locks: { request: async () => refuse() } }],
  [
    'refuses access to all locks',
    {
      get locks() {
        return refuse()
      },
    },
  ],
])('the work runs once if the browser %s, also if it fails', async (_, navigator) => {
  vi.stubGlobal('navigator', navigator)
  const work = vi.fn(async () => {})
  await withLock('name', work)
  expect(work).toHaveBeenCalledTimes(1)
  // With a granted lock, this failure also reaches the fallback in `withLock`. Starting the work
  // again there would make the count 3.
  work.mockRejectedValue(new Error('offline'))
  await expect(withLock('name', work)).rejects.toThrow('offline')
  expect(work).toHaveBeenCalledTimes(2)
})
