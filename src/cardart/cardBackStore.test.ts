// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { assertCardBackCatalog, cardBackCatalog, compareCardBacks } from './cardBackCatalogue'
import {
  equipCardBackLocally,
  readActiveCardBackId,
  readOwnedCardBackIds,
  syncCardBacksFromServer,
  unlockCardBackLocally,
} from './cardBackStore'

/**
 * The keys are written out and not imported, so that a change of key in the store fails here. Such
 * a change would cut players off from the card backs stored on their devices.
 */
const ACTIVE_KEY = 'velmora304.activeCardBackId.v1'
const OWNED_KEY = 'velmora304.ownedCardBackIds.v1'
const CHANGE_EVENT = 'velmora304-active-card-back-changed'
const onChange = vi.fn()

beforeEach(() => {
  localStorage.clear()
  onChange.mockClear()
  window.addEventListener(CHANGE_EVENT, onChange)
})
afterEach(() => {
  // Brings back the real localStorage before the next beforeEach tries to clear it.
  vi.unstubAllGlobals()
  window.removeEventListener(CHANGE_EVENT, onChange)
})

test('a back is equipped only when it is owned, and unlocked only once', () => {
  expect(equipCardBackLocally('back_night')).toBe(false)
  expect(equipCardBackLocally('back_unheard_of')).toBe(false)
  // This card back is a free one and already owned, so there is nothing to unlock.
  expect(unlockCardBackLocally('back_emerald')).toBe(false)
  expect(onChange).not.toHaveBeenCalled()

  expect(unlockCardBackLocally('back_night')).toBe(true)
  expect(unlockCardBackLocally('back_night')).toBe(false)
  // Unlocking does not equip.
  expect(readActiveCardBackId()).toBe('back_classic')
  expect(JSON.parse(localStorage.getItem(OWNED_KEY) ?? '')).toEqual([
    'back_classic',
    'back_emerald',
    'back_onyx_platinum',
    'back_night',
  ])

  expect(equipCardBackLocally('back_night')).toBe(true)
  expect(localStorage.getItem(ACTIVE_KEY)).toBe('back_night')
  // One event for the successful unlock and one for equipping; the repeated unlock sends none.
  expect(onChange).toHaveBeenCalledTimes(2)
})

test.each([
  ['not JSON', '{', []],
  ['no array', '"back_night"', []],
  ['unknown ids', '["back_night",7,"back_unheard_of"]', ['back_night']],
])('a stored list with %s still contains the free card backs', (_, stored, bought) => {
  localStorage.setItem(OWNED_KEY, stored)
  localStorage.setItem(ACTIVE_KEY, 'back_unheard_of')
  expect([...readOwnedCardBackIds()]).toEqual(['back_classic', 'back_emerald', 'back_onyx_platinum', ...bought])
  expect(readActiveCardBackId()).toBe('back_classic')
})

test('card backs reported by the server replace those on the device', () => {
  unlockCardBackLocally('back_royal')
  onChange.mockClear()
  syncCardBacksFromServer({ ownedIds: ['back_classic', 'back_kolam', 'back_new'], equippedId: 'back_kolam' })
  // The unknown id is dropped, the free back_classic is not written to the list, and back_royal is
  // gone because the server did not report it.
  expect(localStorage.getItem(OWNED_KEY)).toBe('["back_kolam"]')
  expect(readActiveCardBackId()).toBe('back_kolam')
  // Both stored values change, but listeners are told once.
  expect(onChange).toHaveBeenCalledTimes(1)
  syncCardBacksFromServer({ ownedIds: [], equippedId: null })
  expect(localStorage.getItem(ACTIVE_KEY)).toBe('back_classic')
})

test('the start-up check reports missing and unexpected card backs', () => {
  // Without the first record the count is wrong too, but the search for missing ids runs first and
  // determines the message.
  expect(() => assertCardBackCatalog(cardBackCatalog.slice(1))).toThrow(
    'cardBackCatalog: missing visual for id=back_classic',
  )
  expect(() => assertCardBackCatalog([...cardBackCatalog, { id: 'back_new' }])).toThrow(
    'cardBackCatalog: visual count 10 ≠ id count 9',
  )
  // The copy is needed because reverse works in place and the catalogue is frozen.
  expect([...cardBackCatalog].reverse().sort(compareCardBacks)).toEqual(cardBackCatalog)
})

test('equipping and unlocking return false if the browser cannot store anything', () => {
  // Reading finds nothing, so only the free card backs are owned. Both calls below would be
  // allowed, and fail only because writing throws.
  vi.stubGlobal('localStorage', {
    getItem: () => null,
    setItem: () => {
      throw new Error('full')
    },
  })
  expect(equipCardBackLocally('back_emerald')).toBe(false)
  expect(unlockCardBackLocally('back_royal')).toBe(false)
})
