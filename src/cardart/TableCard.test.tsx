// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { CardBackArt } from './backs/CardBackArt'
import { equipCardBackLocally } from './cardBackStore'
import { PIP_LAYOUTS } from './faces/pipLayouts'
import { toSuitLetter } from './suitLetters'
import { TableCard } from './TableCard'

// The equipped back is kept in localStorage, so an id left by an earlier test would change what
// closed cards show.
beforeEach(() => localStorage.clear())
afterEach(cleanup)

const svgs = (root: HTMLElement) => [...root.querySelectorAll('svg')]
/**
 * The classic back carries only a theme attribute and the other backs only an id, so one of the
 * two identifies a closed card. A face-up card gives undefined.
 */
const backOf = (svg: SVGElement) => svg.dataset.cardBackTheme ?? svg.dataset.cardBackId

test('closed cards update when another card back is equipped, also in another tab; cards with a fixed back do not change', () => {
  const { container } = render(
    <>
      <TableCard back width={51} />
      <TableCard back cardBackId="back_classic" width={51} />
      <TableCard back cardBackId="back_unheard_of" width={51} />
      <TableCard rank="K" suit="H" width={92} />
    </>,
  )
  // Kept to show at the end that equipping another back leaves the markup of a face-up card
  // unchanged.
  const face = svgs(container)[3].innerHTML
  // The third card asks for an unknown id. That id differs from the default one, so CardBackArt
  // draws it with the default's visual and reports `back_classic` instead of a theme.
  expect(svgs(container).slice(0, 3).map(backOf)).toEqual(['midnight-sapphire', 'midnight-sapphire', 'back_classic'])

  // `void` drops the return value, so `act` gets a callback that returns nothing.
  act(() => void equipCardBackLocally('back_emerald'))
  expect(svgs(container).slice(0, 3).map(backOf)).toEqual(['back_emerald', 'midnight-sapphire', 'back_classic'])

  // Browsers do not fire `storage` events in the window that made the change. Writing the key
  // directly and dispatching the event by hand imitates a change from another tab.
  localStorage.setItem('velmora304.activeCardBackId.v1', 'back_onyx_platinum')
  act(() => void window.dispatchEvent(new Event('storage')))
  expect(backOf(svgs(container)[0])).toBe('back_onyx_platinum')
  expect(svgs(container)[3].innerHTML).toBe(face)
})

test('the page contains every gradient and pattern that a card refers to, once', () => {
  const { container } = render(
    <>
      {(['A', 'K', 'Q', 'J', '10'] as const).map((rank) => (
        <TableCard key={rank} rank={rank} suit="D" width={400} />
      ))}
      <TableCard back width={400} />
      <TableCard back cardBackId="back_night" width={400} />
      <TableCard back cardBackId="back_night" width={40} />
    </>,
  )
  // These ids come from `url(#...)` references, so they are the ones that the drawings use. The
  // definitions are looked up in the whole document, because they need not be inside the
  // container.
  const definedIds = new Set([...container.innerHTML.matchAll(/url\(#([^)]+)\)/g)].map(([, id]) => id))
  // Without this check, the loop below would also pass if the pattern matched nothing.
  expect(definedIds.size).toBeGreaterThan(15)
  // A length of 0 means a missing definition, and 2 or more means that several cards installed the
  // same one.
  for (const id of definedIds) expect(document.querySelectorAll(`[id="${id}"]`), id).toHaveLength(1)
})

test('cards from 7 to 10 show as many symbols as their number', () => {
  // Places are compared as strings, because a set would treat two equal arrays as different. Two
  // symbols at the same place count once, so the number falls short and the test fails.
  const pips = Object.entries(PIP_LAYOUTS).map(([rank, places]) => [rank, new Set(places.map(String)).size])
  expect(pips).toEqual(pips.map(([rank]) => [rank, Number(rank)]))
})

test('a card has a fixed aspect ratio, and attributes with its rank and suit', () => {
  const { container } = render(<TableCard rank="10" suit="S" width={92} className="won" />)
  const [card] = svgs(container)
  // The height is 1.4 times the width: 92 * 1.4 = 128.8.
  expect([card.getAttribute('width'), card.getAttribute('height')]).toEqual(['92', '128.8'])
  expect([card.dataset.rank, card.dataset.suit, card.getAttribute('class')]).toEqual(['10', 'spades', 'won'])
})

test('the animated card back can be stopped', () => {
  const { container } = render(
    <>
      <CardBackArt cardBackId="back_night" width={220} />
      <CardBackArt cardBackId="back_night" width={220} suppressAnimation />
    </>,
  )
  const [isMoving, still] = svgs(container)
  expect(isMoving.querySelector('title')?.textContent).toBe('Obsidian Holographic card back (legendary)')
  expect(isMoving.querySelectorAll('.card-back-orbit[data-suppress="false"]')).toHaveLength(1)
  // Both elements are still drawn and marked as suppressed. The next check shows that the orbit
  // and sparkle classes are gone.
  expect(still.querySelectorAll('[data-suppress="true"]')).toHaveLength(2)
  expect(still.querySelector('.card-back-orbit, .card-back-sparkle')).toBeNull()
})

test('suit names and letters are parsed in upper and lower case; symbols are rejected', () => {
  expect(['Hearts', 'SPADES', 'd', 'C'].map(toSuitLetter)).toEqual(['H', 'S', 'D', 'C'])
  for (const invalidLetter of ['♥', '', 'Trump'])
    expect(() => toSuitLetter(invalidLetter)).toThrow(`Unknown suit: ${invalidLetter}`)
})
