import { SEATS, type SeatId } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { isTableFull, takenSeats } from '../room/takenSeats'

export type WaitingRoomState = ReturnType<typeof deriveWaitingRoomState>

/** Derives the state of the waiting room from the last snapshot. Without a snapshot the room counts as empty. */
export function deriveWaitingRoomState(table: RoomPublicSnapshot | null, mySeat: SeatId | null) {
  const players = table?.players ?? []
  const seated = takenSeats({ players })
  const isOpen = !table || table.phase === 'LOBBY'
  const isHost = mySeat !== null && table?.hostPlayerId === mySeat
  const freeCount = Math.max(0, SEATS.length - seated.length)
  const unreadyCount = seated.filter(({ ready }) => !ready).length
  const isAllReady = freeCount === 0 && unreadyCount === 0
  const ownPlayer = players.find(({ playerId }) => playerId === mySeat)
  return {
    players,
    hostSeat: table?.hostPlayerId ?? null,
    mySeat,
    isOpen,
    isHost,
    /** False until the snapshot contains this player, which is a moment after joining. */
    isShown: ownPlayer !== undefined,
    isReady: ownPlayer?.ready === true,
    freeCount,
    unreadyCount,
    isAllReady,
    canStart: isHost && isOpen && isAllReady,
    /** The names of players who are expected for a rematch. The match starts automatically when they have joined. */
    awaits: isOpen ? table?.awaits : undefined,
  }
}

/** Returns the text that says who or what the match is waiting for. */
export function waitingForText({ players, isReady, freeCount, isAllReady, awaits }: WaitingRoomState): string {
  if (awaits) {
    const missingNames =
      awaits.length > 0 ? awaits : players.filter((player) => !player.connected).map((player) => player.displayName)
    return `The match begins by itself as soon as ${missingNames.join(' and ') || 'everybody'} ${
      missingNames.length > 1 ? 'are here' : missingNames.length > 0 ? 'is here' : 'is ready'
    }.`
  }
  if (freeCount > 0) return 'Waiting for the host to start or invite more players.'
  if (isAllReady) return 'Waiting for the host to start.'
  const [first, ...others] = players.filter(({ ready }) => !ready)
  const waitingNames = others.length > 0 ? `${others.length + 1} players` : first.displayName || first.playerId
  return `Waiting for ${isReady ? waitingNames : 'you'} to be ready.`
}

/** True if only players who already have a seat can enter: all seats are taken, or the match has started. */
export const isClosedToNewPlayers = (table: RoomPublicSnapshot): boolean =>
  table.phase !== 'LOBBY' || isTableFull(table)

/** Returns the seat to request for a player who joins through the room's URL. Without one, the server chooses a seat. */
export function preferredSeat(table: RoomPublicSnapshot | null): SeatId | undefined {
  return SEATS.find(
    (seat) => table && seat !== table.hostPlayerId && !table.players.some(({ playerId }) => playerId === seat),
  )
}

export function waitingRoomCaption({ isOpen, players, freeCount, unreadyCount, awaits }: WaitingRoomState): string {
  if (!isOpen) return 'Match starting…'
  if (awaits) return 'Same seats, fresh deal'
  if (players.length === 0) return 'Awaiting players · 4 needed'
  if (freeCount > 0) return `${SEATS.length - freeCount} of 4 seated · ${freeCount} more needed`
  return unreadyCount > 0 ? `4 of 4 seated · ${unreadyCount} not ready` : 'All 4 ready · Start when ready'
}
