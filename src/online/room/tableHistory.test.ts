// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'

it('on an iPhone the guard entry is added on the first touch, and only while the table is open', async () => {
  // Set before the import below, so that code which reads the vendor while loading sees it too.
  vi.spyOn(navigator, 'vendor', 'get').mockReturnValue('Apple Computer, Inc.')
  const { addGuardEntry, hadGuardEntry, isGuardEntry } = await import('./tableHistory')
  window.history.replaceState({ idx: 1 }, '', '/table/ABCDEF')
  addGuardEntry()
  expect([isGuardEntry(), hadGuardEntry()]).toEqual([false, false])

  document.body.click()
  expect([isGuardEntry(), hadGuardEntry()]).toEqual([true, true])

  // Moves the clock on by a minute, so that the first click is no longer recent.
  const later = performance.now() + 60_000
  vi.spyOn(performance, 'now').mockReturnValue(later)
  window.history.replaceState({ idx: 1 }, '', '/table/GHJKLM')
  addGuardEntry()
  // The address changes before the touch, so the postponed call must do nothing.
  window.history.replaceState({ idx: 1 }, '', '/lobby')
  document.body.click()
  expect(isGuardEntry(), 'the player has left meanwhile').toBe(false)
})
