/*
 * Turns the engine's match state into the read-only values that the table renders.
 * `localMatchState` supplies the table itself, and `localViewOptions` adds scores, bot details,
 * bidding facts and the vote offer; both take the same match, players and time. Nothing is stored
 * between calls, so the countdown values only change when the caller passes a later `nowMs`.
 * Cards, tricks and scores are handed on by reference, which relies on the engine replacing fields
 * instead of mutating them.
 */
import { type BotTier, botTierForLevel } from '../rules/botNames'
import type { Card } from '../rules/cards'
import { bidderTarget, defenderThreshold } from '../rules/handOutcome'
import type { InvalidHandKind } from '../rules/invalidHands'
import { isMatchOver, type MatchLifelines } from '../rules/lifelines'
import { SEATS, type SeatId, TEAM_OF_SEAT, type Team } from '../rules/seats'
import type { TrickPlay } from '../rules/trick'
import type { ContinuationVoteOffer } from '../view/tableView'
import { biddingFacts, seatsYetToBid } from './biddingRights'
import { continuationVoteOfferFor } from './continuationVote'
import { invalidHandSeconds } from './invalidHand'
import { clockSeconds, secondsUntil } from './matchDraft'
import type {
  LocalBid,
  LocalHandResult,
  MatchPhase,
  MatchState,
  MatchTrick,
  PendingBidPick,
  SeatHands,
  TrumpOpeningNoticeState,
} from './matchState'
import { legalCards } from './play'
import { capturedPoints, highestBid } from './scoring'

/**
 * The phases that the view of a local match handles. The match itself never enters `HAND_COMPLETE` or `MATCH_COMPLETE`.
 */
export type LOCAL_PHASE = MatchPhase | 'HAND_COMPLETE' | 'MATCH_COMPLETE'

/** The state of a match on the device, as the table renders it. */
export interface LocalMatchState {
  readonly phase: LOCAL_PHASE
  readonly hands: SeatHands
  readonly dealer: SeatId
  readonly activePlayer: SeatId
  readonly me: SeatId
  /**
   * Holds the match's `firstBid`, so it does not follow later, higher bids. Those are in
   * `highBid`.
   */
  readonly currentBid: LocalBid | null
  readonly highBid: LocalBid | null
  /** True once no seat can bid any more, even if `phase` is still a bidding phase. */
  readonly biddingClosed: boolean
  readonly trumpCard: Card | null
  readonly trumpOwner: SeatId | null
  readonly trumpRevealed: boolean
  readonly trick: readonly TrickPlay[]
  readonly completedTricks: readonly MatchTrick[]
  readonly collecting: SeatId | null
  readonly matchScore: MatchLifelines
  /**
   * Whole seconds left, rounded up and capped at `timerTotal`: 9,200 ms left gives 10. A stopped
   * clock keeps the value it had when it stopped.
   */
  readonly timerSec: number
  readonly timerTotal: number
  /**
   * Null if there is no clock, if it was stopped, or if it has reached 0. It is set and cleared
   * together with `timerDurationMs`.
   */
  readonly timerStartedAtMs: number | null
  /**
   * Real length of the countdown, which includes the match's `clockScale`, while `timerTotal` does
   * not. With 10 seconds and a scale of 0.5, this is 5000 and `timerTotal` is still 10.
   */
  readonly timerDurationMs: number | null
  readonly pendingPick: PendingBidPick | null
  readonly revealCeremonyActive: boolean
  /** The card that revealed the trump suit. Set only while the reveal is shown. */
  readonly revealOpeningCard: Card | null
  readonly trumpOpeningNotice: TrumpOpeningNoticeState | null
  /** Value of the winning bid. Set from the choice between an open and a closed trump until the last trick. */
  readonly finalBid: number | null
  readonly biddingTeam: Team | null
  readonly actionEpoch: number
  /**
   * `seconds` is the full display time from the settings, such as 7 for `D1` in a local match. It
   * does not count down.
   */
  readonly invalidInfo: { readonly kind: InvalidHandKind; readonly seconds: number } | null
  readonly scorecardSec: number
  readonly seatNames: Readonly<Partial<Record<SeatId, string>>>
  /** Ids of the cards that the human player may play now. */
  readonly legalIds: ReadonlySet<string>
  readonly toast: { readonly text: string; readonly warn?: boolean } | null
}

export interface LocalHandSummary {
  readonly winnerTeam: Team
  readonly askingTeam: Team
  readonly bidder: SeatId
  readonly bid: number
  /** Card points of team A: `askAOpen` for cards played face up, plus `askAClosed` for cards played face down. */
  readonly askA: number
  /** Card points of team B: `askBOpen` for cards played face up, plus `askBClosed` for cards played face down. */
  readonly askB: number
  readonly askAOpen: number
  readonly askAClosed: number
  readonly askBOpen: number
  readonly askBClosed: number
  readonly trumpCard: Card
  readonly bidderTeamTarget: number
  readonly opponentDefeatThreshold: number
  readonly endedEarly: boolean
}

export interface LocalViewOptions {
  /**
   * Null until the match has both a result and a trump, because the summary needs the trump card.
   */
  readonly handResult: LocalHandSummary | null
  readonly matchPoints: MatchLifelines
  readonly handPoints: Readonly<Record<Team, number>>
  /**
   * Also `CLOSED` while no trump has been set, so this value alone does not show that the bidding
   * is over.
   */
  readonly trumpMode: 'OPEN' | 'CLOSED'
  readonly isMatchOver: boolean
  readonly isBot: Readonly<Record<SeatId, boolean>>
  /**
   * Has entries only for seats that a bot holds now. A seat loses its entry when its human player
   * returns.
   */
  readonly botTier: Readonly<Partial<Record<SeatId, BotTier>>>
  readonly localPlayerLevel?: number | null
  readonly localPlayerAvatarUrl?: string | null
  readonly phase1Bidders: ReadonlySet<SeatId>
  readonly phase2Bidders: ReadonlySet<SeatId>
  readonly highAskSkipped: ReadonlySet<SeatId>
  readonly pendingTrumpCard: Card | null
  readonly invalidSec?: number
  readonly continuationVoteOffer?: ContinuationVoteOffer | null
}

/** The human player's seat, and the names on all seats. */
export interface LocalMatchPlayers {
  readonly me: SeatId
  readonly seatNames: LocalMatchState['seatNames']
  readonly level?: number | null
  readonly avatarUrl?: string | null
}

/**
 * In every other phase `finalBid` and `biddingTeam` are both null, even if `highBid` is already
 * set. A new phase that has to show the winning bid must be added here.
 */
const PHASES_WITH_FINAL_BID: readonly MatchPhase[] = ['OPEN_CLOSED_DECISION', 'PLAYING', 'TRICK_PAUSE']

/**
 * Builds a new object on each call. Values that depend on time come from `nowMs` and the deadlines
 * in the match, so the same match gives different seconds at different times.
 */
export function localMatchState(
  match: Readonly<MatchState>,
  humans: LocalMatchPlayers,
  nowMs: number,
): LocalMatchState {
  const { clock, invalidHand, trump } = match
  const { me, seatNames } = humans
  const bid = PHASES_WITH_FINAL_BID.includes(match.phase) ? highestBid(match) : null
  const timerSec = clockSeconds(clock, nowMs)
  // A clock at 0 no longer counts as running, even if the match has not yet processed the tick
  // that ends the window.
  const isClockRunning = clock !== null && clock.stoppedAtMs === null && timerSec > 0
  // In a pause or on another seat's turn, `legalIds` is an empty set and `legalCards` is not
  // called.
  const isMyTurn = match.phase === 'PLAYING' && match.activePlayer === me
  // The match knows `openingCard` before the trick ends. Passing it on only during the reveal
  // keeps the table from showing the trump early.
  const isRevealShown = match.ceremonyEndsAtMs !== null
  return {
    phase: match.phase,
    hands: match.hands,
    dealer: match.dealer,
    activePlayer: match.activePlayer,
    me,
    currentBid: match.firstBid,
    highBid: match.highBid,
    biddingClosed: seatsYetToBid(match).length === 0,
    trumpCard: trump?.card ?? null,
    trumpOwner: trump?.owner ?? null,
    trumpRevealed: trump?.revealed ?? false,
    trick: match.trick,
    completedTricks: match.completedTricks,
    collecting: match.collecting,
    matchScore: match.lifelines,
    timerSec,
    timerTotal: clock?.totalSec ?? 0,
    timerStartedAtMs: isClockRunning ? clock.startedAtMs : null,
    timerDurationMs: isClockRunning ? clock.endsAtMs - clock.startedAtMs : null,
    pendingPick: match.pick,
    revealCeremonyActive: isRevealShown,
    revealOpeningCard: isRevealShown ? match.openingCard : null,
    trumpOpeningNotice: match.trumpNotice,
    finalBid: bid?.value ?? null,
    biddingTeam: bid && TEAM_OF_SEAT[bid.player],
    actionEpoch: match.actionEpoch,
    invalidInfo: invalidHand && { kind: invalidHand.kind, seconds: match.settings.invalidHandSec[invalidHand.kind] },
    scorecardSec: match.scorecardEndsAtMs === null ? 0 : secondsUntil(match.scorecardEndsAtMs, nowMs),
    seatNames,
    legalIds: new Set(isMyTurn ? legalCards(match, me).map((card) => card.id) : []),
    toast: null,
  }
}

/**
 * Takes `winner` out before spreading the rest, so that the summary carries it only as
 * `winnerTeam`. The target and the threshold are both derived from the bid of the result, not from
 * the match's current bids.
 */
function handSummary(result: LocalHandResult, trumpCard: Card): LocalHandSummary {
  const { winner, ...resultFields } = result
  return {
    ...resultFields,
    winnerTeam: winner,
    askingTeam: TEAM_OF_SEAT[result.bidder],
    trumpCard,
    bidderTeamTarget: bidderTarget(result.bid),
    opponentDefeatThreshold: defenderThreshold(result.bid),
  }
}

/**
 * Collects what the view needs besides `LocalMatchState`. Level and avatar come from the caller
 * because the match does not hold them for the human player.
 */
export function localViewOptions(
  match: Readonly<MatchState>,
  humans: LocalMatchPlayers,
  nowMs: number,
): LocalViewOptions {
  const { bots, handResult, lifelines, settings, trump } = match
  const { phase1Bidders, phase2Bidders, highAskSkipped } = biddingFacts(match)
  const { teamA, teamB } = capturedPoints(match)
  // `bots` shows who holds a seat now, while the levels are fixed per seat in the settings. If P2,
  // P3 and P4 are bots, the result has three pairs and none for P1.
  const botTiers = SEATS.filter((seat) => bots[seat]).map((seat) => [seat, botTierForLevel(settings.levels[seat])])
  return {
    handResult: handResult && trump && handSummary(handResult, trump.card),
    matchPoints: lifelines,
    handPoints: { A: teamA.total, B: teamB.total },
    trumpMode: trump?.mode ?? 'CLOSED',
    isMatchOver: isMatchOver(lifelines),
    isBot: bots,
    botTier: Object.fromEntries(botTiers),
    localPlayerLevel: humans.level,
    localPlayerAvatarUrl: humans.avatarUrl,
    phase1Bidders,
    phase2Bidders,
    highAskSkipped,
    pendingTrumpCard: match.pick?.trumpCard ?? null,
    invalidSec: invalidHandSeconds(match, nowMs),
    continuationVoteOffer: continuationVoteOfferFor(match.vote, humans.me),
  }
}
