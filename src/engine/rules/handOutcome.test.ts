/*
 * Checks how a hand is scored: the points each team needs, the lifelines lost, the early end of a
 * hand and the offer to open the trump. The same two tricks serve the requirements and the early
 * end, which differ in whether face-down cards count. Most expected numbers follow from the card
 * points and the bid.
 */
import { describe, expect, it } from 'vitest'
import { VALID_BID_VALUES } from './bids'
import { CARD_POINTS } from './cards'
import { card, cards } from './cards.fixture'
import {
  bidderTarget,
  biddingTeamRequirement,
  type CompletedTrick,
  defenderThreshold,
  evaluateEarlyHandEnd,
  nonBiddingTeamRequirement,
  openClosedDecisionOffered,
} from './handOutcome'
import { applyLifelineLoss, bidderLifelineLoss, defenderLifelineLoss, isMatchOver } from './lifelines'
import type { SeatId } from './seats'
import { askingDefendingPoints, knownAndHiddenPoints, teamTrickPoints } from './trickPoints'

/** Cards in brackets were played face down. */
function wonTrick(winner: SeatId, text: string): CompletedTrick {
  return {
    winner,
    cards: text.split(' ').map((name) => ({ card: card(name.replace(/[()]/g, '')), closed: name.startsWith('(') })),
  }
}

it('derives the required points and the lost lifelines from the bid', () => {
  // In each row the two point values add up to 305, as in 160 + 145 for a bid of 60. The losses
  // rise at 100 and again at 120.
  const table = VALID_BID_VALUES.map((bid) => [
    bid,
    bidderTarget(bid),
    defenderThreshold(bid),
    bidderLifelineLoss(bid),
    defenderLifelineLoss(bid),
  ])
  expect(table).toEqual([
    [60, 160, 145, 2, 1],
    [70, 170, 135, 2, 1],
    [80, 180, 125, 2, 1],
    [90, 190, 115, 2, 1],
    [100, 200, 105, 3, 2],
    [120, 220, 85, 4, 3],
    [130, 230, 75, 4, 3],
    [140, 240, 65, 4, 3],
    [150, 250, 55, 4, 3],
  ])
})

it('takes lifelines from the side that lost the hand, and none below 0', () => {
  const lifelines = { A: 2, B: 10 }
  // A failed bid of 130 costs 4 lifelines, but team A has only 2, so it stops at 0.
  const failed = applyLifelineLoss(lifelines, 'A', 130, false)
  expect(failed).toEqual({ A: 0, B: 10 })
  expect(isMatchOver(failed)).toBe(true)
  expect(applyLifelineLoss(lifelines, 'A', 130, true)).toEqual({ A: 2, B: 7 })
  expect(isMatchOver(lifelines)).toBe(false)
})

describe('requirements and early end', () => {
  // Team B takes 30 + 20 = 50 points face up and 11 face down; team A takes 30 + 10 + 3 + 2 = 45,
  // all face up.
  const completedTricks = [wonTrick('P2', 'J♠ 9♠ (A♥) 7♠'), wonTrick('P3', 'J♥ 10♥ K♥ Q♥')]

  it('count only face-up cards in the requirements', () => {
    const input = { finalBid: 100, biddingTeam: 'A', completedTricks } as const
    expect(biddingTeamRequirement(input)).toEqual({ target: 200, secured: 45, remaining: 155, biddingTeam: 'A' })
    expect(nonBiddingTeamRequirement(input)).toEqual({ target: 105, secured: 50, remaining: 55, nonBiddingTeam: 'B' })
  })

  it('are null for values that are not bids', () => {
    // 110 lies between two valid bids but is not one itself.
    for (const finalBid of [110, 0, null]) {
      const input = { finalBid, biddingTeam: 'A', completedTricks, unplayedCards: [] } as const
      expect(biddingTeamRequirement(input)).toBeNull()
      expect(nonBiddingTeamRequirement(input)).toBeNull()
      expect(evaluateEarlyHandEnd(input)).toBeNull()
    }
  })

  it('end a hand as soon as it is decided, counting face-down cards', () => {
    const outcomeOf = (finalBid: number, unplayed: string) =>
      evaluateEarlyHandEnd({ finalBid, biddingTeam: 'A', completedTricks, unplayedCards: cards(unplayed) })
    // The 50 open points miss the required 55. The face-down ace lifts the total to 61, which
    // decides the hand.
    expect(outcomeOf(150, 'J♦')).toEqual({
      ended: true,
      reason: 'C1_REACHED',
      bidderTeam: 'A',
      nonBiddingTeam: 'B',
      finalBid: 150,
      requirement: 55,
      openSecuredNonBid: 50,
      closedSecuredNonBid: 11,
      trueSecuredNonBid: 61,
      remainingUnplayedPts: 30,
      maxPossibleNonBid: 91,
      winningTeam: 'B',
    })
    // Team B needs 145 but can reach only 61 + 83 = 144. The Q♦ in the next case adds 2, so 146
    // keeps the hand open.
    expect(outcomeOf(60, 'J♦ 9♦ J♣ K♦')).toMatchObject({ reason: 'C2_UNREACHABLE', winningTeam: 'A' })
    expect(outcomeOf(60, 'J♦ 9♦ J♣ K♦ Q♦')).toMatchObject({ ended: false, reason: null, winningTeam: null })
  })
})

it('adds up the points of won tricks, with face-down cards counted separately', () => {
  // The table has no points for a 6, so that card must count as 0 and not spoil the sum.
  const tricks = [
    {
      winnerTeam: 'B',
      cards: [
        { rank: 'J', closed: false },
        { rank: '9', closed: true },
        { rank: '6', closed: false },
      ],
    },
  ] as const
  expect(teamTrickPoints(tricks, CARD_POINTS)).toEqual({
    teamA: { open: 0, closed: 0, total: 0 },
    teamB: { open: 30, closed: 20, total: 50 },
  })
  // Hidden cards are reported here by number, not by points: the face-down 9 gives 1, where the
  // totals above show 20.
  expect(askingDefendingPoints(knownAndHiddenPoints(tricks, CARD_POINTS), 'A')).toEqual({
    askingKnown: 0,
    askingHidden: 0,
    defendingKnown: 30,
    defendingHidden: 1,
  })
})

it.each([
  ['a call of 120 by the first bidder', 'P1', 120, 'AFTER_8_CARDS', true],
  ['a call by another seat', 'P2', 120, 'AFTER_8_CARDS', false],
  ['a first-phase 100', 'P1', 100, 'FIRST_4_CARDS', false],
] as const)('offers the open trump for %s: %s %s %s', (_name, finalBidder, finalBid, phase, isOffered) => {
  // P4 deals, so P1 is the first to bid. The last row has the right seat but fails on both the
  // phase and the value.
  expect(openClosedDecisionOffered({ dealer: 'P4', finalBidder, finalBid, phase })).toBe(isOffered)
})
