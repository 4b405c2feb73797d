import type { LOCAL_PHASE, LocalHandSummary, LocalMatchState, LocalViewOptions } from '../match/localMatch'
import { biddingTeamRequirement, nonBiddingTeamRequirement } from '../rules/handOutcome'
import { SEATS, type SeatId, TEAM_OF_SEAT } from '../rules/seats'
import { trumpOwnerPrivatePeeks } from '../rules/trumpOwnerPrivatePeeks'
import { sortHandForView, toCardView, trickVisibility } from './cardView'
import { localActiveSeats, localBidTurn, localBidValues } from './localTurn'
import { SEAT_POSITION, seatInitial } from './tableSeats'
import {
  type CardView,
  TABLE_PHASE,
  type TableBid,
  type TableRevealCeremony,
  type TableScorecard,
  type TableSeat,
  type TableTrump,
  type TableView,
} from './tableView'

const PHASES_AFTER_HAND: readonly LOCAL_PHASE[] = ['SCORECARD', 'HAND_COMPLETE', 'MATCH_COMPLETE']

function toTablePhase(phase: LOCAL_PHASE, isMatchOver: boolean): TABLE_PHASE {
  if (phase === 'HAND_COMPLETE' || phase === 'MATCH_COMPLETE') return isMatchOver ? 'MATCH_END' : 'SCORECARD'
  return TABLE_PHASE[phase] ?? 'DEAL_FIRST_4'
}

/** Builds the table of a match on the device, as its human player sees it. */
export function buildTableViewFromLocalMatch(state: LocalMatchState, options: LocalViewOptions): TableView {
  const { trick, collecting, completedTricks } = state
  const phase = toTablePhase(state.phase, options.isMatchOver)
  const hand = handView(state)
  const bidding = { ...state, ...options }
  const { isLocalActive, canPass, passCountsForPartner } = localBidTurn(bidding)
  const teamScore = (team: 'A' | 'B') => ({
    handPoints: options.handPoints[team],
    matchPoints: options.matchPoints[team],
    lifelines: options.matchPoints[team],
  })
  return {
    phase,
    seats: seatViews(state, options),
    hand,
    trick: trick.map(({ player, card, closed }) => ({
      ownerId: player,
      card: toCardView(card),
      visibility: trickVisibility(closed, state.trumpRevealed),
      position: SEAT_POSITION[player],
    })),
    ledSuit: trick[0]?.card.suit ?? null,
    trump: trumpView(state, options),
    currentBid: highestBid(state),
    bidsHistory: [],
    score: { teamA: teamScore('A'), teamB: teamScore('B') },
    trickWinner:
      state.phase === 'TRICK_PAUSE' && collecting
        ? { id: collecting, trickNumber: Math.min(8, Math.max(1, completedTricks.length)) }
        : null,
    scorecard:
      options.handResult && PHASES_AFTER_HAND.includes(state.phase)
        ? scorecardView(options.handResult, state, options)
        : null,
    toast: state.toast && {
      id: 'live-toast',
      message: state.toast.text,
      variant: state.toast.warn ? 'warn' : 'info',
    },
    legalBidValues: localBidValues(bidding),
    trumpPickCandidates: state.pendingPick && isLocalActive ? [...hand] : [],
    bidUI: {
      isLocalActive,
      canPass,
      passCountsForPartner,
      ...(state.pendingPick && { selectedValue: state.pendingPick.value }),
      ...(options.pendingTrumpCard && { pickedTrump: toCardView(options.pendingTrumpCard) }),
    },
    ...phaseTimer(state, options),
    revealCeremony: ceremonyView(state),
    ...requirements(state, phase),
    ...privatePeeks(state),
    ...(options.continuationVoteOffer !== undefined && { continuationVote: options.continuationVoteOffer }),
    actionEpoch: state.actionEpoch,
    devMode: false,
  }
}

function seatViews(state: LocalMatchState, options: LocalViewOptions): TableSeat[] {
  const activeSeats = state.timerSec >= 0 ? localActiveSeats(state, options) : new Set<SeatId>()
  return SEATS.map((id) => {
    const name = state.seatNames[id]
    const isBot = options.isBot[id]
    const isLocalPlayer = id === state.me
    const isLocalHuman = isLocalPlayer && !isBot
    const level = options.localPlayerLevel ?? 0
    return {
      id,
      position: SEAT_POSITION[id],
      team: TEAM_OF_SEAT[id],
      name: name ?? id,
      initial: seatInitial(name),
      isLocalPlayer,
      isBot,
      ...(isBot && options.botTier[id] && { botTier: options.botTier[id] }),
      ...(isLocalHuman && level >= 1 && { playerLevel: level }),
      ...(isLocalHuman && options.localPlayerAvatarUrl && { avatarUrl: options.localPlayerAvatarUrl }),
      isDealer: id === state.dealer,
      isLeader: id === state.collecting,
      isActive: activeSeats.has(id),
      cardCount: state.hands[id].length,
      capturedTrickCount: state.completedTricks.filter((trick) => trick.winner === id).length,
      ...(id === state.trumpOwner && { trumpCloser: trumpCloser(state, options) }),
      ...(activeSeats.has(id) && seatTimer(state)),
    }
  })
}

function isTrumpKnown(state: LocalMatchState, options: LocalViewOptions): boolean {
  return options.trumpMode === 'OPEN' || state.trumpRevealed
}

function trumpCloser(state: LocalMatchState, options: LocalViewOptions): TableSeat['trumpCloser'] {
  return state.trumpCard && isTrumpKnown(state, options)
    ? { kind: 'revealed', suit: state.trumpCard.suit }
    : { kind: 'hidden' }
}

function seatTimer({ timerSec, timerTotal, timerStartedAtMs, timerDurationMs }: LocalMatchState): Partial<TableSeat> {
  return {
    timerRemaining01: timerTotal > 0 ? Math.min(1, Math.max(0, timerSec / timerTotal)) : 1,
    timerSeconds: timerSec,
    ...(timerStartedAtMs !== null && timerDurationMs !== null && { timerStartedAtMs, timerDurationMs }),
  }
}

/** During the bidding, the player's card for the highest bid is marked, too. It may become the trump card. */
function lockedCardId({ me, trumpCard, trumpOwner, trumpRevealed, highBid, currentBid }: LocalMatchState) {
  if (trumpOwner) return trumpOwner === me && !trumpRevealed ? trumpCard?.id : undefined
  const bid = highBid ?? currentBid
  return bid?.player === me ? bid.trumpCard.id : undefined
}

function handView(state: LocalMatchState): CardView[] {
  const { me, phase, activePlayer, legalIds } = state
  const lockedId = lockedCardId(state)
  const legality = (id: string): boolean | undefined => {
    if (phase !== 'PLAYING') return undefined
    if (activePlayer !== me) return false
    return legalIds.size > 0 ? legalIds.has(id) : undefined
  }
  return sortHandForView(state.hands[me]).map((card) => toCardView(card, legality(card.id), card.id === lockedId))
}

function trumpView(state: LocalMatchState, options: LocalViewOptions): TableTrump | null {
  const { trumpCard, trumpOwner } = state
  if (!trumpCard || !trumpOwner) return null
  const isTrumpVisible = isTrumpKnown(state, options)
  return {
    owner: trumpOwner,
    card: isTrumpVisible ? toCardView(trumpCard) : null,
    suit: isTrumpVisible ? trumpCard.suit : null,
    mode: options.trumpMode,
    revealed: state.trumpRevealed,
  }
}

function highestBid({ highBid, currentBid }: LocalMatchState): TableBid | null {
  const bid = highBid ?? currentBid
  return (
    bid && {
      bidder: bid.player,
      team: TEAM_OF_SEAT[bid.player],
      value: bid.value,
      phase: highBid ? 'HIGH' : 'FIRST',
    }
  )
}

function scorecardView(result: LocalHandSummary, state: LocalMatchState, options: LocalViewOptions): TableScorecard {
  const teamA = { points: result.askA, open: result.askAOpen, closed: result.askAClosed }
  const teamB = { points: result.askB, open: result.askBOpen, closed: result.askBClosed }
  const [bidders, opponents] = result.askingTeam === 'A' ? [teamA, teamB] : [teamB, teamA]
  return {
    bidder: result.bidder,
    bidValue: result.bid,
    trumpCard: toCardView(result.trumpCard),
    bidderTeamPoints: bidders.points,
    opponentTeamPoints: opponents.points,
    bidderTeamOpenPoints: bidders.open,
    bidderTeamClosedPoints: bidders.closed,
    opponentTeamOpenPoints: opponents.open,
    opponentTeamClosedPoints: opponents.closed,
    handWinnerTeam: result.winnerTeam,
    bidderTeamTarget: result.bidderTeamTarget,
    opponentDefeatThreshold: result.opponentDefeatThreshold,
    countdownSeconds: state.scorecardSec,
    isMatchOver: options.isMatchOver,
    endedEarly: result.endedEarly,
  }
}

function phaseTimer(
  { phase, timerSec, timerTotal }: LocalMatchState,
  { invalidSec = 0 }: LocalViewOptions,
): Partial<TableView> {
  if (phase.startsWith('INVALID_') && invalidSec > 0) return { phaseTimerSeconds: invalidSec }
  return timerSec > 0 ? { phaseTimerSeconds: timerSec, phaseTimerTotal: timerTotal } : {}
}

function ceremonyView(state: LocalMatchState): TableRevealCeremony | null {
  const { trumpCard, trumpOwner, revealOpeningCard } = state
  if (!state.revealCeremonyActive || !state.trumpRevealed || !trumpCard) return null
  return {
    suit: trumpCard.suit,
    trumpCard: toCardView(trumpCard),
    ...(trumpOwner && { trumpOwner }),
    ...(revealOpeningCard && { openingCard: toCardView(revealOpeningCard) }),
    isFinalTrick: state.completedTricks.length >= 7,
  }
}

/** Returns the points that both teams still need. In matches on the device, face-down cards count, too. */
function requirements(state: LocalMatchState, phase: TABLE_PHASE): Pick<TableView, 'bidReq' | 'nonBidReq'> {
  const isPlayed = phase === 'OPEN_CLOSED_DECISION' || phase === 'PLAYING' || phase === 'TRICK_PAUSE'
  if (!isPlayed || state.revealCeremonyActive) return { nonBidReq: null, bidReq: null }
  const { finalBid, biddingTeam } = state
  const completedTricks = state.completedTricks.map(({ winner, cards }) => ({
    winner,
    cards: cards.map(({ card }) => ({ card })),
  }))
  const bid = { finalBid, biddingTeam, completedTricks }
  return { nonBidReq: nonBiddingTeamRequirement(bid), bidReq: biddingTeamRequirement(bid) }
}

function privatePeeks(state: LocalMatchState): Pick<TableView, 'privatePeeks'> {
  const { trick, trumpRevealed } = state
  if (!state.collecting || trick.length !== 4) return {}
  const peeks = trumpOwnerPrivatePeeks({
    viewerId: state.me,
    trumpOwnerId: state.trumpOwner,
    trumpSuit: state.trumpCard?.suit,
    trumpRevealed,
    fourthCardPlayed: true,
    playedCards: trick.map(({ player, card, closed }) => ({
      playerId: player,
      card,
      visibility: trickVisibility(closed, trumpRevealed),
    })),
  })
  if (peeks.length === 0) return {}
  return {
    privatePeeks: peeks.map(({ playerId, card }) => ({
      playerId,
      card: toCardView(card),
      position: SEAT_POSITION[playerId],
    })),
  }
}
