/*
 * Checks the basic building blocks of the game: the deck, the order of the ranks, shuffling,
 * seats, team labels and bot names. Fixed random sources and seeds make the shuffled results
 * repeatable.
 */
import { describe, expect, it } from 'vitest'
import { botNames } from './botNames'
import { buildDeck, cardPointsOf, compareRanks, type Rank, rankStrength, SUITS, shuffleDeck } from './cards'
import { seededShuffle } from './random'
import { firstAskerAfter, nextSeat, teamLabel } from './seats'

describe('the deck', () => {
  it('has 32 cards worth 304 points, 76 in each suit', () => {
    const deck = buildDeck()
    expect(new Set(deck.map((card) => card.id)).size).toBe(32)
    // The first and last ids pin the order of suits and ranks, which `deckCardId` relies on to
    // compute an index.
    expect([deck[0].id, deck[31].id]).toEqual(['J-spades', '7-clubs'])
    for (const suit of SUITS) {
      const points = deck.filter((card) => card.suit === suit).reduce((sum, card) => sum + cardPointsOf(card), 0)
      expect(points).toBe(76)
    }
  })

  it('ranks cards J 9 A 10 K Q 8 7 and throws on other ranks', () => {
    // The result is the distance between the ranks: J has index 0 and 7 has index 7, so J against
    // 7 gives 7 - 0 = 7.
    const pairs: [Rank, Rank, number][] = [
      ['J', '7', 7],
      ['7', 'J', -7],
      ['10', '10', 0],
      ['8', '7', 1],
    ]
    for (const [first, second, expected] of pairs) expect(compareRanks(first, second)).toBe(expected)
    // @ts-expect-error: not a rank of this deck
    expect(() => rankStrength('6')).toThrow('Unknown rank: 6')
    // @ts-expect-error: not a rank of this deck
    expect(() => compareRanks('J', '6')).toThrow('Unknown rank')
  })

  it('shuffles a copy with the given random source', () => {
    const deck = buildDeck()
    // A source that returns 0 moves the first card to the end; one just below 1 leaves every card
    // in place.
    const shuffled = shuffleDeck(deck, () => 0)
    expect(deck).toEqual(buildDeck())
    expect(shuffled[31]).toEqual(deck[0])
    expect(new Set(shuffled)).toEqual(new Set(deck))
    expect(shuffleDeck(deck, () => 0.999_999)).toEqual(deck)
  })
})

it('always shuffles in the same order for the same seed', () => {
  const cards = [0, 1, 2, 3, 4, 5, 6, 7]
  // The exact order is expected, so any change to the generator or the shuffle breaks this test.
  expect(seededShuffle(cards, 0)).toEqual([7, 2, 0, 6, 5, 3, 4, 1])
  // Seeds count modulo 233280, so 2147483646 must act like 141246.
  expect(seededShuffle(cards, 2147483646)).toEqual(seededShuffle(cards, 2147483646 % 233280))
  expect(cards).toEqual([0, 1, 2, 3, 4, 5, 6, 7])
})

describe('seats', () => {
  it('continue with P1 after P4; an unknown seat has no next one', () => {
    expect(nextSeat('P4')).toBe('P1')
    expect(firstAskerAfter('P4')).toBe('P1')
    expect(nextSeat('P5')).toBeNull()
  })

  it.each([
    ['B', null, 'compact', 'B'],
    ['B', null, 'full', 'Team B'],
    ['B', 'A', 'compact', 'THEM'],
    ['B', 'A', 'full', 'Their Team'],
    ['B', 'B', 'compact', 'US'],
    ['B', 'B', 'full', 'Your Team'],
  ] as const)('call team %s, seen from %s, in %s style: %s', (team, local, style, label) => {
    expect(teamLabel(team, local, style)).toBe(label)
  })
})

it('gives each bot a different name until the names of its level run out', () => {
  // Eight bots share six names, so the last two repeat the first two.
  const names = botNames(8, 'Elite', () => 0.4)
  expect(new Set(names.slice(0, 6)).size).toBe(6)
  expect(names.slice(6)).toEqual(names.slice(0, 2))
  expect(botNames(0)).toEqual([])
})
