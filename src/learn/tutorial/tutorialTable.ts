/*
 * Builds the table states that the tutorial shows, from the scripted deal and without running the
 * engine. The bidding states are written out as changes to two base states, where later spreads
 * replace earlier fields. The trick states are calculated from `TUTORIAL_TRICKS`, so hands, card
 * counts and scores follow from the plays. The scorecard in turn starts from the state after the
 * last trick.
 */
import type { SeatId, Team } from '../../engine/rules/seats'
import type { CardView, TableBid, TableSeat, TableTeamScore, TableTrump, TableView } from '../../engine/view/tableView'
import {
  TUTORIAL_DEALER,
  TUTORIAL_FIRST_FOUR,
  TUTORIAL_HAND,
  TUTORIAL_SEATS,
  TUTORIAL_TRICKS,
  TUTORIAL_TRUMP,
  tutorialCardPoints,
} from './tutorialDeal'

type SeatChanges = Partial<Record<SeatId, Partial<TableSeat>>>

/**
 * The fraction and the seconds describe the same clock of 20 seconds: 0.8 × 20 = 16, and 0.7 × 20
 * = 14 below. They match the `timer` values of the states that use them.
 */
const ACTIVE_SEAT = { isActive: true, timerRemaining01: 0.8, timerSeconds: 16 }
const BIDDING_SEAT = { isActive: true, timerRemaining01: 0.7, timerSeconds: 14 }

/**
 * The changes are spread last, so they also replace defaults such as `cardCount`. A seat without
 * changes keeps the defaults.
 */
function scriptedSeats(cardCount: number, changes: SeatChanges = {}): TableSeat[] {
  return TUTORIAL_SEATS.map((seat) => ({
    ...seat,
    isDealer: seat.id === TUTORIAL_DEALER,
    isLeader: false,
    isActive: false,
    cardCount,
    capturedTrickCount: 0,
    ...changes[seat.id],
  }))
}

/**
 * Compares ids, so the cards of other players may be in the list without effect.
 */
const handWithout = (playedCards: readonly CardView[]): CardView[] =>
  TUTORIAL_HAND.filter((card) => !playedCards.some(({ id }) => id === card.id))

/**
 * Marks a copy and leaves the shared card as it is. Once S-J has been played, no card matches and
 * none is marked.
 */
const withLockedTrump = (hand: readonly CardView[]): CardView[] =>
  hand.map((card) => (card.id === TUTORIAL_TRUMP.id ? { ...card, lockedTrump: true } : card))

/**
 * Sets `legalToPlay` to true or false on every card. A hand that does not pass through here leaves
 * it undefined, which means that no card is asked for.
 */
const withLegalCards = (hand: readonly CardView[], ids: string): CardView[] =>
  hand.map((card) => ({ ...card, legalToPlay: ids.split(' ').includes(card.id) }))

/**
 * Until the reveal, the card and the suit are both `null`, even though P1 owns the trump. P1's own
 * view of it comes from the `lockedTrump` mark in the hand.
 */
function closedTrumpView(isRevealed: boolean): TableTrump {
  const revealedTrump = isRevealed ? TUTORIAL_TRUMP : null
  return { owner: 'P1', card: revealedTrump, suit: revealedTrump?.suit ?? null, mode: 'CLOSED', revealed: isRevealed }
}

const teamScore = (handPoints: number): TableTeamScore => ({ handPoints, matchPoints: 0, lifelines: 10 })

const TUTORIAL_START_SCORE: TableView['score'] = { teamA: teamScore(0), teamB: teamScore(0) }

const CLARA_60: TableBid = { bidder: 'P4', team: 'B', value: 60, phase: 'FIRST' }
const YOU_70: TableBid = { bidder: 'P1', team: 'A', value: 70, phase: 'FIRST' }
const YOU_120: TableBid = { bidder: 'P1', team: 'A', value: 120, phase: 'HIGH' }

/**
 * Expects the bids from oldest to newest, because the last one becomes the current bid. Without
 * bids, the current bid is `null`.
 */
const withBids = (...bidsHistory: TableBid[]) => ({ bidsHistory, currentBid: bidsHistory.at(-1) ?? null })
const timer = (phaseTimerSeconds: number, phaseTimerTotal: number) => ({ phaseTimerSeconds, phaseTimerTotal })

/**
 * Base of all other states. It has no phase timer and no `bidUI`, so a state that needs them must
 * add them.
 */
const FIRST_DEAL: TableView = {
  phase: 'DEAL_FIRST_4',
  seats: scriptedSeats(4),
  hand: TUTORIAL_FIRST_FOUR,
  trick: [],
  ledSuit: null,
  trump: null,
  ...withBids(),
  score: TUTORIAL_START_SCORE,
  trickWinner: null,
  scorecard: null,
  toast: { id: 'welcome', message: "Welcome — let's play one real hand together" },
  legalBidValues: [],
  trumpPickCandidates: [],
}

/**
 * Still has four cards in the hand and four per seat. A state after the second deal must replace
 * both `hand` and `seats`, or the counts disagree.
 */
const TRUMP_CHOSEN: TableView = {
  ...FIRST_DEAL,
  ...withBids(CLARA_60, YOU_70),
  phase: 'DEAL_REMAINING_4',
  hand: withLockedTrump(TUTORIAL_FIRST_FOUR),
  trump: closedTrumpView(false),
}

/** The states of the table from the deal to the choice between open and closed trump. */
export const BIDDING_TABLES = {
  dealt: FIRST_DEAL,
  claraOpened: {
    ...FIRST_DEAL,
    ...withBids(CLARA_60),
    phase: 'FIRST_ASK_OPEN',
    toast: { id: 'bid-p4', message: 'Clara opened 60' },
  },
  yourBid: {
    ...FIRST_DEAL,
    ...withBids(CLARA_60),
    ...timer(16, 20),
    phase: 'FIRST_OUTBID',
    seats: scriptedSeats(4, { P1: ACTIVE_SEAT }),
    toast: { id: 'bid-yt', message: 'Your turn · counter or pass' },
    legalBidValues: [70, 80, 90, 100],
    bidUI: { isLocalActive: true, canPass: true, selectedValue: 70 },
  },
  bidWon: {
    ...FIRST_DEAL,
    ...withBids(CLARA_60, YOU_70),
    phase: 'FIRST_OUTBID',
    toast: { id: 'bid-won', message: 'You won the bid at 70 · pick trump', variant: 'success' },
  },
  trumpPick: {
    ...FIRST_DEAL,
    ...withBids(CLARA_60, YOU_70),
    ...timer(16, 20),
    phase: 'FIRST_OUTBID',
    seats: scriptedSeats(4, { P1: ACTIVE_SEAT }),
    toast: { id: 'trump-pick', message: 'Pick your trump card' },
    trumpPickCandidates: TUTORIAL_FIRST_FOUR,
    bidUI: { isLocalActive: true, canPass: false, selectedValue: 70, pickedTrump: TUTORIAL_TRUMP },
  },
  trumpLocked: {
    ...TRUMP_CHOSEN,
    ...timer(4, 4),
    toast: { id: 'trump-locked', message: 'Trump locked · dealing remaining four', variant: 'success' },
  },
  highAsk: {
    ...TRUMP_CHOSEN,
    ...timer(14, 20),
    phase: 'HIGH_ASK_INITIAL',
    seats: scriptedSeats(8, { P1: BIDDING_SEAT, P2: BIDDING_SEAT, P3: BIDDING_SEAT, P4: BIDDING_SEAT }),
    hand: withLockedTrump(TUTORIAL_HAND),
    toast: { id: 'high-ask', message: 'All 8 cards dealt · 120-150 ask is open' },
    legalBidValues: [120, 130, 140, 150],
    bidUI: { isLocalActive: true, canPass: true, selectedValue: 120, pickedTrump: TUTORIAL_TRUMP },
  },
  bidClosed: {
    ...TRUMP_CHOSEN,
    ...withBids(CLARA_60, YOU_70, YOU_120),
    ...timer(6, 10),
    phase: 'OPEN_CLOSED_DECISION',
    seats: scriptedSeats(8),
    hand: withLockedTrump(TUTORIAL_HAND),
    toast: { id: 'high-ask-won', message: 'Final bid · 120 · closed trump', variant: 'success' },
  },
} satisfies Record<string, TableView>

/**
 * Indexed by trick number minus 1. The names must match the leaders in `TUTORIAL_TRICKS`: P4, P1,
 * P3, P4.
 */
const TRICK_TOASTS = ['Clara leads', 'you lead', 'Victor leads', 'Clara leads']

/** Returns the points of both teams and the tricks won by each player, after the given number of tricks. */
function scoreAfter(tricksDone: number) {
  const playedTricks = TUTORIAL_TRICKS.slice(0, tricksDone)
  // The winner's team gets the points of all four cards. After two tricks, the winners are P1 and
  // P3, both of team A, so team B has no cards to count.
  const pointsOfTeam = (team: Team) =>
    tutorialCardPoints(
      playedTricks
        .filter(({ winner }) => TUTORIAL_SEATS.some((seat) => seat.id === winner && seat.team === team))
        .flatMap(({ plays }) => plays.map(({ card }) => card)),
    )
  return {
    score: { teamA: teamScore(pointsOfTeam('A')), teamB: teamScore(pointsOfTeam('B')) },
    wonTricks: (id: SeatId) => playedTricks.filter(({ winner }) => winner === id).length,
  }
}

/**
 * Returns the table during a trick. `trickNumber` starts at 1. `cardsPlayed` is `won` after the winner has collected the
 * cards. `legal` lists the cards that the player may play; without it, no card can be played.
 */
export function trickTable(trickNumber: number, cardsPlayed: number | 'won', legal?: string): TableView {
  // For example, `trickTable(2, 1)` shows H-Q on the table and P2 to play. P1 has 6 cards left and
  // P2 has 7.
  const { plays, winner } = TUTORIAL_TRICKS[trickNumber - 1]
  const isWon = cardsPlayed === 'won'
  const trick = isWon ? plays : plays.slice(0, cardsPlayed)
  const isFull = trick.length === plays.length
  // A full trick counts only after `won`. With 4 cards played in trick 4, the score is still that
  // of three tricks.
  const { score, wonTricks } = scoreAfter(isWon ? trickNumber : trickNumber - 1)
  const playedCards = [...TUTORIAL_TRICKS.slice(0, trickNumber - 1).flatMap((earlier) => earlier.plays), ...trick]
  // A full trick has no next player, and reading past its last play would fail.
  const next = isFull ? null : plays[trick.length].owner
  // The trump is revealed only when the trick that contains S-J is full. With two cards played in
  // trick 4, S-J is still `CLOSED_UNREVEALED`.
  const isRevealed = isFull && plays.some(({ card }) => card.id === TUTORIAL_TRUMP.id)
  const hand = withLockedTrump(handWithout(playedCards.map(({ card }) => card)))
  const seats = TUTORIAL_SEATS.map(({ id }) => {
    // Before the first card, the leader is the seat to play. After `won`, it is the winner, who
    // leads the next trick. In between, no seat is marked.
    const isLeading = isWon ? id === winner : id === next && trick.length === 0
    const cardCount = 8 - playedCards.filter(({ owner }) => owner === id).length
    return [id, { isLeader: isLeading, cardCount, capturedTrickCount: wonTricks(id), ...(id === next && ACTIVE_SEAT) }]
  })
  return {
    ...FIRST_DEAL,
    ...withBids(YOU_120),
    ...timer(16, 20),
    phase: isFull ? 'TRICK_PAUSE' : 'PLAYING',
    seats: scriptedSeats(8, Object.fromEntries(seats)),
    hand: legal ? withLegalCards(hand, legal) : hand,
    trick: trick.map(({ owner, card, isClosed }) => ({
      ownerId: owner,
      card,
      visibility: !isClosed ? 'VISIBLE' : isRevealed ? 'CLOSED_REVEALED' : 'CLOSED_UNREVEALED',
    })),
    ledSuit: trick[0]?.card.suit ?? null,
    trump: closedTrumpView(isRevealed),
    score,
    trickWinner: isWon ? { id: winner, trickNumber } : null,
    toast: { id: `t${trickNumber}-lead`, message: `Trick ${trickNumber} · ${TRICK_TOASTS[trickNumber - 1]}` },
    ...(isRevealed &&
      !isWon && {
        revealCeremony: {
          suit: TUTORIAL_TRUMP.suit,
          trumpCard: TUTORIAL_TRUMP,
          openingCard: TUTORIAL_TRUMP,
          trumpOwner: 'P1',
          isFinalTrick: false,
        },
      }),
  }
}

function scorecardTable(): TableView {
  // Starts from the `won` state, so the last trick is counted: 127 to 35. The timer fields are
  // taken out because the scorecard has its own countdown.
  const { phaseTimerSeconds, phaseTimerTotal, ...table } = trickTable(TUTORIAL_TRICKS.length, 'won')
  const { teamA, teamB } = table.score
  // The `won` state marks P1 as leader and still shows the trick, so both are cleared. The hand
  // and the card counts stay at four, which agrees with `tricksLeft`.
  return {
    ...table,
    phase: 'SCORECARD',
    seats: table.seats.map((seat) => ({ ...seat, isLeader: false })),
    trick: [],
    ledSuit: null,
    trickWinner: null,
    toast: null,
    scorecard: {
      bidder: 'P1',
      bidValue: 120,
      trumpCard: TUTORIAL_TRUMP,
      bidderTeamPoints: teamA.handPoints,
      opponentTeamPoints: teamB.handPoints,
      handWinnerTeam: 'A',
      bidderTeamTarget: 220,
      opponentDefeatThreshold: 85,
      countdownSeconds: 10,
      isMatchOver: false,
      tricksLeft: 4,
    },
  }
}

/**
 * Runs while the module loads, so it must stay below the constants that `trickTable` reads, such
 * as `FIRST_DEAL` and `TRICK_TOASTS`.
 */
export const SCORECARD_TABLE: TableView = scorecardTable()
