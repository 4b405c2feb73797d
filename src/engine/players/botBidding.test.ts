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
    ['9♠ Q♠ 7♠ 8♥', 'a long suit with its 9 outbids', 'P2', {}, 70, '7-spades'],
    ['9♠ Q♠ 7♠ 8♥', 'but not above its cap', 'P2', bidRecordOf('P1', 70), null, ''],
    ['J♠ 9♥ A♦ 10♣', 'strong cards without a long suit defend', 'P2', {}, null, ''],
    ['J♠ A♠ 7♠ 8♥', 'a long suit with its jack outbids at a seat that dares to', 'P2', {}, 70, '7-spades'],
    ['J♠ A♠ 7♠ 8♥', 'and defends at a seat that does not', 'P4', {}, null, ''],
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
  const fair = 'J♠ 9♠ A♠ K♠ J♥ 7♥ 7♦ 8♦'

  it.each([
    ['a hand of seven tricks', strong, 'P1', 60, true],
    ['a slightly weaker one, over a bid of the partner', fair, 'P4', 60, true],
    ['but defends with it against the other team', fair, 'P1', 60, false],
    ['not over a call', strong, 'P1', 120, false],
  ] as const)('starts with a call of 120 on %s', (_what, hand, bidder, value, calls) => {
    const view = botView('P2', hand, bidRecordOf(bidder, value))
    const result = chooseHighAskCall(view, legalHighAskActions(view))
    expect(result).toMatchObject(calls ? { type: 'CALL_120', trumpCardId: 'K-spades' } : { type: 'PASS' })
  })

  it.each([
    [strong, 'P1', 120, 130],
    [fair, 'P1', 120, null],
    [strong, 'P1', 140, null],
    ['J♠ 9♠ A♠ 10♠ K♠ J♥ 7♥ 7♦', 'P1', 140, 150],
    ['J♠ 9♠ A♠ 10♠ K♠ J♥ 7♥ 7♦', 'P1', 150, null],
    ['J♠ 9♠ A♠ 10♠ K♠ J♥ 7♥ 7♦', 'P4', 120, null],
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
