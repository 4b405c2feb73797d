import { expect, it } from 'vitest'
import { SUIT_GLYPHS } from '../../engine/rules/cards'
import type { PlayedCard } from '../../engine/rules/trick'
import type { KestaniMatchState } from '../match/matchState'
import { legalKestaniPlays, mustPlayClosed } from '../match/turns'
import { buildKestaniDeck, type Card, seededShuffle } from '../rules/cards'
import { kestaniCards } from '../rules/cards.fixture'
import { SEATS, type SeatId } from '../rules/seats'
import type { CertifiedTrick, TrumpState } from '../rules/tricks'
import { chooseKestaniBid } from './bidding'
import { botMove } from './botMove'
import { chooseKestani29Play } from './play'
import { runKestaniMatch } from './runMatch'
import { chooseTrumpCard } from './trump'

const DECK = buildKestaniDeck()

/** Adds a played card to a checksum. The result also depends on the order of the cards. */
const addToChecksum = (sum: number, card: Card) => (sum * 31 + DECK.indexOf(card)) % 1_000_003

it.each([
  [0, 14, { A: 0, B: 3 }, 5, 426_594],
  [29, 10, { A: 0, B: 4 }, 1, 33_174],
  [304, 9, { A: 0, B: 5 }, 1, 485_458],
  [999_999_999, 12, { A: 3, B: 0 }, 2, 806_755],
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

/**
 * Exchanges the cards that the player on this seat has not seen: those in other hands, and those that others have played
 * face down. Face-down cards neither follow suit nor are trumps.
 */
function exchangeUnseenCards(state: KestaniMatchState, seat: SeatId, seed: number): KestaniMatchState {
  const isUnseen = ({ playerId, visibility }: PlayedCard) => playerId !== seat && visibility === 'CLOSED_UNREVEALED'
  const tricks = state.currentTrick ? [...state.completedTricks, state.currentTrick] : state.completedTricks
  const others = state.players.filter((player) => player.seat !== seat)
  const playedUnseen = tricks.flatMap(({ playedCards }) => playedCards.filter(isUnseen))
  const pool = seededShuffle([...others.flatMap(({ hand }) => hand), ...playedUnseen.map(({ card }) => card)], seed)
  const take = (fits: (card: Card) => boolean) => pool.splice(pool.findIndex(fits), 1)[0]
  const exchangeTrick = (trick: CertifiedTrick): CertifiedTrick => ({
    ...trick,
    playedCards: trick.playedCards.map((play) =>
      isUnseen(play)
        ? { ...play, card: take(({ suit }) => suit !== trick.ledSuit && suit !== state.trump?.suit) }
        : play,
    ),
  })
  const completedTricks = state.completedTricks.map(exchangeTrick)
  const currentTrick = state.currentTrick && exchangeTrick(state.currentTrick)
  const players = state.players.map((player) =>
    player.seat === seat ? player : { ...player, hand: player.hand.map(() => take(() => true)) },
  )
  return { ...state, completedTricks, currentTrick, players }
}

it.each(['Casual', 'Pro', 'Elite'] as const)('decides as %s without the cards that it has not seen', (botTier) => {
  let faceDownCards = 0
  for (let seed = 0; seed < 12; seed++) {
    runKestaniMatch(seed, undefined, (state, seat) => {
      const ofTier = { ...state, players: state.players.map((player) => ({ ...player, botTier })) }
      const move = botMove(ofTier, seat)
      expect(botMove(exchangeUnseenCards(ofTier, seat, seed), seat)).toEqual(move)
      faceDownCards += state.currentTrick?.playedCards.filter(({ visibility }) => visibility !== 'VISIBLE').length ?? 0
      return move
    })
  }
  expect(faceDownCards).toBeGreaterThan(0)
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

const FIRST_TRICK = 'diamonds-K diamonds-Q diamonds-A hearts-Q'

/**
 * Returns the cards that an elite, a pro and a casual bot play on P3, after its partner P1 and the opponent P2. The trump
 * suit is spades.
 */
function cardsOfLevels(hand: string, played: string, finishedTricks: readonly string[] = [FIRST_TRICK]): string {
  const trickOf = (text: string, trump: TrumpState): CertifiedTrick => {
    const playedCards = (text ? kestaniCards(text) : []).map((card, i, [{ suit: ledSuit }]) => {
      const isFaceDown = !trump.revealed && card.suit !== ledSuit
      return { playerId: SEATS[i], card, visibility: isFaceDown ? 'CLOSED_UNREVEALED' : 'VISIBLE' } as const
    })
    return { trickNumber: 1, leader: 'P1', ledSuit: playedCards[0]?.card.suit, trump, playedCards }
  }
  const revealed = [played, ...finishedTricks].some((cards) => cards.includes('spades'))
  const trump = { owner: 'P2', suit: 'spades', mode: 'HIDDEN', revealed } as const
  const state = {
    phase: 'PLAYING',
    players: [{ seat: 'P3', hand: kestaniCards(hand) }],
    trump,
    currentLeaderSeat: played ? 'P1' : 'P3',
    currentTrick: trickOf(played, trump),
    completedTricks: finishedTricks.map((cards) => trickOf(cards, trump)),
  } as unknown as KestaniMatchState
  const chosen = (['Elite', 'Pro', 'Casual'] as const).map((tier) => {
    const { rank, suit } = chooseKestani29Play(state, 'P3', tier).card
    return `${rank}${SUIT_GLYPHS[suit]}`
  })
  return chosen.join(' ')
}

it.each([
  ['lead an unbeatable side card', 'hearts-J hearts-7 clubs-9 clubs-8 clubs-7', '', 'J♥ 9♣ 9♣'],
  ['else lead their lowest card', 'hearts-9 hearts-8 clubs-A', '', '8♥ 9♥ 9♥'],
  ['give points to a sure trick of their partner', 'clubs-9 clubs-7', 'clubs-J clubs-8', '9♣ 9♣ 7♣'],
  ['also if a card lies face down, which is no trump', 'clubs-9 clubs-7', 'clubs-J hearts-8', '9♣ 9♣ 7♣'],
  ['but not to one that may be lost', 'clubs-10 clubs-7', 'clubs-9 clubs-8', '7♣ 7♣ 7♣'],
  ['nor to one that P4 may trump', 'diamonds-9 diamonds-7', 'diamonds-J diamonds-8', '7♦ 7♦ 7♦'],
  ['nor the 9 of trumps', 'spades-9 spades-A spades-7', 'spades-J spades-8', 'A♠ A♠ 7♠'],
  ['take a trick that P4 may win', 'clubs-J clubs-7', 'clubs-A clubs-8', 'J♣ J♣ 7♣'],
  ['with the lowest card that nobody can beat', 'clubs-J clubs-9 clubs-K clubs-7', 'clubs-8 clubs-Q', '9♣ 9♣ K♣'],
  ['but not with one that P4 may trump', 'diamonds-J diamonds-7', 'diamonds-10 diamonds-8', '7♦ 7♦ 7♦'],
  ['do not trump a trick of their partner', 'spades-7 hearts-8', 'clubs-J clubs-8', '8♥ 8♥ 8♥'],
  ['follow low once an opponent has trumped', 'clubs-J clubs-7', 'clubs-8 spades-7', '7♣ 7♣ 7♣'],
  ['rather undertrump than give points to a trumped trick', 'spades-7 hearts-10', 'clubs-8 spades-A', '7♠ 7♠ 7♠'],
  ['open the trump rather than throw a jack away', 'spades-7 hearts-J', 'clubs-8 clubs-A', '7♠ 7♠ 7♠'],
  ['keep the jack of trumps for a trick with points', 'spades-J hearts-8', 'clubs-8 spades-7', '8♥ 8♥ 8♥'],
  ['but take points with it', 'spades-J hearts-8', 'clubs-8 spades-A', 'J♠ J♠ J♠'],
  ['lead no jack that an opponent may trump', 'diamonds-J hearts-8', '', '8♥ 8♥ 8♥'],
])('good bots %s', (_what, hand, played, cards) => {
  expect(cardsOfLevels(hand, played)).toBe(cards)
})

it('keeps its trumps if nobody else has any', () => {
  const finishedTricks = ['spades-9 spades-A spades-10 spades-K', 'spades-Q spades-8 spades-7 clubs-7']
  expect(cardsOfLevels('spades-J hearts-9 hearts-8', '', finishedTricks)).toBe('8♥ 8♥ 8♥')
})

it.each([
  ['spades-9 spades-8 hearts-J hearts-7', 'hearts-7'],
  ['spades-J spades-8 hearts-J hearts-7', 'spades-8'],
  ['spades-J hearts-K hearts-7 clubs-9', 'hearts-7'],
])('chooses from %s the trump card %s', (cards, trump) => {
  expect(chooseTrumpCard(kestaniCards(cards)).id).toBe(trump)
})
