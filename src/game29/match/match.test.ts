import { describe, expect, it } from 'vitest'
import { SEATS } from '../rules/seats'
import { applyKestaniAction, createKestaniMatch, type KestaniAction } from './match'
import type { KestaniMatchState } from './matchState'
import { activeKestaniSeat, kestaniLegalBids, legalKestaniPlays } from './turns'

const players = SEATS.map((seat) => ({ seat, displayName: seat, isBot: seat !== 'P1' }))
const begin = (matchSeed: number) => createKestaniMatch({ players, matchSeed })
const play = (state: KestaniMatchState, actions: readonly KestaniAction[]) => actions.reduce(applyKestaniAction, state)
const pass = (bidder: (typeof SEATS)[number]) => ({ type: 'PASS_BID', bidder }) as const
const bid = (bidder: (typeof SEATS)[number], value: number) => ({ type: 'PLACE_BID', bidder, value }) as const
const ALL_PASS = SEATS.map(pass)

const handsOf = ({ players }: KestaniMatchState) => players.map(({ hand }) => hand.map((card) => card.id).join(' '))

it('deals the same sorted cards for the same seed', () => {
  expect(handsOf(begin(29))).toEqual([
    'spades-J spades-10 diamonds-9 diamonds-A',
    'spades-K hearts-10 diamonds-8 diamonds-7',
    'spades-7 hearts-9 clubs-K clubs-8',
    'spades-9 diamonds-Q clubs-10 clubs-7',
  ])
})

it('counts the first pass as a bid of 16, and plays the hidden trump if no seat bids again', () => {
  const opened = play(begin(29), [pass('P1')])
  expect(opened.currentBid).toEqual({ bidder: 'P1', teamId: 'TeamA', value: 16, phase: 'FIRST_4_CARDS' })
  expect(kestaniLegalBids(opened)).toEqual([17, 18, 19])
  const won = play(opened, ALL_PASS.slice(1))
  expect([won.phase, activeKestaniSeat(won)]).toEqual(['TRUMP_SELECTION', 'P1'])
  const [card] = won.players[0].hand
  const chosen = applyKestaniAction(won, { type: 'SELECT_TRUMP_CARD', bidder: 'P1', card, mode: 'HIDDEN' })
  expect(chosen.phase).toBe('BIDDING_PHASE_2')
  expect(chosen.players.every((player, i) => won.players[i].hand.every((held) => player.hand.includes(held)))).toBe(
    true,
  )
  const playing = play(chosen, ALL_PASS)
  expect([playing.phase, playing.currentBid?.value, playing.trump?.suit]).toEqual(['PLAYING', 16, 'spades'])
  expect(legalKestaniPlays(playing).some(({ suit }) => suit === 'spades')).toBe(false)
})

it('lets the winner of the second auction choose a new trump, and the first bidder lead', () => {
  const chosen = play(begin(29), [
    ...ALL_PASS,
    { type: 'SELECT_TRUMP_CARD', bidder: 'P1', card: begin(29).players[0].hand[0], mode: 'HIDDEN' },
    pass('P1'),
    bid('P2', 21),
    pass('P3'),
    pass('P4'),
  ])
  expect([chosen.phase, activeKestaniSeat(chosen)]).toEqual(['TRUMP_RESELECTION', 'P2'])
  const card = chosen.players[1].hand[0]
  const playing = applyKestaniAction(chosen, { type: 'SELECT_TRUMP_CARD', bidder: 'P2', card, mode: 'HIDDEN' })
  expect([playing.phase, playing.trump?.owner, activeKestaniSeat(playing)]).toEqual(['PLAYING', 'P2', 'P1'])
})

describe('actions against the rules', () => {
  const start = begin(29)
  const opened = play(start, [bid('P1', 17), pass('P2')])
  const won = play(start, ALL_PASS)
  const [card] = start.players[0].hand
  it.each<[string, KestaniMatchState, KestaniAction]>([
    ["PLACE_BID: not P2's turn (active=P1)", start, bid('P2', 30)],
    ['PLACE_BID: 20 not allowed in FIRST_4_CARDS', start, bid('P1', 20)],
    ['PLACE_BID: 17 must exceed current bid 17', opened, bid('P3', 17)],
    ['PLACE_BID: P3 cannot outbid partner', opened, bid('P3', 18)],
    ["PASS_BID: not P1's turn", opened, pass('P1')],
    ['SELECT_TRUMP: only bidder P1 can select', won, { type: 'SELECT_TRUMP_CARD', bidder: 'P2', card, mode: 'HIDDEN' }],
    [
      'SELECT_TRUMP: OPEN mode not allowed for this bid/seat',
      won,
      { type: 'SELECT_TRUMP_CARD', bidder: 'P1', card, mode: 'OPEN' },
    ],
    ['PLAY_CARD in wrong phase: BIDDING_PHASE_1', start, { type: 'PLAY_CARD', player: 'P1', card, playClosed: false }],
    ['REQUEST_REVEAL in wrong phase: BIDDING_PHASE_1', start, { type: 'REQUEST_TRUMP_REVEAL', player: 'P1' }],
    ['ADVANCE_AFTER_HAND in wrong phase: BIDDING_PHASE_1', start, { type: 'ADVANCE_AFTER_HAND' }],
  ])('%s', (reason, state, action) => {
    expect(() => applyKestaniAction(state, action)).toThrow(new Error(reason))
  })
})
