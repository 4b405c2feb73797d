// @vitest-environment happy-dom
import * as v from 'valibot'
import { afterEach, expect, test, vi } from 'vitest'
import { createLocalRecord } from './localRecord'

/**
 * Each field has its own fallback, so a wrong type is repaired in that field alone and the parse
 * still succeeds.
 */
const schema = v.object({ coins: v.fallback(v.number(), 5), name: v.fallback(v.string(), '') })
/**
 * Each call creates a record with its own cached value and listeners, so a second one for the same
 * key knows only what storage holds.
 */
const open = (key: string) =>
  createLocalRecord({ key, schema, initial: () => ({ coins: 5, name: '' }), event: 'coins' })

// The stubs must go first: the fake `localStorage` objects below have no `clear` method.
afterEach(() => {
  vi.unstubAllGlobals()
  localStorage.clear()
})

test('an invalid field gets its default value, and the others are kept', () => {
  localStorage.setItem('a', '{"coins":"many","name":"Mala"}')
  expect(open('a').read()).toEqual({ coins: 5, name: 'Mala' })
})

test('invalid JSON is copied before the record is replaced', () => {
  localStorage.setItem('b', '{"coins":')
  const record = open('b')
  // The unreadable text yields the initial 5 coins, so the update saves 6.
  expect(record.update((kept) => ({ ...kept, coins: kept.coins + 1 }))).toBe(true)
  expect(localStorage.getItem('b.damaged')).toBe('{"coins":')
  expect(record.read().coins).toBe(6)
})

test('an update includes changes that another tab has written', () => {
  const record = open('c')
  // This read caches the initial value. The update must notice that the stored text has changed
  // since then, and so count from 40 and not from 5.
  record.read()
  localStorage.setItem('c', '{"coins":40,"name":"other tab"}')
  record.update((kept) => ({ ...kept, coins: kept.coins + 1 }))
  expect(JSON.parse(localStorage.getItem('c') ?? '')).toEqual({ coins: 41, name: 'other tab' })
})

test('an update keeps fields that a newer version has added, also after changes in between', () => {
  localStorage.setItem('g', '{"coins":1,"name":"","gems":3}')
  const record = open('g')
  // Two updates are needed: the second one starts from the cached value without parsing the text
  // again, so `gems` survives only if the record remembers it across its own write.
  for (const coins of [2, 3]) record.update((kept) => ({ ...kept, coins }))
  expect(record.read()).toEqual({ coins: 3, name: '' })
  expect(JSON.parse(localStorage.getItem('g') ?? '')).toEqual({ coins: 3, name: '', gems: 3 })
  // A plain `write` replaces the whole record, so `gems` is dropped.
  record.write({ coins: 4, name: '' })
  expect(JSON.parse(localStorage.getItem('g') ?? '')).toEqual({ coins: 4, name: '' })
})

test('a rejected write returns false, and the page still uses the new value', () => {
  const record = open('d')
  // Reading still works here and gives null, the same as before the write. The record therefore
  // sees no outside change and keeps the unsaved 9.
  vi.stubGlobal('localStorage', {
    getItem: () => null,
    setItem: () => {
      throw new Error('full')
    },
  })
  expect(record.write({ coins: 9, name: '' })).toBe(false)
  expect(record.read().coins).toBe(9)
})

test('a record that is temporarily unreadable is neither lost nor overwritten', () => {
  localStorage.setItem('f', '{"coins":40,"name":"Mala"}')
  const record = open('f')
  record.read()
  const writes = vi.fn()
  vi.stubGlobal('localStorage', {
    getItem: () => {
      throw new Error('busy')
    },
    setItem: writes,
  })
  expect(record.update((kept) => ({ ...kept, coins: kept.coins + 1 }))).toBe(false)
  // This second record has nothing cached and counts from the initial 5. Saving its 6 would
  // destroy the stored 40, whereas the first record goes on with 41 in memory.
  expect(open('f').update((kept) => ({ ...kept, coins: kept.coins + 1 }))).toBe(false)
  expect(record.read()).toEqual({ coins: 41, name: 'Mala' })
  expect(writes).not.toHaveBeenCalled()
})

test('changes in this tab and in others call listeners and dispatch the window event', () => {
  const record = open('e')
  const onChange = vi.fn()
  const event = vi.fn()
  record.subscribe(onChange)
  window.addEventListener('coins', event)
  record.write({ coins: 1, name: '' })
  // Browsers send this event only to the other tabs, so the test dispatches it to imitate a change
  // made elsewhere.
  window.dispatchEvent(new StorageEvent('storage', { key: 'e' }))
  expect([onChange.mock.calls.length, event.mock.calls.length]).toEqual([2, 2])
})

test('an error in one listener does not stop the others', () => {
  // The mock drops the queued callback, so it never runs, and counts the calls: one for the
  // listener that throws.
  const reported = vi.spyOn(globalThis, 'queueMicrotask').mockReturnValue()
  const record = open('g')
  const onChange = vi.fn()
  record.subscribe(() => {
    throw new Error('broken')
  })
  record.subscribe(onChange)
  expect(record.write({ coins: 1, name: '' })).toBe(true)
  expect([onChange.mock.calls.length, reported.mock.calls.length]).toEqual([1, 1])
  // `unstubAllGlobals` does not undo spies, so this one is restored here.
  reported.mockRestore()
})
