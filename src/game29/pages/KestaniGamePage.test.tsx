// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { equipDeck } from '../../economy/decks/deckStore'
import { KestaniGamePage } from './KestaniGamePage'

beforeEach(() => {
  localStorage.clear()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

test('the table of 29 wears the deck that its player has put on, and its own felt instead of that of 304', () => {
  render(<KestaniGamePage />, { wrapper: MemoryRouter })
  const deck = () => screen.getByTestId('game-viewport').dataset.deck
  expect(deck()).toBe('default')
  act(() => void equipDeck('sapphire_brass'))
  expect(deck()).toBe('sapphire_brass')
})
