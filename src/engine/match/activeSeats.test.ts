import { describe, expect, it } from 'vitest'
import type { SeatId } from '../rules/seats'
import { type ActiveSeatsInput, activeSeats } from './activeSeats'

describe('activeSeats', () => {
  const biddingInput: ActiveSeatsInput = {
    phase: 'FIRST_ASKING',
    dealer: 'P4',
    currentBid: { playerId: 'P1', value: 70 },
    phase1Bidders: new Set(['P1']),
    phase2Bidders: new Set(),
    highAskSkipped: new Set(),
  }
  const within = (phase: 'OPENING' | 'FIRST_PHASE' | 'HIGH_ASK_INITIAL' | 'HIGH_ASK') => ({
    askTimingWindow: { phase },
  })

  it.each<[string, Partial<ActiveSeatsInput>, SeatId[]]>([
    ['play is the turn of one', { phase: 'PLAYING', currentTrick: { turn: 'P3' } }, ['P3']],
    ['nobody after the fourth card', { phase: 'PLAYING', currentTrick: { turn: 'P3', playedCards: [1, 2, 3, 4] } }, []],
    ['nobody between tricks', { phase: 'PLAYING', ...within('OPENING') }, []],
    ['the trump decision', { openTrumpDecisionActor: 'P2', pendingTrumpSelectionActor: 'P3' }, ['P2']],
    ['the trump selection', { pendingTrumpSelectionActor: 'P3' }, ['P3']],
    ['the first bidder before any window opens', { currentBid: null }, ['P1']],
    ['nobody once a bid stands without a window', {}, []],
    ['the opening', { ...within('OPENING'), currentBid: null }, ['P1']],
    ['the opponents of the bid', within('FIRST_PHASE'), ['P2', 'P4']],
    ['without those who passed', { ...within('FIRST_PHASE'), phase1Passed: new Set(['P2']) }, ['P4']],
    ['nobody over 100', { ...within('FIRST_PHASE'), currentBid: { playerId: 'P1', value: 100 } }, []],
    [
      'whoever has not declined to call',
      { ...within('HIGH_ASK_INITIAL'), highAskSkipped: new Set(['P1', 'P4']) },
      ['P2', 'P3'],
    ],
    ['counters', { ...within('HIGH_ASK'), currentBid: { playerId: 'P2', value: 120 } }, ['P1', 'P3']],
    ['nobody over 150', { ...within('HIGH_ASK'), currentBid: { playerId: 'P2', value: 150 } }, []],
  ])('%s', (_name, change, seats) => {
    expect(activeSeats({ ...biddingInput, ...change })).toEqual(seats)
  })
})
