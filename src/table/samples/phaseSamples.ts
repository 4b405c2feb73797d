/*
 * Builds one complete, fixed table view for each phase, seen from seat P1 of team A. Small helpers
 * make the parts, such as seats, bids, trump and timers, and `SAMPLES` combines them into the
 * fields that matter in a phase. `sampleOf` then lays these over `EMPTY_TABLE`, and the exported
 * map collects the results in the order of `PREVIEW_PHASE_ORDER`. The views share cards and arrays
 * with each other, so a caller that needs a variant should copy a view rather than change it. The
 * recorder tests depend on concrete values here, such as teams, points and the order of the trick.
 */
import type { Rank, Suit } from '../../engine/rules/cards'
import { SEATS, type SeatId } from '../../engine/rules/seats'
import {
  type CardView,
  TABLE_PHASE,
  type TableBid,
  type TableScorecard,
  type TableSeat,
  type TableTrickCard,
  type TableTrump,
  type TableView,
} from '../../engine/view/tableView'

/**
 * The `Record` type demands a label for each phase, so a new phase does not compile until it has
 * one here.
 */
export const PREVIEW_PHASE_LABELS: Readonly<Record<TABLE_PHASE, string>> = {
  DEAL_FIRST_4: 'Deal · First 4',
  INVALID_D1: 'Invalid · low-point hand (D1)',
  INVALID_D2: 'Invalid · all-one-suit (D2)',
  INVALID_D3: 'Invalid · opponent has no trump (D3)',
  INVALID_D4: 'Invalid · four jacks (D4)',
  INVALID_D5: 'Invalid · full hand under 10 (D5)',
  FIRST_ASK_OPEN: 'First-phase · open ask (60–100)',
  FIRST_OUTBID: 'First-phase · outbid window',
  DEAL_REMAINING_4: 'Deal · remaining 4',
  HIGH_ASK_INITIAL: 'High-ask · initial (120–150)',
  HIGH_ASK_COUNTER: 'High-ask · counter window',
  OPEN_CLOSED_DECISION: 'Trump decision · open or closed',
  PLAYING: 'Trick play · mid-hand',
  TRICK_PAUSE: 'Trick complete · winner banner',
  SCORECARD: 'Hand complete · scorecard',
  MATCH_END: 'Match end · summary',
}

/**
 * The sample map is built from this list. Unlike the labels, the compiler does not notice a
 * missing phase here; `PHASE_SAMPLE_STATES.get` would then return undefined for it.
 */
export const PREVIEW_PHASE_ORDER: readonly TABLE_PHASE[] = [
  TABLE_PHASE.DEAL_FIRST_4,
  TABLE_PHASE.INVALID_D1,
  TABLE_PHASE.INVALID_D2,
  TABLE_PHASE.INVALID_D3,
  TABLE_PHASE.INVALID_D4,
  TABLE_PHASE.INVALID_D5,
  TABLE_PHASE.FIRST_ASK_OPEN,
  TABLE_PHASE.FIRST_OUTBID,
  TABLE_PHASE.DEAL_REMAINING_4,
  TABLE_PHASE.HIGH_ASK_INITIAL,
  TABLE_PHASE.HIGH_ASK_COUNTER,
  TABLE_PHASE.OPEN_CLOSED_DECISION,
  TABLE_PHASE.PLAYING,
  TABLE_PHASE.TRICK_PAUSE,
  TABLE_PHASE.SCORECARD,
  TABLE_PHASE.MATCH_END,
]

/**
 * Partners sit opposite each other: P1 and P3 are team A, P2 and P4 team B. Exactly one seat is
 * the local player, from which the recorder derives the player's team.
 */
const PREVIEW_SAMPLE_SEATS = {
  P1: { position: 'bottom', team: 'A', name: 'Jonas', isLocalPlayer: true, isBot: false },
  P2: { position: 'right', team: 'B', name: 'Orla', isLocalPlayer: false, isBot: true },
  P3: { position: 'top', team: 'A', name: 'Milo', isLocalPlayer: false, isBot: true },
  P4: { position: 'left', team: 'B', name: 'Selena', isLocalPlayer: false, isBot: true },
} as const

type SeatChanges = Partial<Record<SeatId, Partial<TableSeat>>>

/**
 * All seats get the same card count. A `dealer` of `null` marks no seat, whereas leaving it out
 * selects P3, because a default applies only to undefined.
 */
function sampleSeats(cardCount: number, changes: SeatChanges = {}, dealer: SeatId | null = 'P3'): TableSeat[] {
  // The changes of a seat are spread last so that they win over the defaults. In `TRICK_PAUSE`,
  // for example, P4 gets `capturedTrickCount` 2 instead of 0.
  return SEATS.map((id) => ({
    id,
    ...PREVIEW_SAMPLE_SEATS[id],
    initial: PREVIEW_SAMPLE_SEATS[id].name[0],
    isDealer: id === dealer,
    isLeader: false,
    isActive: false,
    cardCount,
    capturedTrickCount: 0,
    ...changes[id],
  }))
}

/**
 * The fraction is not calculated from the seconds, so both must be kept in line with the phase
 * timer by hand: 14 of 20 seconds is 0.7, and 11 of 15 is rounded to 0.7.
 */
const active = (timerRemaining01: number, timerSeconds: number) => ({ isActive: true, timerRemaining01, timerSeconds })

/**
 * The letter is not checked against the suit. Both must be passed to match, as in `S` with spades,
 * which gives the id `S-J`.
 */
const card = (letter: string, rank: Rank, suit: Suit): CardView => ({ id: `${letter}-${rank}`, rank, suit })

const SPADE_JACK = card('S', 'J', 'spades')
const HEART_QUEEN = card('H', 'Q', 'hearts')
/**
 * The order matters, because smaller hands are cut from the front: four cards end with the ten of
 * clubs, five with the king of spades. The Jack of spades must stay among the first four, since
 * `ask` shows it as the picked trump there too.
 */
const PHASE_SAMPLE_HAND: readonly CardView[] = [
  SPADE_JACK,
  card('H', '9', 'hearts'),
  card('D', 'A', 'diamonds'),
  card('C', '10', 'clubs'),
  card('S', 'K', 'spades'),
  HEART_QUEEN,
  card('D', '8', 'diamonds'),
  card('C', '7', 'clubs'),
]
const FIRST_FOUR = PHASE_SAMPLE_HAND.slice(0, 4)

const played = (ownerId: SeatId, rank: Rank): TableTrickCard => ({
  ownerId,
  card: card('H', rank, 'hearts'),
  visibility: 'VISIBLE',
})
/**
 * Listed in the order of play, with P4 leading and only P1 left to play. `TRICK_PAUSE` appends the
 * card of P1, and the recorder tests take the cards apart by position.
 */
const THREE_HEARTS = [played('P4', 'J'), played('P3', 'K'), played('P2', 'A')]

/**
 * The phase follows from the value: 80 and 90 are `FIRST`, 120 and above are `HIGH`.
 */
const bid = (bidder: SeatId, value: number): TableBid => ({
  bidder,
  team: PREVIEW_SAMPLE_SEATS[bidder].team,
  value,
  phase: value < 120 ? 'FIRST' : 'HIGH',
})
/** Returns the bidding fields of a view. The last of the given bids is the highest. */
const bids = (...bidsHistory: TableBid[]) => ({ bidsHistory, currentBid: bidsHistory.at(-1) ?? null })

/**
 * The suit is taken from the card, so the two cannot disagree.
 */
const closedTrump = (owner: SeatId, card: CardView, revealed = false): TableTrump => ({
  owner,
  card,
  suit: card.suit,
  mode: 'CLOSED',
  revealed,
})
const JONAS_TRUMP = closedTrump('P1', SPADE_JACK)

/**
 * `canPass` depends on the lowest legal value, so the list must be in ascending order and not
 * empty. The opening ask starts at 60 and cannot be passed, while asks that start at 90, 120 or
 * 140 can.
 */
const ask = (legalBidValues: number[], selectedValue: number, trumpPickCandidates: readonly CardView[]) => ({
  legalBidValues,
  trumpPickCandidates,
  bidUI: {
    isLocalActive: true,
    canPass: legalBidValues[0] > 60,
    selectedValue,
    pickedTrump: SPADE_JACK,
  },
})

const timer = (phaseTimerSeconds: number, phaseTimerTotal: number) => ({ phaseTimerSeconds, phaseTimerTotal })

/**
 * With the defaults a team has all of its 10 lifelines. The scorecard sample passes 9 for team B,
 * and the match end passes 0 for the beaten side.
 */
const team = (handPoints: number, matchPoints = 0, lifelines = 10) => ({ handPoints, matchPoints, lifelines })

/**
 * The numbers in a result belong together. In both samples the points add up to 304 (168 + 136 and
 * 220 + 84), and target and threshold add up to 305 (230 + 75 and 250 + 55).
 */
const scorecard = (result: Omit<TableScorecard, 'bidder' | 'trumpCard' | 'handWinnerTeam'>): TableScorecard => ({
  bidder: 'P1',
  trumpCard: SPADE_JACK,
  handWinnerTeam: 'A',
  ...result,
})

/**
 * `phase` and `seats` are left out because they have no useful default. The null `trickWinner` and
 * `scorecard` matter to the recorder, which then finds no trick or bid to count.
 */
const EMPTY_TABLE: Omit<TableView, 'phase' | 'seats'> = {
  hand: [],
  trick: [],
  ledSuit: null,
  trump: null,
  currentBid: null,
  bidsHistory: [],
  score: { teamA: team(0), teamB: team(0) },
  trickWinner: null,
  scorecard: null,
  toast: null,
  legalBidValues: [],
  trumpPickCandidates: [],
}

/**
 * Only the toast tells these phases apart. The cards are the first 4 or 8 of the common sample
 * hand, whatever the reason says.
 */
const invalid = (id: string, cards: number, reason: string) => ({
  seats: sampleSeats(cards),
  hand: PHASE_SAMPLE_HAND.slice(0, cards),
  toast: { id, message: `Re-deal · ${reason}`, variant: 'warn' as const },
})

/**
 * Requires `seats`, the one field besides `phase` that `EMPTY_TABLE` does not supply.
 */
type Sample = Partial<TableView> & Pick<TableView, 'seats'>

const SAMPLES: Readonly<Record<TABLE_PHASE, Sample>> = {
  DEAL_FIRST_4: {
    seats: sampleSeats(4),
    hand: FIRST_FOUR,
    toast: { id: 'deal-1', message: 'Dealing first four…' },
    ...timer(4, 4),
  },
  INVALID_D1: invalid('d1', 4, 'low-point hand'),
  INVALID_D2: invalid('d2', 8, 'all-one-suit hand'),
  INVALID_D3: invalid('d3', 8, 'opponent team has no trump'),
  INVALID_D4: invalid('d4', 4, 'four jacks'),
  INVALID_D5: invalid('d5', 8, 'full hand under 10 points'),
  FIRST_ASK_OPEN: {
    seats: sampleSeats(4, { P1: active(0.7, 14) }),
    hand: FIRST_FOUR,
    toast: { id: 'first', message: 'Your turn · open the bid' },
    ...timer(14, 20),
    ...ask([60, 70, 80, 90, 100], 80, FIRST_FOUR),
  },
  FIRST_OUTBID: {
    seats: sampleSeats(4, { P1: active(0.4, 4) }),
    hand: FIRST_FOUR,
    toast: { id: 'ob', message: 'Milo bid 80 · counter or pass', variant: 'warn' },
    ...timer(4, 10),
    ...bids(bid('P3', 80)),
    ...ask([90], 90, FIRST_FOUR),
  },
  DEAL_REMAINING_4: {
    seats: sampleSeats(8),
    hand: PHASE_SAMPLE_HAND,
    toast: { id: 'd2', message: 'Dealing remaining four…' },
    ...timer(4, 4),
    ...bids(bid('P1', 90)),
    trump: JONAS_TRUMP,
  },
  HIGH_ASK_INITIAL: {
    seats: sampleSeats(8, { P1: active(0.55, 11), P2: active(0.55, 11), P3: active(0.55, 11), P4: active(0.55, 11) }),
    hand: PHASE_SAMPLE_HAND,
    toast: { id: 'ha', message: 'Ask 120-150 or pass' },
    ...timer(11, 20),
    ...bids(bid('P1', 90)),
    ...ask([120, 130, 140, 150], 130, PHASE_SAMPLE_HAND),
    trump: JONAS_TRUMP,
  },
  HIGH_ASK_COUNTER: {
    seats: sampleSeats(8, { P1: active(0.3, 3) }),
    hand: PHASE_SAMPLE_HAND,
    toast: { id: 'hac', message: 'Orla called 130 · counter or pass', variant: 'warn' },
    ...timer(3, 10),
    ...bids(bid('P1', 90), bid('P2', 130)),
    ...ask([140, 150], 140, PHASE_SAMPLE_HAND),
    trump: closedTrump('P2', HEART_QUEEN),
  },
  OPEN_CLOSED_DECISION: {
    seats: sampleSeats(8),
    hand: PHASE_SAMPLE_HAND,
    ...timer(7, 10),
    ...bids(bid('P1', 130)),
    trump: JONAS_TRUMP,
  },
  PLAYING: {
    seats: sampleSeats(5, {
      P1: { ...active(0.7, 11), capturedTrickCount: 1 },
      P2: { capturedTrickCount: 1 },
      P4: { capturedTrickCount: 1, isLeader: true },
    }),
    hand: PHASE_SAMPLE_HAND.slice(0, 5),
    toast: { id: 'yt', message: 'Your turn · play a card' },
    ...timer(11, 15),
    ...bids(bid('P1', 130)),
    trump: JONAS_TRUMP,
    trick: THREE_HEARTS,
    ledSuit: 'hearts',
    score: { teamA: team(32), teamB: team(41) },
  },
  TRICK_PAUSE: {
    seats: sampleSeats(4, {
      P1: { capturedTrickCount: 1 },
      P2: { capturedTrickCount: 1 },
      P4: { capturedTrickCount: 2, isLeader: true },
    }),
    hand: FIRST_FOUR,
    ...bids(bid('P1', 130)),
    trump: JONAS_TRUMP,
    trick: [...THREE_HEARTS, played('P1', '9')],
    ledSuit: 'hearts',
    trickWinner: { id: 'P4', trickNumber: 4 },
    score: { teamA: team(52), teamB: team(41) },
  },
  SCORECARD: {
    seats: sampleSeats(8, {}, null),
    ...bids(bid('P1', 130)),
    trump: closedTrump('P1', SPADE_JACK, true),
    score: { teamA: team(168, 168), teamB: team(136, 136, 9) },
    scorecard: scorecard({
      bidValue: 130,
      bidderTeamPoints: 168,
      opponentTeamPoints: 136,
      bidderTeamTarget: 230,
      opponentDefeatThreshold: 75,
      countdownSeconds: 9,
      isMatchOver: false,
    }),
  },
  MATCH_END: {
    seats: sampleSeats(8, {}, null),
    toast: { id: 'win', message: 'Match over · Team A wins', variant: 'success' },
    score: { teamA: team(0, 1240), teamB: team(0, 0, 0) },
    scorecard: scorecard({
      bidValue: 150,
      bidderTeamPoints: 220,
      opponentTeamPoints: 84,
      bidderTeamTarget: 250,
      opponentDefeatThreshold: 55,
      countdownSeconds: 0,
      isMatchOver: true,
    }),
  },
}

/**
 * The order of the spreads matters: with `EMPTY_TABLE` last, its empty fields would wipe out the
 * sample.
 */
const sampleOf = (phase: TABLE_PHASE): TableView => ({ ...EMPTY_TABLE, phase, ...SAMPLES[phase] })

/** A sample view for each phase. */
export const PHASE_SAMPLE_STATES: ReadonlyMap<TABLE_PHASE, TableView> = new Map(
  PREVIEW_PHASE_ORDER.map((phase) => [phase, sampleOf(phase)]),
)
