/*
 * Checks the pure rules of the game on small examples: the deck and seats, lost life points,
 * invalid deals, the right to open the trump, and the points of a team. Hands are parsed by
 * `kestaniCards`, so a mistyped id stops the test with an error. Where a rule has a limit, the
 * examples lie on both sides of it.
 */
import { expect, it } from 'vitest'
import { KESTANI_FIRST_PHASE_BIDS, KESTANI_SECOND_PHASE_BIDS, kestaniOpenTrumpAllowed } from './bids'
import { buildKestaniDeck, kestaniPointsOf, kestaniRankStrength, seededShuffle, sortKestaniHand } from './cards'
import { kestaniCards } from './cards.fixture'
import {
  eightCardHandHasPoints,
  firstBidderHasPoints,
  hasFourJacks,
  isOneSuitHand,
  noOpponentHoldsTrump,
} from './deals'
import { applyKestaniLifeLoss, isKestaniMatchOver, kestaniBidderLifeLoss, kestaniOpponentLifeLoss } from './lifePoints'
import { partnerSeat, previousSeat } from './seats'
import { type CertifiedTrick, determineTrickWinner, kestaniTeamHandPoints } from './tricks'

const DECK = buildKestaniDeck()

it('has a deck with 28 points, in the order of a sorted hand', () => {
  // Each suit fills eight places in a row, so index 3 is the fourth-strongest spade and index 31
  // the weakest club.
  expect([DECK[0].id, DECK[3].id, DECK[31].id]).toEqual(['spades-J', 'spades-10', 'clubs-7'])
  // Each suit is worth 3 + 2 + 1 + 1 = 7 points, and 4 × 7 = 28. The 29th point of a hand comes
  // from the last trick.
  expect(kestaniPointsOf(DECK)).toBe(28)
  // The deck gets its order from nested lists, but sorting uses suit offsets and rank strengths.
  // This fails if the two ever disagree.
  expect(sortKestaniHand(seededShuffle(DECK, 29))).toEqual(DECK)
  expect([kestaniRankStrength('J'), kestaniRankStrength('7')]).toEqual([7, 0])
  // The partner sits two steps on, P4 → P1 → P2, and the previous seat three steps on, P1 → P2 →
  // P3 → P4.
  expect([partnerSeat('P4'), previousSeat('P1')]).toEqual(['P2', 'P4'])
})

it('derives the lost life points from the bid, and never goes below 0', () => {
  const losses = [...KESTANI_FIRST_PHASE_BIDS, ...KESTANI_SECOND_PHASE_BIDS].map((bid) => [
    bid,
    kestaniOpponentLifeLoss(bid),
    kestaniBidderLifeLoss(bid),
  ])
  expect(losses).toEqual([
    [16, 1, 2],
    [17, 1, 2],
    [18, 1, 2],
    [19, 2, 3],
    ...[21, 22, 23, 24, 25, 26, 27, 28].map((bid) => [bid, 3, 4]),
  ])
  // A failed bid of 21 costs 4, and 2 - 4 would be -2, so the result stops at 0.
  const failed = applyKestaniLifeLoss({ A: 2, B: 7 }, 'A', 21, false)
  expect(failed).toEqual({ A: 0, B: 7 })
  expect(isKestaniMatchOver(failed)).toBe(true)
})

it('recognises invalid deals', () => {
  // The ace gives 1 point, one too few; the nine in the next hand gives exactly the 2 required.
  expect(firstBidderHasPoints(kestaniCards('hearts-A spades-K spades-Q clubs-7'))).toBe(false)
  expect(firstBidderHasPoints(kestaniCards('hearts-9 spades-K spades-Q clubs-7'))).toBe(true)
  expect(isOneSuitHand(kestaniCards('hearts-9 hearts-K hearts-Q hearts-7'))).toBe(true)
  // Without its length check the rule would accept an empty hand, because `every` is true for an
  // empty array.
  expect(isOneSuitHand([])).toBe(false)
  expect(hasFourJacks(kestaniCards('spades-J hearts-J diamonds-J clubs-J'))).toBe(true)
  // Only the nine counts, so the hand has 2 of the 3 points. Without its first card it has none,
  // but the rule applies only to eight cards.
  const weak = kestaniCards('spades-9 spades-K spades-Q spades-8 hearts-K hearts-Q hearts-8 hearts-7')
  expect(eightCardHandHasPoints(weak)).toBe(false)
  expect(eightCardHandHasPoints(weak.slice(1))).toBe(true)
  const opponentTeamHands = [kestaniCards('spades-7'), kestaniCards('hearts-7')]
  expect(noOpponentHoldsTrump({ trumpSuit: 'clubs', opponentTeamHands })).toBe(true)
  expect(noOpponentHoldsTrump({ trumpSuit: 'hearts', opponentTeamHands })).toBe(false)
})

// The dealer is P4, so P1 opens the bidding. The second row fails on the seat, the third on the
// phase and the bid.
it.each([
  ['P1', 21, 'AFTER_8_CARDS', true],
  ['P2', 28, 'AFTER_8_CARDS', false],
  ['P1', 19, 'FIRST_4_CARDS', false],
] as const)('lets %s with %i %s open the trump: %s', (finalBidder, finalBid, phase, allowed) => {
  expect(kestaniOpenTrumpAllowed({ dealer: 'P4', finalBidder, finalBid, phase })).toBe(allowed)
})

it('gives an extra point for the last trick, even if its cards are worth nothing', () => {
  const [lead, ...others] = kestaniCards('spades-8 spades-7 hearts-7 clubs-7')
  const trick: CertifiedTrick = {
    trickNumber: 8,
    leader: 'P2',
    ledSuit: 'spades',
    trump: { owner: 'P1', suit: 'hearts', mode: 'OPEN', revealed: true },
    playedCards: [
      { playerId: 'P2', card: lead, visibility: 'VISIBLE' },
      { playerId: 'P3', card: others[0], visibility: 'VISIBLE' },
      // This card cannot win, because it is face down, although it is a trump.
      { playerId: 'P4', card: others[1], visibility: 'CLOSED_UNREVEALED' },
      { playerId: 'P1', card: others[2], visibility: 'VISIBLE' },
    ],
  }
  expect(determineTrickWinner(trick)).toBe('P2')
  // Eight worthless tricks give 0 + 1 points. With seven completed tricks there is no bonus,
  // although eight winners are still listed.
  const completedTricks = Array.from({ length: 8 }, () => trick)
  const trickWinners = completedTricks.map(() => 'P2' as const)
  expect(kestaniTeamHandPoints({ completedTricks, trickWinners, team: 'B' })).toBe(1)
  expect(kestaniTeamHandPoints({ completedTricks: completedTricks.slice(1), trickWinners, team: 'B' })).toBe(0)
})
