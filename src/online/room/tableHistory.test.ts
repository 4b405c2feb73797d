// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'

it('on an iPhone the entry that holds Back at a table waits for a touch, and only at that table', async () => {
  vi.spyOn(navigator, 'vendor', 'get').mockReturnValue('Apple Computer, Inc.')
  const { addGuardEntry, hadGuardEntry, isGuardEntry } = await import('./tableHistory')
  window.history.replaceState({ idx: 1 }, '', '/table/ABCDEF')
  addGuardEntry()
  expect([isGuardEntry(), hadGuardEntry()]).toEqual([false, false])

  document.body.click()
  expect([isGuardEntry(), hadGuardEntry()]).toEqual([true, true])

  const later = performance.now() + 60_000
  vi.spyOn(performance, 'now').mockReturnValue(later)
  window.history.replaceState({ idx: 1 }, '', '/table/GHJKLM')
  addGuardEntry()
  window.history.replaceState({ idx: 1 }, '', '/lobby')
  document.body.click()
  expect(isGuardEntry(), 'the player has left meanwhile').toBe(false)
})
