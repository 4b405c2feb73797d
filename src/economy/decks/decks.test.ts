// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { DECK_CATALOG } from '../catalogues/deckCatalogue'
import { progressionActions } from '../progression/progressionActions'
import { loadProgressionState } from '../progression/progressionRecord'
import { buyDeck } from './buyDeck'
import { equipDeck, readActiveDeckId, readOwnedDeckIds, unlockDeck } from './deckStore'
import { useActiveDeck } from './useActiveDeck'
import { useOwnedDecks } from './useOwnedDecks'

const ACTIVE = 'velmora304.activeDeckId.v1'
const OWNED = 'velmora304.ownedDeckIds.v1'
const STARTERS = ['emerald_gold', 'sapphire_brass', 'onyx_platinum']

beforeEach(() => localStorage.clear())

test.each([
  [null, STARTERS],
  ['{oops', STARTERS],
  ['{"0":"jade_pavilion"}', STARTERS],
  ['["jade_pavilion",7,"onyx_platinum","no_such_deck"]', [...STARTERS, 'jade_pavilion']],
])('the stored list %s gives these owned decks', (stored, ownedIds) => {
  if (stored) localStorage.setItem(OWNED, stored)
  expect([...readOwnedDeckIds()]).toEqual(ownedIds)
})

test('an unknown equipped deck is replaced with the default, but stays stored', () => {
  localStorage.setItem(ACTIVE, 'no_such_deck')
  expect(readActiveDeckId()).toBe('emerald_gold')
  expect(localStorage.getItem(ACTIVE)).toBe('no_such_deck')
})

test('only owned decks can be equipped, and all components update, even after a change in another tab', () => {
  localStorage.setItem(OWNED, '["deck_of_a_newer_version"]')
  const activeDeck = renderHook(() => useActiveDeck())
  const ownedDecks = renderHook(() => useOwnedDecks())
  expect(activeDeck.result.current[1]('jade_pavilion')).toBe(false)
  act(() => void ownedDecks.result.current[1]('jade_pavilion'))
  expect(ownedDecks.result.current[0].has('jade_pavilion')).toBe(true)
  expect(JSON.parse(localStorage.getItem(OWNED) ?? '')).toContain('deck_of_a_newer_version')
  act(() => void equipDeck('jade_pavilion'))
  expect(activeDeck.result.current[0]).toBe('jade_pavilion')
  localStorage.setItem(ACTIVE, 'onyx_platinum')
  act(() => void window.dispatchEvent(new StorageEvent('storage', { key: ACTIVE })))
  expect(activeDeck.result.current[0]).toBe('onyx_platinum')
  expect(unlockDeck('jade_pavilion')).toBe(false)
})

test('a deck is paid only once, and not at all if the device cannot store it', () => {
  expect(buyDeck('monsoon_teal')).toEqual({ ok: false, reason: 'insufficient_coins' })
  const price = DECK_CATALOG.find(({ id }) => id === 'monsoon_teal')?.unlockCoins ?? 0
  progressionActions.grantBundle({ coins: price + 200 })
  const device = localStorage
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => device.getItem(key),
    setItem: () => {
      throw new Error('full')
    },
  })
  expect(buyDeck('monsoon_teal')).toEqual({ ok: false, reason: 'not_stored' })
  vi.unstubAllGlobals()
  expect(buyDeck('monsoon_teal')).toEqual({ ok: true, spent: price })
  expect(buyDeck('monsoon_teal')).toEqual({ ok: false, reason: 'already_owned' })
  expect(loadProgressionState().velmoraCoins).toBe(200)
})
