/*
 * Checks the card and trump choices of the bots against small, hand-written positions. Cards are
 * written in a short notation, placed into an otherwise normal match state, and the id of the
 * chosen card is compared. The tables cover following a trick, leading one and choosing the trump
 * suit, with clubs as trump in all the play cases.
 */
import { expect, it } from 'vitest'
import { buildZozeDeck, type ZozeCard, type ZozeSuit } from '../rules/zozeCards'
import { createZozeMatch, declareZoze } from '../rules/zozeMatch'
import { FOUR_BOTS } from '../rules/zozeRoster.fixture'
import type { ZozeSeat } from '../rules/zozeSeats'
import { closeZozeTrick, newZozeTrick } from '../rules/zozeTrick'
import { chooseZozePlay } from './chooseZozePlay'
import { chooseZozeSuit } from './chooseZozeSuit'

const LETTERS: Readonly<Record<string, ZozeSuit>> = { s: 'spades', h: 'hearts', d: 'diamonds', c: 'clubs' }
const DECK = buildZozeDeck()

/** Parses cards: "sA h10" is the ace of spades and the ten of hearts. */
const cards = (text: string): ZozeCard[] =>
  text.split(' ').flatMap((text) => DECK.filter(({ id }) => id === `${LETTERS[text[0]]}-${text.slice(1)}`))

/**
 * Returns the id of the card that seat S3 plays from `hand`. `onTable` lists the cards that S1 and S4 have already
 * played to the trick.
 */
function answer(zoze: ZozeSuit, hand: string, onTable: string, playedTricks: string[] = []): string {
  const match = declareZoze(createZozeMatch({ players: FOUR_BOTS, matchSeed: 1 }), zoze)
  // The order of play when S1 leads. With two cards on the table, S3 is therefore third, after its
  // partner S1 and the opponent S4.
  const seats: ZozeSeat[] = ['S1', 'S4', 'S3', 'S2']
  const trickOf = (text: string, leaderSeat: ZozeSeat) => {
    const playedCards = cards(text).map((card, i) => ({ seat: seats[i], teamId: 'A' as const, card }))
    // An empty text yields no cards, as no deck id matches it. The suit then falls back to spades,
    // which has no effect because a bot facing an empty trick leads.
    return { ...newZozeTrick(leaderSeat), ledSuit: playedCards[0]?.card.suit ?? 'spades', playedCards }
  }
  const state = {
    ...match,
    players: match.players.map((player) => (player.seat === 'S3' ? { ...player, hand: cards(hand) } : player)),
    currentTrick: trickOf(onTable, onTable ? 'S1' : 'S3'),
    completedTricks: playedTricks.map((text, i) => closeZozeTrick(trickOf(text, 'S1'), zoze, i)),
  }
  const card = chooseZozePlay(state, 'S3')
  // The level must not influence the choice, so each position is also played with another one.
  expect(chooseZozePlay(state, 'S3', 'Rookie')).toBe(card)
  return card.id
}

/**
 * Fills up the number of completed tricks. The hands in the leading cases hold no diamonds, so
 * repeating these cards does not disturb the count of higher cards played.
 */
const DIAMOND_TRICK = 'd3 d4 d5 d6'

// The table text lists S1's card before S4's. With "h4 hJ", the opponent's jack wins; from "hA hQ
// h3" both ace and queen beat it, and the queen is the cheaper one.
it.each<[string, ZozeSuit, string, string, string]>([
  ['the only card', 'clubs', 'sA', 'h2 hA', 'spades-A'],
  ['a low card if the partner is winning', 'clubs', 'hK hQ h3', 'hJ h4', 'hearts-3'],
  ['the lowest card that beats the opponents', 'clubs', 'hA hQ h3', 'h4 hJ', 'hearts-Q'],
  ['the lowest card if none can win', 'clubs', 'h9 h3', 'h4 hJ', 'hearts-3'],
  ['the lowest card if an opponent has trumped', 'clubs', 'hA h3 c2', 'h4 c3', 'hearts-3'],
  ['a low trump when unable to follow suit', 'clubs', 's2 cK c4', 'h4 hJ', 'clubs-4'],
  ['a higher trump if an opponent has trumped', 'clubs', 's2 cK c4', 'h4 c9', 'clubs-K'],
  ['a side card if no trump is high enough', 'clubs', 's5 s3 c4', 'h4 c9', 'spades-3'],
  ['a losing trump only if there are no other cards', 'clubs', 'c5 c4', 'h4 c9', 'clubs-4'],
  ['no trump if the partner is winning', 'clubs', 'sA c2', 'hJ h4', 'spades-A'],
  ['the card of the earlier suit if two are equal', 'clubs', 's2 d2', 'hA h4', 'spades-2'],
])('follows with %s', (_, zoze, hand, onTable, expected) => {
  expect(answer(zoze, hand, onTable)).toBe(expected)
})

it.each<[string, string, string[], string]>([
  ['the highest card of the longest side suit', 'sK s2 hQ h3 cA', [], 'spades-K'],
  ['an unbeatable trump in the fourth trick', 's2 cK c3', ['cA h2 h3 h4', DIAMOND_TRICK, DIAMOND_TRICK], 'clubs-K'],
  [
    'the lowest card while a higher trump is left',
    's2 cK c3',
    ['h5 h2 h3 h4', DIAMOND_TRICK, DIAMOND_TRICK],
    'spades-2',
  ],
  [
    'an unbeatable side card from the sixth trick on',
    's2 hK c3',
    ['hA h2 h3 h4', DIAMOND_TRICK, DIAMOND_TRICK, DIAMOND_TRICK, DIAMOND_TRICK],
    'hearts-K',
  ],
  [
    'the lowest card if no side card is unbeatable',
    's4 hK cA',
    [DIAMOND_TRICK, DIAMOND_TRICK, DIAMOND_TRICK, DIAMOND_TRICK, DIAMOND_TRICK],
    'spades-4',
  ],
])('leads %s', (_, hand, tricks, expected) => {
  expect(answer('clubs', hand, '', tricks)).toBe(expected)
})

// For the first hand, hearts score 0.3 + 13 + 12 = 25.3 and spades 0.4 + 14 + 2 = 16.4. With equal
// nines or no cards, the small suit bonus decides.
it.each([
  ['sA s2 hK hQ c3', 'hearts'],
  ['', 'spades'],
  ['h9 d9', 'hearts'],
  ['cA cK c9 s2 d4', 'clubs'],
])('chooses the trump suit from %j: %s', (five, suit) => {
  expect(chooseZozeSuit(cards(five))).toBe(suit)
})
