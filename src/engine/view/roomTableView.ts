/*
 * Turns the snapshots of an online room into the table as one seat sees it.
 * `buildTableViewFromSnapshot` first translates the server's phase and gives up with null if it is
 * unknown; small helpers then derive their parts of the view from the same snapshots, without
 * changing them. Private data is used only if it belongs to `mySeat`; otherwise the hand is empty
 * and there are no peeks. Hand points are calculated once and feed both the score and the
 * scorecard, so the two start from the same numbers.
 */
import { activeSeats } from '../match/activeSeats'
import { biddingWindowOf, higherBidValues, publicBiddingFacts, seatsThatActed } from '../match/biddingRights'
import { isBidValue } from '../rules/bids'
import { biddingTeamRequirement, nonBiddingTeamRequirement } from '../rules/handOutcome'
import { SEATS, type SeatId, TEAM_OF_SEAT, teamFromId } from '../rules/seats'
import {
  INVALID_HAND_WIRE_TYPE,
  type RoomPlayedCard,
  type RoomPrivateSnapshot,
  type RoomPublicSnapshot,
} from '../wire/roomSnapshots'
import { sortHandForView, toCardView } from './cardView'
import { buildRoomScorecard, isRoomMatchOver } from './roomScorecard'
import { scoredTricks, visiblePoints } from './roomTrick'
import { relativePosition, seatInitial } from './tableSeats'
import type {
  CardView,
  TABLE_PHASE,
  TableBid,
  TableSeat,
  TableTeamScore,
  TableTrickCard,
  TableTrump,
  TableView,
} from './tableView'

export interface RoomTableInput {
  readonly publicSnapshot: RoomPublicSnapshot
  readonly privateSnapshot: RoomPrivateSnapshot | null
  readonly mySeat: SeatId
  readonly localPlayerLevel?: number | null
  readonly localPlayerAvatarUrl?: string | null
  /** The time from which the scorecard's countdown is calculated. The default is the current time. */
  readonly nowMs?: number
}

/**
 * `INVALID_D1` has no entry, because `tablePhaseFromSnapshot` uses it for every type that is not
 * listed here and for a missing `invalidHandInfo`.
 */
const INVALID_PHASE_OF: Readonly<Record<string, TABLE_PHASE>> = {
  [INVALID_HAND_WIRE_TYPE.D2]: 'INVALID_D2',
  [INVALID_HAND_WIRE_TYPE.D3]: 'INVALID_D3',
  [INVALID_HAND_WIRE_TYPE.D4]: 'INVALID_D4',
  [INVALID_HAND_WIRE_TYPE.D5]: 'INVALID_D5',
}

function highAskPhase(snapshot: RoomPublicSnapshot): TABLE_PHASE {
  const window = snapshot.askTimingWindow?.phase
  // This check comes before those of the window, so a pending decision wins even if the snapshot
  // still contains a bidding window.
  if (snapshot.openTrumpDecisionDeadlineMs && snapshot.trumpOwner) return 'OPEN_CLOSED_DECISION'
  if (window === 'HIGH_ASK_INITIAL') return 'HIGH_ASK_INITIAL'
  const bid = snapshot.currentBid?.value ?? snapshot.finalBidValue ?? 0
  // Without a window the bid decides: 130 shows the counter round, while a bid below 120 dates
  // from the first cards and leaves the high round still to be opened. No bid counts as 0.
  return window === 'HIGH_ASK' || bid >= 120 ? 'HIGH_ASK_COUNTER' : 'HIGH_ASK_INITIAL'
}

/**
 * Returns the phase that the table shows for a phase of the server; null if the server is newer and sends an unknown
 * phase.
 */
export function tablePhaseFromSnapshot(snapshot: RoomPublicSnapshot): TABLE_PHASE | null {
  switch (snapshot.phase) {
    case 'LOBBY':
      return 'DEAL_FIRST_4'
    case 'FIRST_ASKING':
      if (snapshot.askTimingWindow?.phase === 'OPENING') return 'FIRST_ASK_OPEN'
      // A bid without a timing window also counts as outbidding. With neither, the table still
      // shows the deal.
      return snapshot.askTimingWindow?.phase === 'FIRST_PHASE' || snapshot.currentBid ? 'FIRST_OUTBID' : 'DEAL_FIRST_4'
    case 'FIRST_ASKING_COMPLETE':
      return highAskPhase(snapshot)
    case 'PLAYING':
      return 'PLAYING'
    case 'CLOSED':
      return isRoomMatchOver(snapshot) ? 'MATCH_END' : 'SCORECARD'
    case 'INVALID_HAND':
      return INVALID_PHASE_OF[snapshot.invalidHandInfo?.type ?? ''] ?? 'INVALID_D1'
    default:
      return null
  }
}

/** Returns the private state if it belongs to the player's own seat, otherwise null. */
export function ownPrivateSnapshot(
  snapshot: RoomPrivateSnapshot | null | undefined,
  mySeat: SeatId,
): RoomPrivateSnapshot | null {
  return snapshot?.selfPlayerId === mySeat ? snapshot : null
}

/**
 * Builds the table of an online room from its snapshots, seen from the player's seat. Countdowns and selections are
 * added by `applyRoomTableOverlay`.
 */
export function buildTableViewFromSnapshot(input: RoomTableInput): TableView | null {
  const { publicSnapshot: snapshot, mySeat } = input
  const phase = tablePhaseFromSnapshot(snapshot)
  if (!phase) return null
  const ownSnapshot = ownPrivateSnapshot(input.privateSnapshot, mySeat)
  // Outside play the trick area stays empty, even if the snapshot contains a `currentTrick`.
  const trick = snapshot.phase === 'PLAYING' ? (snapshot.currentTrick?.playedCards ?? []) : []
  const score = { teamA: teamScore(snapshot, 'TeamA'), teamB: teamScore(snapshot, 'TeamB') }
  return {
    phase,
    seats: seatViews(input),
    hand: ownSnapshot ? handView(ownSnapshot, snapshot, mySeat) : [],
    trick: trick.map((playedCard) => trickCard(playedCard, mySeat)),
    ledSuit: trick[0]?.card?.suit ?? null,
    trump: trumpView(snapshot),
    currentBid: highestBid(snapshot),
    bidsHistory: [],
    score,
    trickWinner: null,
    scorecard:
      snapshot.phase === 'CLOSED'
        ? buildRoomScorecard(snapshot, score.teamA.handPoints, score.teamB.handPoints, input.nowMs)
        : null,
    toast: null,
    legalBidValues: bidValues(phase, snapshot),
    trumpPickCandidates: [],
    ...requirements(snapshot),
    ...(ownSnapshot?.privatePeekCards && {
      privatePeeks: ownSnapshot.privatePeekCards.map(({ playerId, card }) => ({
        playerId,
        card: toCardView(card),
        position: relativePosition(playerId, mySeat),
      })),
    }),
  }
}

function activeRoomSeats(snapshot: RoomPublicSnapshot): SeatId[] {
  const { askHistory = [], currentBid, openTrumpDecisionDeadlineMs } = snapshot
  // The seat that decides how the trump is played, from the most specific field to the least: the
  // highest bidder is used only if neither winner field is set. It matters only while the decision
  // deadline is set.
  const chooser = snapshot.askingWinner ?? snapshot.finalBidder ?? currentBid?.playerId
  return activeSeats({
    phase: snapshot.phase,
    currentBid,
    askTimingWindow: snapshot.askTimingWindow,
    currentTrick: snapshot.currentTrick,
    dealer: snapshot.dealer,
    ...seatsThatActed(askHistory, snapshot.askTimingWindow?.phase ?? null),
    openTrumpDecisionActor: openTrumpDecisionDeadlineMs ? chooser : null,
  })
}

function seatViews(input: RoomTableInput): TableSeat[] {
  const { publicSnapshot: snapshot, mySeat, localPlayerLevel, localPlayerAvatarUrl } = input
  // Calculated once for all seats. Inside this function the name hides the imported `activeSeats`.
  const activeSeats = activeRoomSeats(snapshot)
  // Going through `SEATS` instead of the players keeps the fixed order and gives an empty seat an
  // entry too, with an empty name and no cards.
  return SEATS.map((id) => {
    const player = snapshot.players.find((seated) => seated.playerId === id)
    const isBot = player?.isBot ?? false
    const isLocalPlayer = id === mySeat
    // Level and photo are passed in for the human at this device, so a bot on the local seat gets
    // neither. A level below 1 is left out.
    const isLocalHuman = isLocalPlayer && !isBot
    const name = player?.displayName ?? ''
    return {
      id,
      position: relativePosition(id, mySeat),
      team: TEAM_OF_SEAT[id],
      name,
      initial: seatInitial(name),
      isLocalPlayer,
      isBot,
      ...(isBot && { botTier: 'Pro' as const }),
      ...(isLocalHuman && localPlayerLevel && localPlayerLevel >= 1 && { playerLevel: localPlayerLevel }),
      ...(isLocalHuman && localPlayerAvatarUrl && { avatarUrl: localPlayerAvatarUrl }),
      ...(player?.authUserId && { authUserId: player.authUserId }),
      ...(player?.botTookOver && { botTookOver: true }),
      ...(player && !isBot && { connected: player.connected }),
      ...(player?.droppedAtMs !== undefined && { droppedAtMs: player.droppedAtMs }),
      isDealer: id === snapshot.dealer && snapshot.phase !== 'LOBBY',
      isLeader: snapshot.phase === 'PLAYING' && snapshot.currentTrick?.leader === id,
      isActive: activeSeats.includes(id),
      cardCount: player?.handSize ?? 0,
      capturedTrickCount: snapshot.completedTricks?.filter((trick) => trick.winner === id).length ?? 0,
      ...(id === snapshot.trumpOwner && { trumpCloser: trumpCloser(snapshot) }),
    }
  })
}

function trumpCloser({ trumpRevealed, trumpSuit }: RoomPublicSnapshot): TableSeat['trumpCloser'] {
  // A suit without the reveal flag is not passed on, so the mark stays hidden until both are
  // present.
  return trumpRevealed && trumpSuit ? { kind: 'revealed', suit: trumpSuit } : { kind: 'hidden' }
}

/**
 * Returns the cards of the player's hand. The server sends the trump card separately, but the table shows it within the
 * hand, with a lock. A card that was offered with a bid loses its lock once another player has bid higher.
 */
function handView(ownSnapshot: RoomPrivateSnapshot, snapshot: RoomPublicSnapshot, mySeat: SeatId): CardView[] {
  const { closedTrumpCard, pendingBidCard } = ownSnapshot
  // Keyed by card id, so a card that the server sends both in the hand and separately appears
  // once. The later entry replaces the earlier one, which lets the locked version win.
  const cards = new Map<string, CardView>()
  for (const card of ownSnapshot.hand) cards.set(card.id, toCardView(card))
  if (pendingBidCard) {
    const isHighestBid = snapshot.currentBid?.playerId === mySeat
    cards.set(pendingBidCard.id, toCardView(pendingBidCard, null, isHighestBid))
  }
  // The closed card joins the hand only while this seat is the trump owner.
  if (closedTrumpCard && snapshot.trumpOwner === mySeat) {
    cards.set(closedTrumpCard.id, toCardView(closedTrumpCard, null, true))
  }
  // This has to follow the additions above: a trump card that was just played would otherwise be
  // in the hand and in the trick at once. Played cards without a face cannot be matched and are
  // skipped.
  for (const { card } of snapshot.currentTrick?.playedCards ?? []) if (card) cards.delete(card.id)
  return sortHandForView([...cards.values()])
}

function trickCard({ playerId, card, closed }: RoomPlayedCard, mySeat: SeatId): TableTrickCard {
  const position = relativePosition(playerId, mySeat)
  if (!card) {
    // Stands in for a card whose face the server has not sent. Rank and suit mean nothing, and the
    // visibility keeps the card face down. The seat in the id tells several such cards in one
    // trick apart. `ledSuit` is read from the snapshot, so this suit does not affect it.
    const placeholderCard: CardView = { id: `room-mode-closed-${playerId}`, rank: '7', suit: 'spades' }
    return { ownerId: playerId, card: placeholderCard, visibility: 'CLOSED_UNREVEALED', position }
  }
  // A face-down card whose face has been sent is shown as revealed.
  return { ownerId: playerId, card: toCardView(card), visibility: closed ? 'CLOSED_REVEALED' : 'VISIBLE', position }
}

function trumpView(snapshot: RoomPublicSnapshot): TableTrump | null {
  const { phase, finalBidder, trumpSuit, trumpRevealed = false } = snapshot
  // A trump exists for the table only from the start of play. Until the reveal its suit stays null
  // and its mode 'CLOSED', even if the snapshot contains a suit.
  if (!finalBidder || (phase !== 'PLAYING' && phase !== 'CLOSED')) return null
  return {
    owner: finalBidder,
    card: null,
    suit: trumpRevealed ? (trumpSuit ?? null) : null,
    mode: trumpRevealed ? 'OPEN' : 'CLOSED',
    revealed: trumpRevealed,
  }
}

function highestBid({ currentBid }: RoomPublicSnapshot): TableBid | null {
  // A value that is not a valid bid is treated as no bid.
  if (!currentBid || !isBidValue(currentBid.value)) return null
  const { playerId, teamId, value } = currentBid
  // The value alone tells the rounds apart: 60 gives 'FIRST' and 130 gives 'HIGH'.
  return { bidder: playerId, team: teamFromId(teamId), value, phase: value < 110 ? 'FIRST' : 'HIGH' }
}

/**
 * Returns the bid values that the table offers in a phase. While the first cards are dealt, these are already the
 * values of the opening bid.
 */
function bidValues(phase: TABLE_PHASE, snapshot: RoomPublicSnapshot): number[] {
  const window = phase === 'DEAL_FIRST_4' ? 'OPENING' : biddingWindowOf(phase)
  // Replaces the server's window with the one that fits the displayed phase, so the values match
  // what the table shows even if the snapshot has no window.
  const bidding = { ...snapshot, askTimingWindow: window && { phase: window } }
  // The empty history keeps the values independent of who has already acted. Whether this seat may
  // use them is decided in `applyRoomTableOverlay`, which empties the list if it may not act.
  return higherBidValues(publicBiddingFacts(bidding, seatsThatActed([], window)))
}

/**
 * Hand points come from the server's result once there is one. Until then they are the visible
 * points, which can be lower than the real total because hidden cards are left out.
 */
function teamScore(snapshot: RoomPublicSnapshot, team: 'TeamA' | 'TeamB'): TableTeamScore {
  // Without a match score the chip shows 0 but all 10 dots are lit. A real score of 0 is kept,
  // because `??` replaces only null and undefined.
  const lifelines = snapshot.matchScore?.[team]
  return {
    handPoints: snapshot.handResult?.points[team] ?? visiblePoints(snapshot, teamFromId(team)),
    matchPoints: lifelines ?? 0,
    lifelines: lifelines ?? 10,
  }
}

function requirements(snapshot: RoomPublicSnapshot): Pick<TableView, 'bidReq' | 'nonBidReq'> {
  const { phase, finalBidValue, finalBidTeam } = snapshot
  // Outside play, or before the final bid and its team are known, neither team has a requirement
  // to show.
  if (phase !== 'PLAYING' || !finalBidValue || !finalBidTeam) return { nonBidReq: null, bidReq: null }
  // `scoredTricks` keeps hidden cards but marks them as closed, so the requirement functions can
  // tell them from open ones. Cards without a face are missing from the tricks.
  const bid = {
    finalBid: finalBidValue,
    biddingTeam: teamFromId(finalBidTeam),
    completedTricks: scoredTricks(snapshot),
  }
  return { nonBidReq: nonBiddingTeamRequirement(bid), bidReq: biddingTeamRequirement(bid) }
}
