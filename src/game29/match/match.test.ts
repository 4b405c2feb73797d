import { describe, expect, it } from 'vitest'
import { SEATS } from '../rules/seats'
import { applyKestaniAction, createKestaniMatch, type KestaniAction } from './match'
import type { KestaniMatchState } from './matchState'
import { activeKestaniSeat, kestaniLegalBids, legalKestaniPlays } from './turns'

const players = SEATS.map((seat) => ({ seat, displayName: seat, isBot: seat !== 'P1' }))
const createMatch = (matchSeed: number) => createKestaniMatch({ players, matchSeed })
const play = (state: KestaniMatchState, actions: readonly KestaniAction[]) => actions.reduce(applyKestaniAction, state)
const pass = (bidder: (typeof SEATS)[number]) => ({ type: 'PASS_BID', bidder }) as const
const bid = (bidder: (typeof SEATS)[number], value: number) => ({ type: 'PLACE_BID', bidder, value }) as const
const ALL_PASS = SEATS.map(pass)

const handsOf = ({ players }: KestaniMatchState) => players.map(({ hand }) => hand.map((card) => card.id).join(' '))

it('deals the same sorted cards for the same seed', () => {
  expect(handsOf(createMatch(29))).toEqual([
    'spades-J spades-10 diamonds-9 diamonds-A',
    'spades-K hearts-10 diamonds-8 diamonds-7',
    'spades-7 hearts-9 clubs-K clubs-8',
    'spades-9 diamonds-Q clubs-10 clubs-7',
  ])
})

it('counts the first pass as a bid of 16, and plays the hidden trump if no seat bids again', () => {
  const stateAfterPass = play(createMatch(29), [pass('P1')])
  expect(stateAfterPass.currentBid).toEqual({ bidder: 'P1', teamId: 'TeamA', value: 16, phase: 'FIRST_4_CARDS' })
  expect(kestaniLegalBids(stateAfterPass)).toEqual([17, 18, 19])
  const stateAfterBidding = play(stateAfterPass, ALL_PASS.slice(1))
  expect([stateAfterBidding.phase, activeKestaniSeat(stateAfterBidding)]).toEqual(['TRUMP_SELECTION', 'P1'])
  const [card] = stateAfterBidding.players[0].hand
  const stateWithTrump = applyKestaniAction(stateAfterBidding, {
    type: 'SELECT_TRUMP_CARD',
    bidder: 'P1',
    card,
    mode: 'HIDDEN',
  })
  expect(stateWithTrump.phase).toBe('BIDDING_PHASE_2')
  expect(
    stateWithTrump.players.every((player, i) =>
      stateAfterBidding.players[i].hand.every((held) => player.hand.includes(held)),
    ),
  ).toBe(true)
  const playing = play(stateWithTrump, ALL_PASS)
  expect([playing.phase, playing.currentBid?.value, playing.trump?.suit]).toEqual(['PLAYING', 16, 'spades'])
  expect(legalKestaniPlays(playing).some(({ suit }) => suit === 'spades')).toBe(false)
})

it('lets the winner of the second auction choose a new trump, and the first bidder lead', () => {
  const stateWithTrump = play(createMatch(29), [
    ...ALL_PASS,
    { type: 'SELECT_TRUMP_CARD', bidder: 'P1', card: createMatch(29).players[0].hand[0], mode: 'HIDDEN' },
    pass('P1'),
    bid('P2', 21),
    pass('P3'),
    pass('P4'),
  ])
  expect([stateWithTrump.phase, activeKestaniSeat(stateWithTrump)]).toEqual(['TRUMP_RESELECTION', 'P2'])
  const card = stateWithTrump.players[1].hand[0]
  const playing = applyKestaniAction(stateWithTrump, { type: 'SELECT_TRUMP_CARD', bidder: 'P2', card, mode: 'HIDDEN' })
  expect([playing.phase, playing.trump?.owner, activeKestaniSeat(playing)]).toEqual(['PLAYING', 'P2', 'P1'])
})

describe('actions against the rules', () => {
  const start = createMatch(29)
  const stateAfterBid = play(start, [bid('P1', 17), pass('P2')])
  const stateAfterBidding = play(start, ALL_PASS)
  const [card] = start.players[0].hand
  it.each<[string, KestaniMatchState, KestaniAction]>([
    ["PLACE_BID: not P2's turn (active=P1)", start, bid('P2', 30)],
    ['PLACE_BID: 20 not allowed in FIRST_4_CARDS', start, bid('P1', 20)],
    ['PLACE_BID: 17 must exceed current bid 17', stateAfterBid, bid('P3', 17)],
    ['PLACE_BID: P3 cannot outbid partner', stateAfterBid, bid('P3', 18)],
    ["PASS_BID: not P1's turn", stateAfterBid, pass('P1')],
    [
      'SELECT_TRUMP: only bidder P1 can select',
      stateAfterBidding,
      { type: 'SELECT_TRUMP_CARD', bidder: 'P2', card, mode: 'HIDDEN' },
    ],
    [
      'SELECT_TRUMP: OPEN mode not allowed for this bid/seat',
      stateAfterBidding,
      { type: 'SELECT_TRUMP_CARD', bidder: 'P1', card, mode: 'OPEN' },
    ],
    ['PLAY_CARD in wrong phase: BIDDING_PHASE_1', start, { type: 'PLAY_CARD', player: 'P1', card, playClosed: false }],
    ['REQUEST_REVEAL in wrong phase: BIDDING_PHASE_1', start, { type: 'REQUEST_TRUMP_REVEAL', player: 'P1' }],
    ['ADVANCE_AFTER_HAND in wrong phase: BIDDING_PHASE_1', start, { type: 'ADVANCE_AFTER_HAND' }],
  ])('%s', (reason, state, action) => {
    expect(() => applyKestaniAction(state, action)).toThrow(new Error(reason))
  })
})
