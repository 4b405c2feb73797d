import { describe, expect, it } from 'vitest'
import { cards } from '../rules/cards.fixture'
import type { SeatId } from '../rules/seats'
import { chooseFirstPhaseBid, chooseHighAskCall, chooseHighAskCounter, chooseOpenOrClosed } from './botBidding'
import { botView } from './botView.fixture'
import { chooseBotAction } from './chooseBotAction'
import { evaluateHand } from './evaluateHand'
import { legalCounterActions, legalFirstPhaseActions, legalHighAskActions } from './legalBotBids'

const noBidRecord = { currentBid: undefined }
const bidRecordOf = (playerId: SeatId, value: number) =>
  ({ currentBid: { playerId, teamId: playerId === 'P1' || playerId === 'P3' ? 'TeamA' : 'TeamB', value } }) as const

it.each([
  ['', 0, 'spades', 0, 0],
  ['J♠ 9♠ A♠ 10♠', 71, 'spades', 104, 88],
  ['K♠ Q♠ 7♠ 8♥', 5, 'spades', 20, 14],
  ['J♠ 9♠ A♠ 10♠ K♠ 7♥ 8♥ 7♦', 74, 'spades', 112, 94],
  ['7♥ 7♠ 8♦ 8♣', 0, 'hearts', 5, 3],
] as const)('rates %s', (hand, totalPoints, bestSuit, bestSuitScore, handStrength) => {
  expect(evaluateHand(cards(hand))).toMatchObject({ totalPoints, bestSuit, bestSuitScore, handStrength })
})

describe('the first phase', () => {
  it.each([
    ['J♠ 9♠ A♠ 10♠', 'the first bidder opens at 60 even with the best hand', 'P1', noBidRecord, 60, '10-spades'],
    ['K♠ Q♠ 7♠ 8♥', 'the first bidder must open even with a poor hand', 'P1', noBidRecord, 60, '7-spades'],
    ['9♠ A♠ 7♠ 8♥', 'a strong hand with a long suit outbids', 'P2', {}, 70, '7-spades'],
    ['9♠ A♠ 7♠ 8♥', 'but not above its cap', 'P2', bidRecordOf('P1', 80), null, ''],
    ['9♠ A♠ 7♠ 8♥', 'and not at a seat that needs more', 'P4', {}, null, ''],
    ['J♠ 9♥ A♦ 10♣', 'strong cards without a long suit defend', 'P2', {}, null, ''],
    ['J♠ 9♠ A♠ 10♠', 'a bot does not outbid its partner', 'P3', {}, null, ''],
    ['J♠ 9♠ A♠ 10♠', 'a bid of 100 cannot be beaten', 'P2', bidRecordOf('P1', 100), null, ''],
  ] as const)('%s: %s', (hand, _why, seat, change, value, trumpCardId) => {
    const view = botView(seat, hand, change)
    const result = chooseFirstPhaseBid(view, legalFirstPhaseActions(view))
    expect(result).toEqual(value ? { type: 'BID', value, trumpCardId } : { type: 'PASS' })
  })

  it('lets every seat pass except the one that opens the bidding', () => {
    const typesFor = (seat: SeatId, change = {}) =>
      legalFirstPhaseActions(botView(seat, 'J♠', change)).map((action) =>
        'value' in action ? action.value : action.type,
      )
    expect(typesFor('P1', bidRecordOf('P1', 0))).toEqual([60, 70, 80, 90, 100])
    expect(typesFor('P2', bidRecordOf('P1', 80))).toEqual([90, 100, 'PASS'])
    expect(typesFor('P3', bidRecordOf('P1', 80))).toEqual(['PASS'])
  })
})

describe('the high ask', () => {
  const strong = 'J♠ 9♠ A♠ 10♠ K♠ 7♥ 8♥ 7♦'
  const veryStrong = 'J♠ 9♠ A♠ 10♠ K♠ J♥ 7♥ 7♦'
  const fair = 'J♠ 9♠ A♠ K♠ J♥ 7♥ 7♦ 8♦'

  it.each([
    ['a strong hand', strong, { TeamA: 10, TeamB: 10 }, 60, true],
    ['not on a slightly weaker one', fair, { TeamA: 10, TeamB: 10 }, 60, false],
    ['but on this one, too, if its team is behind', fair, { TeamA: 10, TeamB: 7 }, 60, true],
    ['not on a hopeless one, however far behind', 'J♠ 9♠ 7♠ 8♠ 7♥ 8♥ 7♦ 8♦', { TeamA: 10, TeamB: 1 }, 60, false],
    ['not on a strong hand if its team is far ahead', strong, { TeamA: 5, TeamB: 10 }, 60, false],
    ['not over a call', strong, { TeamA: 10, TeamB: 10 }, 120, false],
  ])('starts with a call of 120 on %s', (_what, hand, matchScore, value, calls) => {
    const view = botView('P2', hand, { ...bidRecordOf('P1', value), matchScore })
    const result = chooseHighAskCall(view, legalHighAskActions(view))
    expect(result).toMatchObject(calls ? { type: 'CALL_120', trumpCardId: 'K-spades' } : { type: 'PASS' })
  })

  it.each([
    [strong, 'P1', 120, null],
    [veryStrong, 'P1', 120, 130],
    [veryStrong, 'P1', 130, 140],
    [veryStrong, 'P1', 140, null],
    ['J♠ 9♠ A♠ 10♠ K♠ Q♠ J♥ 7♦', 'P1', 140, 150],
    [veryStrong, 'P4', 120, null],
  ] as const)('%s against %s with %i counters with %s', (hand, bidder, value, counter) => {
    const view = botView('P2', hand, bidRecordOf(bidder, value))
    const result = chooseHighAskCounter(view, legalCounterActions(view))
    expect(result).toMatchObject(counter ? { type: 'COUNTER_BID', value: counter } : { type: 'PASS' })
  })

  it('chooses an open trump with five cards of the suit including the J or 9', () => {
    expect(chooseOpenOrClosed(cards(strong))).toBe('OPEN')
    expect(chooseOpenOrClosed(cards(fair))).toBe('CLOSED')
  })
})

it('casual bots open at 60 and otherwise pass', () => {
  const opening = botView('P1', 'J♠ 9♠ A♠ 10♠', noBidRecord)
  expect(chooseBotAction(opening, legalFirstPhaseActions(opening), 1, 'FIRST_PHASE_BID')).toEqual({
    type: 'BID',
    value: 60,
  })
  const outbid = botView('P2', 'J♠ 9♠ A♠ 10♠')
  expect(chooseBotAction(outbid, legalFirstPhaseActions(outbid), 1, 'FIRST_PHASE_BID')).toEqual({ type: 'PASS' })
  expect(chooseBotAction(outbid, legalHighAskActions(outbid), 1, 'HIGH_ASK_INITIAL')).toEqual({ type: 'PASS' })
})

it('chooses the cheapest card of the best suit as trump, or of the longest suit if the best one is not offered', () => {
  // Spades is the suit with the strongest cards, hearts the one with the most cards.
  const view = botView('P1', 'J♠ 9♠ 7♥ 8♥ Q♥')
  const offer = (...ids: string[]) => ids.map((cardId) => ({ type: 'SELECT_TRUMP', cardId }) as const)
  const chooseTrump = (ids: string[], level: 1 | 2) => chooseBotAction(view, offer(...ids), level, 'TRUMP_SELECTION')
  expect(chooseTrump(['7-hearts', '9-spades'], 2)).toEqual({ type: 'SELECT_TRUMP', cardId: '9-spades' })
  expect(chooseTrump(['J-spades', '7-hearts'], 2)).toEqual({ type: 'SELECT_TRUMP', cardId: '7-hearts' })
  expect(chooseTrump(['J-spades', '9-spades', '7-hearts'], 1)).toEqual({ type: 'SELECT_TRUMP', cardId: '7-hearts' })
})
