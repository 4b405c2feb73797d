/*
 * Checks the rules at every scale, from one trick to whole matches in which the computer's
 * choosers play all four seats. Small builders turn card ids into cards and tricks, so the trick
 * rules can be tested without a match. The larger tests start from a numbered seed, which fixes
 * the deals, and pass each returned state on to the next call. playOut drives that loop to the end
 * of a match, and its callback checks the states on the way.
 */
import { expect, it } from 'vitest'
import { chooseZozePlay } from '../players/chooseZozePlay'
import { chooseZozeSuit } from '../players/chooseZozeSuit'
import { buildZozeDeck, shuffleZozeCards, type ZozeCard, type ZozeSuit } from './zozeCards'
import { dealZozeHands, firstHakemCards } from './zozeDeal'
import {
  activeZozeSeat,
  createZozeMatch,
  declareZoze,
  legalPlaysForActiveSeat,
  playCard,
  resolveDastAndStartNext,
} from './zozeMatch'
import { FOUR_BOTS } from './zozeRoster.fixture'
import { nextHakemSeat, scoreZozeDast } from './zozeScoring'
import type { ZozeSeat, ZozeTeamId } from './zozeSeats'
import type { ClosedZozeTrick, ZozeMatchState } from './zozeState'
import { legalZozePlays, newZozeTrick, zozeTrickWinner } from './zozeTrick'

const createMatch = (matchSeed: number) => createZozeMatch({ players: FOUR_BOTS, matchSeed })

/**
 * An unknown id throws here, so a mistyped card stops the test at once instead of passing on as
 * undefined.
 */
const cardOf = (id: string): ZozeCard => {
  const card = buildZozeDeck().find((known) => known.id === id)
  if (!card) throw new Error(`no card ${id}`)
  return card
}

const trickOf = (...ids: string[]) => {
  // This is the turn order from S1, so the first id is the led card. Each card carries team A,
  // which makes no difference to the callers: legalZozePlays and zozeTrickWinner look only at
  // suits and ranks.
  const seats: ZozeSeat[] = ['S1', 'S4', 'S3', 'S2']
  const playedCards = ids.map((id, i) => ({ seat: seats[i], teamId: 'A' as const, card: cardOf(id) }))
  return { ...newZozeTrick('S1'), ledSuit: playedCards[0].card.suit, playedCards }
}

/** Plays a match to its end, one card at a time. `see` is called with every state. */
function playOut(first: ZozeMatchState, see: (state: ZozeMatchState) => void = () => {}): ZozeMatchState {
  let state = first
  // The loop ends before the callback gets the MATCH_OVER state. That state still holds the seven
  // tricks of the last dast, so a check that ties seven tricks to DAST_RESOLUTION would fail on
  // it.
  while (state.phase !== 'MATCH_OVER') {
    see(state)
    const seat = activeZozeSeat(state)
    // Each phase has one function that accepts it. MATCH_OVER has already ended the loop, so the
    // last branch can only be AWAITING_ZOZE_DECLARATION.
    if (state.phase === 'PLAYING') state = playCard(state, seat, chooseZozePlay(state, seat))
    else if (state.phase === 'DAST_RESOLUTION') state = resolveDastAndStartNext(state).state
    else state = declareZoze(state, chooseZozeSuit(firstHakemCards(state)))
  }
  return state
}

it('deals the same cards for the same seed, and others in the next dast', () => {
  // Pins the shuffle of one seed to known cards. A changed algorithm could still be repeatable,
  // yet it would give a known seed other deals.
  const places = shuffleZozeCards(buildZozeDeck(), 1009).map(({ id }) => id)
  expect([places[51], places[50], places[49]]).toEqual(['hearts-5', 'spades-7', 'spades-3'])
  const hands = (seed: number, dast: number) => dealZozeHands(FOUR_BOTS, seed, dast).map(({ hand }) => hand)
  expect(hands(0, 0)).toEqual(hands(0, 0))
  expect(hands(0, 1)).not.toEqual(hands(0, 0))
  // Seed 0 is falsy, so a default applied by truthiness would replace it with a random seed.
  expect(createMatch(0).matchSeed).toBe(0)
  expect(new Set(hands(7, 3).flat()).size).toBe(52)
})

it('shows the hakem five cards of the hand, of any suit', () => {
  const suits = new Set<ZozeSuit>()
  for (let seed = 0; seed < 20; seed++) {
    const match = createMatch(seed)
    // S1 is the hakem by default and comes first in FOUR_BOTS, so the five cards must come from
    // the hand at index 0.
    const five = firstHakemCards(match)
    expect(match.players[0].hand).toEqual(expect.arrayContaining(five))
    expect(five).toHaveLength(5)
    suits.add(chooseZozeSuit(five))
  }
  // Hands are sorted by suit, so five cards taken from the front of a hand would favour the suits
  // that sort first. Twenty seeds must lead to all four choices.
  expect(suits.size).toBe(4)
})

it('requires players to follow suit, and nothing else', () => {
  const hand = ['spades-A', 'hearts-3', 'clubs-9'].map(cardOf)
  const ids = (trick: ReturnType<typeof trickOf> | null) => legalZozePlays(hand, trick).map(({ id }) => id)
  expect(ids(null)).toHaveLength(3)
  // Hearts are led and the hand holds one, so that is the only legal card. With diamonds led it
  // holds none, and all three cards are legal: there is no duty to play a trump.
  expect(ids(trickOf('hearts-K'))).toEqual(['hearts-3'])
  expect(ids(trickOf('diamonds-K'))).toHaveLength(3)
})

// In the first trick spades-A has the highest rank but is neither trump nor the led suit, so
// hearts-J wins. In the second the lowest trump beats the ace of the led suit. In the third
// several trumps meet and the highest one, the 10, wins.
it.each([
  [['hearts-9', 'hearts-J', 'spades-A', 'hearts-10'], 'hearts-J'],
  [['hearts-A', 'clubs-2', 'hearts-K', 'diamonds-A'], 'clubs-2'],
  [['hearts-A', 'clubs-2', 'clubs-10', 'clubs-9'], 'clubs-10'],
])('with clubs as trump, the trick %j is won by %s', (ids, winner) => {
  expect(zozeTrickWinner(trickOf(...ids), 'clubs').card.id).toBe(winner)
})

// The numbers are the tricks of team A and team B, followed by the hakem, the expected result and
// the next hakem. With 0 to 7 and hakem S1, team A has lost without a trick, so the dast counts
// double and the role passes from S1 to S4. With 1 to 7 the single trick is enough to prevent the
// double value.
it.each<[string, number, number, ZozeSeat, Partial<ReturnType<typeof scoreZozeDast>>, ZozeSeat]>([
  ['a sweep of the hakem', 7, 0, 'S1', { winningTeamId: 'A', isKot: true, dastValue: 2 }, 'S1'],
  ['a sweep against the hakem', 0, 7, 'S1', { winningTeamId: 'B', isKot: true, dastValue: 2 }, 'S4'],
  ['the closest dast', 7, 6, 'S2', { winningTeamId: 'A', isKot: false, dastValue: 1 }, 'S1'],
  ['a lost lead', 1, 7, 'S3', { winningTeamId: 'B', isKot: false, dastValue: 1 }, 'S2'],
])('scores %s', (_, a, b, hakem, result, nextHakem) => {
  // Scoring counts tricks by winnerTeamId alone, so the seat, the index and the empty list of
  // cards can be the same for both teams.
  const wonTrick = (winnerTeamId: ZozeTeamId): ClosedZozeTrick => {
    return { ...newZozeTrick('S1'), winnerSeat: 'S1', winnerTeamId, trickIndex: 0 }
  }
  const tricks = [...Array.from({ length: a }, () => wonTrick('A')), ...Array.from({ length: b }, () => wonTrick('B'))]
  const dastResult = scoreZozeDast(0, hakem, 'clubs', tricks)
  expect(dastResult).toMatchObject(result)
  expect(nextHakemSeat(hakem, dastResult)).toBe(nextHakem)
})

it('throws an error for each broken rule, and does not change the state', () => {
  const firstState = createMatch(5)
  const playing = declareZoze(firstState, 'hearts')
  const [card] = legalPlaysForActiveSeat(playing)
  // A deep copy, because a second reference to the same object would change along with it and hide
  // a mutation.
  const before = structuredClone(playing)
  const followed = playCard(playing, 'S1', card)
  // A card that S4 holds but may not play after the lead of S1. This needs a seed that also gives
  // S4 a card of the led suit; without one, any card would be legal and nothing would be thrown.
  const otherCard = playing.players[3].hand.find(({ suit }) => suit !== card.suit)
  const finishedState = playOut(firstState)
  // The expected messages also fix the order of the checks. S2 is not on turn in the second entry,
  // yet the missing trump suit is reported first. With no players, S1 still passes the turn check,
  // because the turn is worked out from the trick and not from the players.
  const refusals: [() => unknown, string][] = [
    [() => playCard(firstState, 'S1', card), 'playCard: wrong phase (AWAITING_ZOZE_DECLARATION)'],
    [() => playCard({ ...playing, zozeSuit: null }, 'S2', card), 'playCard: zoze not declared'],
    [() => playCard(playing, 'S4', playing.players[3].hand[0]), "playCard: not S4's turn (active=S1)"],
    [() => playCard({ ...playing, players: [] }, 'S1', card), 'playCard: seat S1 not found'],
    [() => playCard(followed, 'S4', card), `playCard: ${card.id} not legal for S4`],
    [() => otherCard && playCard(followed, 'S4', otherCard), `playCard: ${otherCard?.id} not legal for S4`],
    [() => declareZoze(playing, 'clubs'), 'declareZoze: wrong phase (PLAYING)'],
    [() => resolveDastAndStartNext(playing), 'resolveDastAndStartNext: wrong phase (PLAYING)'],
    [
      () => resolveDastAndStartNext({ ...playing, phase: 'DAST_RESOLUTION', zozeSuit: null }),
      'resolveDastAndStartNext: zoze null',
    ],
    [() => resolveDastAndStartNext(finishedState), 'resolveDastAndStartNext: wrong phase (MATCH_OVER)'],
    [() => declareZoze(finishedState, 'clubs'), 'declareZoze: wrong phase (MATCH_OVER)'],
  ]
  // An Error object makes toThrow compare the whole message, while a plain string would also match
  // a part of it.
  for (const [operation, message] of refusals) expect(operation).toThrow(new Error(message))
  expect(playing).toEqual(before)
})

it('plays whole matches: 52 cards, seven tricks for a dast, seven points for the match', () => {
  for (let seed = 0; seed < 12; seed++) {
    const finishedState = playOut(createMatch(seed), (state) => {
      const inHands = state.players.flatMap(({ hand }) => hand)
      // A closed trick moves to completedTricks and a new or null one takes its place, so no card
      // is counted in both. After five plays, 47 cards are in the hands, four in the closed trick
      // and one in the current trick.
      const playedTricks = [...state.completedTricks, ...(state.currentTrick ? [state.currentTrick] : [])]
      const cards = [...inHands, ...playedTricks.flatMap(({ playedCards }) => playedCards.map(({ card }) => card))]
      expect(new Set(cards.map(({ id }) => id)).size).toBe(52)
      const mostTricks = Math.max(state.tricksWonInDast.A, state.tricksWonInDast.B)
      // Checks both directions: the seventh trick ends the dast at once, and no other state passed
      // to this callback shows seven tricks.
      expect(mostTricks === 7).toBe(state.phase === 'DAST_RESOLUTION')
    })
    const points = { A: 0, B: 0 }
    // Adds up the points again from the history of results, independently of the running total in
    // the state.
    for (const { winningTeamId, isKot } of finishedState.completedDasts) points[winningTeamId] += isKot ? 2 : 1
    expect(finishedState.dastsWonInMatch).toEqual(points)
    // The total can pass seven: a team with six points that wins a double dast ends on eight.
    expect(Math.max(points.A, points.B)).toBeGreaterThanOrEqual(7)
    // Each dast gives at least one point, so the longest match stands at 6 to 6 after twelve dasts
    // and ends with the thirteenth.
    expect(finishedState.completedDasts.length).toBeLessThanOrEqual(13)
    expect([finishedState.matchWinnerTeamId, finishedState.currentTrick]).toEqual([points.A >= 7 ? 'A' : 'B', null])
  }
})
