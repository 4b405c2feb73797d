import { expect, it } from 'vitest'
import type { KestaniMatchState } from '../match/matchState'
import { legalKestaniPlays, mustPlayClosed } from '../match/turns'
import { buildKestaniDeck, type Card, seededShuffle } from '../rules/cards'
import { kestaniCards } from '../rules/cards.fixture'
import { chooseKestaniBid } from './bidding'
import { chooseKestani29Play } from './play'
import { runKestaniMatch } from './runMatch'
import { chooseTrumpCard } from './trump'

const DECK = buildKestaniDeck()

/** Adds a played card to a checksum. The result also depends on the order of the cards. */
const addToChecksum = (sum: number, card: Card) => (sum * 31 + DECK.indexOf(card)) % 1_000_003

it.each([
  [0, 14, { A: 0, B: 3 }, 5, 526_761],
  [29, 9, { A: 0, B: 6 }, 1, 833_932],
  [304, 13, { A: 1, B: 0 }, 1, 621_963],
  [999_999_999, 12, { A: 5, B: 0 }, 2, 781_567],
])('plays the match with seed %i in %i hands', (seed, hands, lifePoints, thrownAway, played) => {
  const redeals = new Set<string>()
  let cards = 0
  const end = runKestaniMatch(seed, (state, action) => {
    if (action.type === 'PLAY_CARD') cards = addToChecksum(cards, action.card)
    if (state.invalidHandStreak >= 8) redeals.add(`${state.handIndex} ${state.invalidHandStreak}`)
    const result = state.phase === 'HAND_RESOLVED' && state.lastHandResult
    if (result) expect(result.bidderTeamPoints + result.opponentTeamPoints).toBe(29)
  })
  expect([end.handIndex + 1, end.matchPoints, redeals.size]).toEqual([hands, lifePoints, thrownAway])
  expect(cards).toBe(played)
})

it('reaches a valid end with random legal cards', () => {
  for (let seed = 0; seed < 40; seed++) {
    let draws = 0
    const pickRandom = <T>(from: readonly T[]): T =>
      seededShuffle(
        from.map((_, i) => i),
        seed * 1000 + draws++,
      ).map((i) => from[i])[0]
    const end = runKestaniMatch(seed, undefined, (state: KestaniMatchState, seat) => {
      if (state.phase === 'PLAYING')
        return {
          type: 'PLAY_CARD',
          player: seat,
          card: pickRandom(legalKestaniPlays(state)),
          playClosed: mustPlayClosed(state, seat),
        }
      const player = state.players.find((other) => other.seat === seat)!
      if (state.phase.startsWith('TRUMP'))
        return { type: 'SELECT_TRUMP_CARD', bidder: seat, card: pickRandom(player.hand), mode: 'HIDDEN' }
      return { type: 'PASS_BID', bidder: seat }
    })
    expect(end.matchWinnerTeam).not.toBeNull()
  }
})

it('bids on eight cards by its level, and never outbids its partner', () => {
  const cards = kestaniCards('spades-J spades-9 spades-A spades-10 hearts-J hearts-9 diamonds-J clubs-7')
  const state = {
    phase: 'BIDDING_PHASE_2',
    bidPhase: 'AFTER_8_CARDS',
    activeBidder: 'P2',
    players: [{ seat: 'P2', hand: cards }],
    currentBid: { bidder: 'P1', teamId: 'TeamA', value: 16, phase: 'FIRST_4_CARDS' },
  } as unknown as KestaniMatchState
  expect(chooseKestaniBid(state, 'P2', 'Elite')).toEqual({ kind: 'BID', value: 21 })
  expect(chooseKestaniBid(state, 'P2', 'Pro')).toEqual({ kind: 'PASS' })
  const stateWithBid = {
    ...state,
    currentBid: { bidder: 'P4', teamId: 'TeamB', value: 21, phase: 'AFTER_8_CARDS' },
  } as const
  expect(chooseKestaniBid(stateWithBid, 'P2', 'Elite')).toEqual({ kind: 'PASS' })
})

it.each([
  ['leads an unbeatable side card', 'hearts-J hearts-7 clubs-9 clubs-8 clubs-7', '', 'hearts-J', 'clubs-9'],
  ['else leads its lowest card', 'hearts-9 hearts-8 clubs-A', '', 'hearts-8', 'hearts-9'],
  ['gives points to a sure trick of its partner', 'clubs-9 clubs-7', 'clubs-J clubs-8', 'clubs-9', 'clubs-7'],
  ['but not to one that may be lost', 'clubs-10 clubs-7', 'clubs-9 clubs-8', 'clubs-7', 'clubs-7'],
  ['does not trump a trick of its partner', 'spades-7 hearts-8', 'clubs-J clubs-8', 'hearts-8', 'hearts-8'],
  ['follows low once an opponent has trumped', 'clubs-J clubs-7', 'clubs-8 spades-7', 'clubs-7', 'clubs-7'],
])('elite %s', (_what, hand, played, eliteCard, proCard) => {
  const [leader, next, seat] = ['P1', 'P2', 'P3'] as const
  const playedCards = (played ? kestaniCards(played) : []).map((card, i) => ({
    playerId: i === 0 ? leader : next,
    card,
    visibility: 'VISIBLE',
  }))
  const revealed = playedCards.some(({ card }) => card.suit === 'spades')
  const trump = { owner: 'P2', suit: 'spades', mode: 'HIDDEN', revealed }
  const state = {
    phase: 'PLAYING',
    players: [{ seat, hand: kestaniCards(hand) }],
    trump,
    currentLeaderSeat: played ? leader : seat,
    currentTrick: { trickNumber: 1, leader, ledSuit: playedCards[0]?.card.suit, trump, playedCards },
    completedTricks: [],
  } as unknown as KestaniMatchState
  expect(chooseKestani29Play(state, seat, 'Elite').card.id).toBe(eliteCard)
  expect(chooseKestani29Play(state, seat, 'Pro').card.id).toBe(proCard)
})

it.each([
  ['spades-9 spades-8 hearts-J hearts-7', 'hearts-7'],
  ['spades-J spades-8 hearts-J hearts-7', 'spades-8'],
  ['spades-J hearts-K hearts-7 clubs-9', 'hearts-7'],
])('chooses from %s the trump card %s', (cards, trump) => {
  expect(chooseTrumpCard(kestaniCards(cards)).id).toBe(trump)
})
