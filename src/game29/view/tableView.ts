/*
 * Projects the full match state onto what the local player may see. The builder first settles
 * whose turn it is and whether that means a bid or a trump choice for the local player, then hands
 * the state to small helpers for seats, hand, trump, scores and scorecard. Nothing is kept between
 * calls; the unconfirmed selection and the countdown come in as options. Secrets are removed here,
 * so a new field that carries cards or a suit needs the same visibility checks.
 */
import { otherTeam } from '../../engine/rules/seats'
import { toCardView } from '../../engine/view/cardView'
import { relativePosition, seatInitial } from '../../engine/view/tableSeats'
import type {
  CardView,
  TABLE_PHASE,
  TableScorecard,
  TableSeat,
  TableTrickWinner,
  TableTrump,
  TableView,
} from '../../engine/view/tableView'
import { handAt, type KestaniMatchState, type KestaniPhase, type KestaniPlayer } from '../match/matchState'
import { activeKestaniSeat, kestaniLegalBids, legalKestaniPlays } from '../match/turns'
import { kestaniBidderTarget, kestaniOpponentThreshold } from '../rules/bids'
import { kestaniTeamLetter, type SeatId, type Team } from '../rules/seats'
import { kestaniTeamCardPoints } from '../rules/tricks'

/** The player's unconfirmed selection and the countdown, which are not part of the match. */
export interface KestaniViewOptions {
  /**
   * If null, the bid panel data has no `selectedValue` key at all.
   */
  readonly selectedBidValue: number | null
  /** The id of the card that the player has selected as trump but not confirmed. */
  readonly selectedTrumpCardId?: string | null
  readonly phaseTimerSeconds: number | null
  readonly phaseTimerTotal: number | null
}

/** How long the scorecard is shown. */
export const SCORECARD_SECONDS = 5

/** Represents a face-down card that the player has not seen. */
export const CLOSED_CARD_PLACEHOLDER: CardView = Object.freeze({
  id: 'closed-card-placeholder',
  rank: '7',
  suit: 'spades',
})

/**
 * The two bidding phases are left out because their table phase also depends on the current bid.
 * The `Record` type makes the compiler demand an entry for any other phase that is added.
 */
const TABLE_PHASE_OF: Readonly<Record<Exclude<KestaniPhase, 'BIDDING_PHASE_1' | 'BIDDING_PHASE_2'>, TABLE_PHASE>> = {
  DEAL_FIRST_4: 'DEAL_FIRST_4',
  TRUMP_SELECTION: 'OPEN_CLOSED_DECISION',
  DEAL_REMAINING_4: 'DEAL_REMAINING_4',
  TRUMP_RESELECTION: 'OPEN_CLOSED_DECISION',
  PLAYING: 'PLAYING',
  HAND_RESOLVED: 'SCORECARD',
  MATCH_OVER: 'MATCH_END',
}

function kestaniTablePhase({ phase, currentBid, activeBidder }: KestaniMatchState): TABLE_PHASE {
  if (phase === 'BIDDING_PHASE_1') return currentBid ? 'FIRST_OUTBID' : 'FIRST_ASK_OPEN'
  // The holder of the current bid gets the initial ask when it is their turn; anyone else, or a
  // state without a bid, gets the counter ask.
  if (phase === 'BIDDING_PHASE_2')
    return currentBid && activeBidder === currentBid.bidder ? 'HIGH_ASK_INITIAL' : 'HIGH_ASK_COUNTER'
  // The returns above have ruled out both bidding phases, which is what lets this lookup
  // type-check.
  return TABLE_PHASE_OF[phase]
}

/** Builds the table as the local player sees it, without other players' hands, face-down cards and the hidden trump. */
export function buildKestaniTableView(state: KestaniMatchState, options: KestaniViewOptions): TableView {
  const { humanSeat, currentBid, currentTrick, phase } = state
  // Worked out once and shared, so the seats, the playable cards and the bid and trump controls
  // agree on whose turn it is.
  const activeSeat = activeKestaniSeat(state)
  const isBidding = phase === 'BIDDING_PHASE_1' || phase === 'BIDDING_PHASE_2'
  const isMyBid = isBidding && activeSeat === humanSeat
  const isMyTrump = (phase === 'TRUMP_SELECTION' || phase === 'TRUMP_RESELECTION') && activeSeat === humanSeat
  const { selectedBidValue, phaseTimerSeconds, phaseTimerTotal } = options
  // The bid panel and the timers are spread in conditionally, so their keys are absent when they
  // don't apply. Passing is allowed only once there is a bid, which leaves the opener without a
  // pass button.
  return {
    phase: kestaniTablePhase(state),
    seats: state.players.map((player) => seatView(state, player, activeSeat)),
    hand: handView(state, activeSeat, isMyTrump ? options.selectedTrumpCardId : null),
    trick: (currentTrick?.playedCards ?? []).map(({ playerId, card, visibility }) => ({
      ownerId: playerId,
      card: visibility === 'CLOSED_UNREVEALED' ? CLOSED_CARD_PLACEHOLDER : toCardView(card),
      visibility,
      position: relativePosition(playerId, humanSeat),
    })),
    ledSuit: currentTrick?.ledSuit ?? null,
    trump: trumpView(state),
    currentBid: currentBid && {
      bidder: currentBid.bidder,
      team: kestaniTeamLetter(currentBid.bidder),
      value: currentBid.value,
      phase: currentBid.phase === 'FIRST_4_CARDS' ? 'FIRST' : 'HIGH',
    },
    bidsHistory: [],
    score: { teamA: teamScore(state, 'A'), teamB: teamScore(state, 'B') },
    trickWinner: lastTrickWinner(state),
    scorecard: scorecardView(state),
    toast: null,
    legalBidValues: isMyBid ? kestaniLegalBids(state) : [],
    trumpPickCandidates: isMyTrump ? handAt(state, humanSeat).map((card) => toCardView(card)) : [],
    ...(isMyBid && {
      bidUI: {
        isLocalActive: true,
        canPass: currentBid !== null,
        ...(selectedBidValue !== null && { selectedValue: selectedBidValue }),
      },
    }),
    ...(phaseTimerSeconds !== null && { phaseTimerSeconds }),
    ...(phaseTimerTotal !== null && { phaseTimerTotal }),
  }
}

/**
 * Reduces a player's hand to its card count, so other players' cards don't reach the view.
 * Captured tricks are counted from the winners list: P1, P3, P1 gives P1 two.
 */
function seatView(state: KestaniMatchState, player: KestaniPlayer, activeSeat: SeatId | null): TableSeat {
  const { seat, displayName, isBot, botTier, hand } = player
  const { trump, humanSeat, trickWinners } = state
  return {
    id: seat,
    position: relativePosition(seat, humanSeat),
    team: kestaniTeamLetter(seat),
    name: displayName,
    initial: seatInitial(displayName),
    isLocalPlayer: seat === humanSeat,
    isBot,
    ...(botTier && { botTier }),
    isDealer: seat === state.dealer,
    isLeader: seat === state.currentLeaderSeat,
    isActive: seat === activeSeat,
    cardCount: hand.length,
    capturedTrickCount: trickWinners.filter((winner) => winner === seat).length,
    ...(trump?.owner === seat && {
      trumpCloser: trump.revealed ? { kind: 'revealed', suit: trump.suit } : { kind: 'hidden' },
    }),
  }
}

function handView(state: KestaniMatchState, activeSeat: SeatId | null, pickedId?: string | null): CardView[] {
  const { humanSeat, trump, trumpCard } = state
  // Off turn the list is empty, so no card is marked as playable.
  const playableCards = activeSeat === humanSeat ? legalKestaniPlays(state) : []
  const isHidden = trump?.owner === humanSeat && trump.mode === 'HIDDEN' && !trump.revealed
  // A card picked but not yet confirmed takes precedence over the one already locked. Without a
  // pick, the mark goes to the local player's own hidden trump card, and once that is revealed no
  // card is marked.
  const lockedId = pickedId ?? (isHidden ? trumpCard?.id : null)
  // Playable cards are matched by object identity, so the legal plays must be the same card
  // objects that are in the hand, not copies.
  return handAt(state, humanSeat).map((card) =>
    toCardView(card, playableCards.includes(card) || null, card.id === lockedId),
  )
}

function trumpView({ trump, trumpCard }: KestaniMatchState): TableTrump | null {
  if (!trump) return null
  const { owner, suit, mode, revealed } = trump
  // An open trump is known from the start, even while `revealed` is false. A hidden one is blanked
  // for its owner too, who recognises it by the lock mark in their hand.
  const isKnown = mode === 'OPEN' || revealed
  return {
    owner,
    card: isKnown && trumpCard ? toCardView(trumpCard) : null,
    suit: isKnown ? suit : null,
    mode: mode === 'OPEN' ? 'OPEN' : 'CLOSED',
    revealed,
  }
}

function teamScore({ completedTricks, trickWinners, matchPoints }: KestaniMatchState, team: Team) {
  const handPoints = kestaniTeamCardPoints({ completedTricks, trickWinners, team })
  // Match points and lifelines are the same number under two names.
  return { handPoints, matchPoints: matchPoints[team], lifelines: matchPoints[team] }
}

function lastTrickWinner({ trickWinners, currentTrick }: KestaniMatchState): TableTrickWinner | null {
  const id = trickWinners.at(-1)
  // The last winner stays visible until a card sets the led suit of the next trick. After three
  // tricks the number is 3; before the first there is no winner and the result is null.
  return id && !currentTrick?.ledSuit ? { id, trickNumber: trickWinners.length } : null
}

function scorecardView({ phase, lastHandResult, trumpCard }: KestaniMatchState): TableScorecard | null {
  const isMatchOver = phase === 'MATCH_OVER'
  // An ended hand without a stored result or a trump card gives no scorecard either.
  if ((phase !== 'HAND_RESOLVED' && !isMatchOver) || !lastHandResult || !trumpCard) return null
  // The winning side follows the stored `bidderWon`; it is not worked out again from the points
  // and targets below.
  const { bidder, bidderTeam, finalBid, bidderTeamPoints, opponentTeamPoints, bidderWon } = lastHandResult
  return {
    bidder,
    bidValue: finalBid,
    trumpCard: toCardView(trumpCard),
    bidderTeamPoints,
    opponentTeamPoints,
    handWinnerTeam: bidderWon ? bidderTeam : otherTeam(bidderTeam),
    bidderTeamTarget: kestaniBidderTarget(finalBid),
    opponentDefeatThreshold: kestaniOpponentThreshold(finalBid),
    countdownSeconds: SCORECARD_SECONDS,
    isMatchOver,
  }
}
