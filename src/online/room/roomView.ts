/*
 * Combines the server's snapshots of a room into one read-only object for the page around the
 * table. The public snapshot supplies the seats, the trick, the score and both badges, while the
 * private snapshot supplies only the player's own hand. The helper functions keep no state, so the
 * view has to be built again for each new snapshot. Optional fields of the snapshots are replaced
 * here by null, by defaults or by a 'none' badge, so the page need not handle missing values.
 */
import type { Card, Suit } from '../../engine/rules/cards'
import { SEATS, type SeatId, type TEAM_ID, teamIdOfSeat } from '../../engine/rules/seats'
import { ownPrivateSnapshot } from '../../engine/view/roomTableView'
import type {
  ROOM_PHASE,
  RoomCard,
  RoomPlayedCard,
  RoomPrivateSnapshot,
  RoomPublicSnapshot,
} from '../../engine/wire/roomSnapshots'

const ROOM_VIEW_SEATS = SEATS

export type RoomViewSeat = {
  readonly playerId: SeatId
  readonly teamId: TEAM_ID
  /** Empty if the seat is free. */
  readonly displayName: string
  readonly isHost: boolean
  readonly isMe: boolean
  readonly connected: boolean
  readonly ready: boolean
  readonly handSize: number
  /**
   * False for a free seat, even if the snapshot names that seat as the active one.
   */
  readonly isOnTurn: boolean
}

export type RoomTrickCard = {
  readonly playerId: SeatId
  readonly closed: boolean
  /** Null while the card lies face down. */
  readonly card: Pick<Card, 'rank' | 'suit'> | null
}

/**
 * The hidden badge names the owner but carries no suit, so a component cannot show the suit by
 * mistake.
 */
export type RoomTrumpBadge =
  | { readonly kind: 'revealed'; readonly ownerPlayerId: SeatId; readonly suit: Suit }
  | { readonly kind: 'hidden'; readonly ownerPlayerId: SeatId }
  | { readonly kind: 'none' }

export type RoomBidBadge =
  | {
      readonly kind: 'final' | 'current'
      readonly value: number
      readonly bidderPlayerId: SeatId
      readonly bidderTeamId: TEAM_ID
    }
  | { readonly kind: 'none' }

/** The data that the page around an online table needs. The table itself renders a `TableView`. */
export type RoomView = {
  readonly roomId: string
  readonly phase: ROOM_PHASE
  readonly revision: number
  readonly isHost: boolean
  readonly hostPlayerId: SeatId
  readonly mySeat: SeatId
  readonly seats: readonly RoomViewSeat[]
  readonly ownHand: readonly RoomCard[]
  readonly trickCards: readonly RoomTrickCard[]
  readonly trump: RoomTrumpBadge
  readonly bid: RoomBidBadge
  readonly matchScore: { readonly teamA: number; readonly teamB: number } | null
  readonly handNumber: number
  readonly askTimingWindow: { readonly deadlineMs: number } | null
}

export const roomTeamIdOf = teamIdOfSeat

export function buildRoomView(
  snapshot: RoomPublicSnapshot,
  privateSnapshot: RoomPrivateSnapshot | null,
  mySeat: SeatId,
): RoomView {
  const { roomId, phase, revision, hostPlayerId, handNumber, matchScore, askTimingWindow, currentTrick } = snapshot
  return {
    roomId,
    phase,
    revision,
    isHost: hostPlayerId === mySeat,
    hostPlayerId,
    mySeat,
    seats: seatsOf(snapshot, mySeat),
    ownHand: ownPrivateSnapshot(privateSnapshot, mySeat)?.hand ?? [],
    trickCards: (currentTrick?.playedCards ?? []).map(toRoomPlayedCard),
    trump: roomTrumpBadge(snapshot),
    bid: roomBidBadge(snapshot),
    matchScore: matchScore ? { teamA: matchScore.TeamA, teamB: matchScore.TeamB } : null,
    handNumber,
    askTimingWindow: askTimingWindow ? { deadlineMs: askTimingWindow.deadlineMs } : null,
  }
}

function seatsOf(snapshot: RoomPublicSnapshot, mySeat: SeatId): RoomViewSeat[] {
  const active = roomActiveSeat(snapshot)
  return ROOM_VIEW_SEATS.map((playerId) => {
    // Players are looked up by seat, not by index, because the list may be shorter than SEATS or
    // in another order. A seat without a player still gets an entry, with the defaults below.
    const player = snapshot.players.find((seated) => seated.playerId === playerId)
    return {
      playerId,
      teamId: player?.teamId ?? roomTeamIdOf(playerId),
      displayName: player?.displayName ?? '',
      isHost: snapshot.hostPlayerId === playerId,
      isMe: playerId === mySeat,
      connected: player?.connected ?? false,
      ready: player?.ready ?? false,
      handSize: player?.handSize ?? 0,
      isOnTurn: player !== undefined && playerId === active,
    }
  })
}

/**
 * Returns null in phases other than bidding and play. During bidding, the seat named in
 * `currentBid` counts as active.
 */
function roomActiveSeat({ phase, currentTrick, currentBid }: RoomPublicSnapshot): SeatId | null {
  if (phase === 'PLAYING') return currentTrick?.turn ?? null
  const isBidding = phase === 'FIRST_ASKING' || phase === 'FIRST_ASKING_COMPLETE'
  return (isBidding && currentBid?.playerId) || null
}

function toRoomPlayedCard({ playerId, closed = false, card }: RoomPlayedCard): RoomTrickCard {
  return { playerId, closed, card: card ? { rank: card.rank, suit: card.suit } : null }
}

function roomTrumpBadge(snapshot: RoomPublicSnapshot): RoomTrumpBadge {
  const { finalBidder, finalBidValue = 0, trumpRevealed, trumpSuit } = snapshot
  // All three fields are needed. With finalBidder 'P2', finalBidValue 160 and trumpRevealed true
  // but no suit yet, the result is the hidden badge of P2.
  if (finalBidder && trumpRevealed && trumpSuit)
    return { kind: 'revealed', ownerPlayerId: finalBidder, suit: trumpSuit }
  return finalBidder && finalBidValue > 0 ? { kind: 'hidden', ownerPlayerId: finalBidder } : { kind: 'none' }
}

function roomBidBadge({ finalBidder, finalBidValue, finalBidTeam, currentBid }: RoomPublicSnapshot): RoomBidBadge {
  // The final bid takes precedence over `currentBid`, which may still be set. With a final 200 by
  // P2 and a current 180, the badge shows 200. A final value of 0 counts as no final bid.
  if (finalBidder && finalBidValue)
    return {
      kind: 'final',
      value: finalBidValue,
      bidderPlayerId: finalBidder,
      bidderTeamId: finalBidTeam ?? roomTeamIdOf(finalBidder),
    }
  if (!currentBid) return { kind: 'none' }
  const { value, playerId, teamId } = currentBid
  return { kind: 'current', value, bidderPlayerId: playerId, bidderTeamId: teamId }
}
