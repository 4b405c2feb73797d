/*
 * Checks who wins a trick, which trump card is picked from a hand, and which face-down cards the
 * trump owner may see. The table of winners goes through determineTrickWinnerCertified, which
 * catches the error for an undecidable trick and uses a fallback. The error itself is therefore
 * tested on determineTrickWinner directly.
 */
import { describe, expect, it } from 'vitest'
import { autoSelectTrumpCard } from './autoSelectTrumpCard'
import { card, cards } from './cards.fixture'
import { SEATS } from './seats'
import type { PlayedCard, TrickPlay } from './trick'
import { determineTrickWinner, determineTrickWinnerCertified } from './trickWinner'
import { trumpOwnerPrivatePeeks } from './trumpOwnerPrivatePeeks'

/** Builds a trick that P1 leads; cards in brackets are played face down. */
function trick(text: string): TrickPlay[] {
  // Seats are given by position, so a text can hold at most four cards.
  return text.split(' ').map((name, i) => ({
    card: card(name.replace(/[()]/g, '')),
    player: SEATS[i],
    closed: name.startsWith('('),
  }))
}

describe('the winner of a trick', () => {
  // In the last row no card can win by the normal rules. The fallback puts all four in its lowest
  // tier, where a higher rank does not count, so the leader P1 stays the winner.
  it.each([
    ['the strongest card of the led suit', 'A♠ 9♠ J♠ A♥', false, 'P3'],
    ['a face-up trump does not count while the trump is hidden', 'A♠ J♥ 8♠ 7♠', false, 'P1'],
    ['a face-down trump does not count while the trump is hidden', 'A♠ (J♥) 8♠ 7♠', false, 'P1'],
    ['a face-up trump beats the led J', 'J♠ 7♥ 9♠ A♠', true, 'P2'],
    ['so does one played face down', 'J♠ (7♥) 9♠ A♠', true, 'P2'],
    ['the strongest of several trumps', 'J♠ (7♥) (9♥) A♠', true, 'P3'],
    ['a face-down card of another suit never wins', '7♠ (J♣) 8♠ (J♦)', true, 'P3'],
    ['a trick of face-down cards goes to its leader', '(7♠) (J♣) (9♦) (J♦)', true, 'P1'],
  ] as const)('%s', (_name, plays, trumpKnown, winner) => {
    // Hearts are trumps in every row, so trumpKnown decides whether a heart beats the led spades.
    const input = { trick: trick(plays), trumpKnown, trumpCard: card('8♥'), trumpOwner: 'P1', tricksDone: 2 } as const
    expect(determineTrickWinnerCertified(input)).toBe(winner)
  })

  it('cannot be determined when no card can win', () => {
    const trump = { owner: 'P1', suit: 'hearts', mode: 'HIDDEN', revealed: false } as const
    // The 7♠ matches the led suit, but it lies face down and is not known to be a trump, so
    // neither filter keeps it.
    const playedCards: PlayedCard[] = [{ playerId: 'P1', card: card('7♠'), visibility: 'CLOSED_UNREVEALED' }]
    const closedTrick = { trickNumber: 1, leader: 'P1', ledSuit: 'spades', trump, playedCards } as const
    expect(() => determineTrickWinner(closedTrick)).toThrow('No visible contenders for trick winner')
  })
})

// The third column appears only in the test title.
it.each([
  ['A♥ 8♥ 7♥ J♠ 9♠', '7♥', 'the longer suit, though poorer'],
  ['8♠ Q♠ 7♥ K♥', '7♥', 'the richer of two equally long suits'],
  ['8♠ A♠ A♥ 7♥', '8♠', 'the suit met first on a full tie'],
  ['8♣ 7♣', '7♣', 'a 7 before an 8'],
  ['J♣ 9♣ A♣ 10♣', '10♣', 'the cheapest card'],
])('takes the trump card of %s as %s: %s', (hand, trump) => {
  expect(autoSelectTrumpCard(cards(hand))).toEqual(card(trump))
})

it('shows face-down cards only to the owner of a hidden trump, once the trick is complete', () => {
  // Three cards suffice, because completeness is read from fourthCardPlayed and not counted. A♠ is
  // left out as face up and 7♦ as the viewer's own card.
  const input = {
    viewerId: 'P1',
    trumpOwnerId: 'P1',
    trumpSuit: 'hearts',
    trumpRevealed: false,
    fourthCardPlayed: true,
    playedCards: [
      { playerId: 'P4', card: card('A♠'), visibility: 'VISIBLE' },
      { playerId: 'P1', card: card('7♦'), visibility: 'CLOSED_UNREVEALED' },
      { playerId: 'P2', card: card('Q♣'), visibility: 'CLOSED_UNREVEALED' },
    ],
  } as const
  expect(trumpOwnerPrivatePeeks(input)).toEqual([{ playerId: 'P2', card: card('Q♣') }])
  // Each change breaks a single condition, which must be enough to empty the result.
  for (const change of [{ viewerId: 'P2' }, { fourthCardPlayed: false }, { trumpRevealed: true }] as const) {
    expect(trumpOwnerPrivatePeeks({ ...input, ...change })).toEqual([])
  }
})
