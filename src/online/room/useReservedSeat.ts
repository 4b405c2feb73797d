import type { RoomPlayer } from '../../engine/wire/roomSnapshots'
import type { GameSocket } from '../socket/useGameSocket'
import { isMatchRunning } from './isMatchRunning'
import { isTableFull } from './takenSeats'
import { type TableReport, useTablePoll } from './useTablePoll'

export type ReservedTable =
  /** The server has not replied yet. */
  | { kind: 'unknown' }
  /** The seat is lost or the match is over. */
  | { kind: 'none' }
  /** `isAlone` is true if no other player has a seat. The table then closes as soon as the player leaves it. */
  | { kind: 'waiting'; roomId: string; isFull: boolean; isAlone: boolean }
  | { kind: 'playing'; roomId: string }
  /** The match is over, but another player wants a rematch, which has not started yet. */
  | { kind: 'rematch-vote'; roomId: string }

/** Returns what a player without a seat on this page can return to. */
export function reservedTableOf({ table, hasSeat }: TableReport): ReservedTable {
  if (hasSeat === false) return { kind: 'none' }
  if (hasSeat === null || !table) return { kind: 'unknown' }
  const { roomId, phase, players, rematch } = table
  if (phase === 'LOBBY') {
    const isAlone = players.filter(({ isBot }) => !isBot).length === 1
    return { kind: 'waiting', roomId, isFull: isTableFull(table), isAlone }
  }
  if (isMatchRunning(table)) return { kind: 'playing', roomId }
  const wantsToPlay = ({ playerId, isBot }: RoomPlayer) =>
    !isBot && rematch?.votes[playerId] === 'confirmed' && !rematch.freeSeats?.includes(playerId)
  return !rematch?.hasBegun && players.some(wantsToPlay) ? { kind: 'rematch-vote', roomId } : { kind: 'none' }
}

type RoomReference = { roomId: string; reconnectToken?: string }

/** Returns what the player can return to at this table, as the server reports it at regular intervals. */
export function useReservedSeat(socket: GameSocket, room: RoomReference | null): ReservedTable {
  const { roomId = null, reconnectToken } = room ?? {}
  const report = useTablePoll(socket, { roomId, reconnectToken, checksSeat: true, isPublic: false })
  return room ? reservedTableOf(report) : { kind: 'none' }
}
