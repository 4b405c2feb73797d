/*
 * Checks the exact texts, and their order, that tableAnnouncements returns for a step from one
 * view to the next. The views are phase samples with single fields replaced, so each case isolates
 * one change. A null earlier view stands for a player who has just entered the table.
 */
import { expect, it } from 'vitest'
import type { CARD_VISIBILITY } from '../../engine/rules/trick'
import type { TABLE_PHASE, TableView } from '../../engine/view/tableView'
import { PHASE_SAMPLE_STATES } from '../samples/phaseSamples'
import { tableAnnouncements } from './tableAnnouncements'

/**
 * The change replaces whole top-level fields, so a given bidUI or trick must be complete.
 * Constants below call this while the module loads, so a missing sample fails the whole file.
 */
const sample = (phase: TABLE_PHASE, change: Partial<TableView> = {}): TableView => {
  const view = PHASE_SAMPLE_STATES.get(phase)
  if (!view) throw new Error('no sample')
  return { ...view, ...change }
}
const biddingView = sample('FIRST_OUTBID')
const bid = (bidder: 'P1' | 'P4', value: number) => ({ bidder, team: 'A', value, phase: 'FIRST' }) as const
const playing = sample('PLAYING')
const TEAMS = 'Your partner is Milo, your opponents are Orla and Selena'
/**
 * Five cards are read out here although later hands need a multiple of four, because that rule
 * applies only when there is an earlier view outside the deal.
 */
const HAND = 'Your cards: jack of spades; 9 of hearts; ace of diamonds; 10 of clubs; king of spades'
/**
 * The trump case uses this for both views, so the turn does not change and the trump is the only
 * news.
 */
const otherTurnView = { ...playing, seats: playing.seats.map((seat) => ({ ...seat, isActive: seat.id === 'P2' })) }
/**
 * Only the visibility of P2's card differs between two such tricks, so no card counts as newly
 * played.
 */
const closedTrick = (visibility: CARD_VISIBILITY) =>
  sample('TRICK_PAUSE').trick.map((card) => (card.ownerId === 'P2' ? { ...card, visibility } : card))
/**
 * The mode stays CLOSED on purpose: revealed alone decides whether the suit is announced.
 */
const OPEN_TRUMP = { owner: 'P3', card: null, suit: 'spades', mode: 'CLOSED', revealed: true } as const

// Expected lists follow the order of events, with the hand last. At the end of the trick, for
// example, three cards were already on the table, so only the player's own card and the winner are
// told.
it.each([
  ['cards that are still dealt', sample('DEAL_FIRST_4', { hand: [] }), sample('DEAL_FIRST_4'), []],
  [
    'the opening bid, and then the cards',
    sample('DEAL_FIRST_4'),
    sample('FIRST_ASK_OPEN', { hand: playing.hand.slice(0, 4) }),
    [
      'Your turn to bid: 60 to 100. 14 seconds.',
      'Your cards: jack of spades; 9 of hearts; ace of diamonds; 10 of clubs',
    ],
  ],
  [
    "somebody's bid, and the answer to it",
    sample('FIRST_ASK_OPEN', { bidUI: undefined }),
    biddingView,
    ['Milo bids 80', 'Your turn to bid: 90, or pass. 4 seconds.'],
  ],
  ['each second of the own turn', biddingView, { ...biddingView, phaseTimerSeconds: 3 }, []],
  ['a value that is only picked', biddingView, { ...biddingView, bidUI: { isLocalActive: true, canPass: true } }, []],
  [
    'the own bid',
    biddingView,
    sample('FIRST_OUTBID', { currentBid: bid('P1', 90), bidUI: { isLocalActive: false, canPass: false } }),
    ['You bid 90'],
  ],
  ['the end of a trick', sample('PLAYING'), sample('TRICK_PAUSE'), ['You: 9 of hearts', 'Selena takes the trick']],
  [
    'closed cards, when they are turned over',
    sample('TRICK_PAUSE', { trick: closedTrick('CLOSED_UNREVEALED') }),
    sample('TRICK_PAUSE', { trick: closedTrick('CLOSED_REVEALED') }),
    ['Orla’s closed card is the ace of hearts'],
  ],
  [
    'a table entered in the middle of a hand',
    null,
    sample('PLAYING'),
    [TEAMS, 'Selena: jack of hearts', 'Milo: king of hearts', 'Orla: ace of hearts', 'Your turn', HAND],
  ],
  ['each second of the own card', sample('PLAYING'), sample('PLAYING', { phaseTimerSeconds: 3 }), []],
  ['the trump, once it is open', otherTurnView, { ...otherTurnView, trump: OPEN_TRUMP }, ['Spades is now trump']],
] as const)('tells %s', (_, before, view, announcements) =>
  expect(tableAnnouncements(before, view, { announcesBids: true })).toEqual(announcements),
)

it('announces no bids if the page does', () => {
  // The bid rises from 80 to 90, which would be announced if announcesBids were true.
  const next = sample('FIRST_OUTBID', { currentBid: bid('P4', 90), bidUI: { isLocalActive: false, canPass: false } })
  expect(tableAnnouncements(biddingView, next, { announcesBids: false })).toEqual([])
})

it('asks for a pass if the game requires one, although no bid is possible', () => {
  // The empty hand keeps the cards out of the result, and no legal values leave passing as the
  // only action.
  const view = sample('HIGH_ASK_COUNTER', {
    hand: [],
    legalBidValues: [],
    bidUI: { isLocalActive: true, canPass: true },
  })
  // The same view runs with the option on and off; only the first result may ask for the pass. The
  // teams appear in both because there is no earlier view.
  const announcements = [true, false].map((mustPassExplicitly) =>
    tableAnnouncements(null, view, { announcesBids: true, mustPassExplicitly }),
  )
  expect(announcements).toEqual([[TEAMS, 'Your turn to bid: nothing is left but to pass.'], [TEAMS]])
})
