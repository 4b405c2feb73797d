import { useState } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { hasFailed, isWaiting } from '../privateTable/privateTableState'
import { useJoinIdentity } from '../privateTable/useJoiningPlayer'
import { usePrivateTable } from '../privateTable/usePrivateTable'
import { isMatchRunning } from '../room/isMatchRunning'
import type { StoredSeat } from '../room/privateRoomSession'
import type { ReservedTable } from '../room/useReservedSeat'
import type { GameSocket } from '../socket/useGameSocket'
import { preferredSeat } from './lobby'

export const MAX_NAME_LENGTH = 24

type Options = {
  socket: GameSocket
  roomId: string
  table: RoomPublicSnapshot | null
  /** The table at which the player has a seat, as far as the page knows. */
  reportedTable: ReservedTable
  /** The seat that the player has had in this room. The player gets it again if it is free. */
  lastSeat: SeatId | undefined
  onSeated: (seat: StoredSeat) => void
  /** Called if the player stays at the own table, because a friend has come there. */
  onReturn: (ownRoomId: string) => void
}

/** The form for players who have opened the URL of a room without having a seat there. */
export function useJoinForm({ socket, roomId, table, reportedTable, lastSeat, onSeated, onReturn }: Options) {
  const [typedName, setName] = useState<string | null>(null)
  const displayName = typedName?.trim().slice(0, MAX_NAME_LENGTH)
  const player = useJoinIdentity(displayName || undefined)
  const { flow, table: privateTable } = usePrivateTable(socket, { player, actions: { onSeated, onOpenPage: onReturn } })
  // The report may be older than the match that was found when the player pressed "Join Room".
  const isReportOld = reportedTable.kind === 'unknown' || reportedTable.kind === 'waiting'
  const otherTable = isReportOld && flow.kind === 'leaves_table' ? flow.ownTable : reportedTable

  function join(isAutomatic: boolean): void {
    // In a running match, only the server knows which seat belongs to the player.
    const seat = table && isMatchRunning(table) ? undefined : (lastSeat ?? preferredSeat(table))
    privateTable.enter(roomId, seat, otherTable, isAutomatic)
  }

  return {
    otherTable,
    isReady: socket.isConnected,
    isJoining: isWaiting(flow),
    failure: hasFailed(flow) && 'reason' in flow ? flow.reason : null,
    name: typedName ?? player.ownName,
    defaultName: player.ownName,
    setName,
    // The form is shown again only to a player who has used it.
    tryAgain: flow.kind === 'error' && flow.request.isAutomatic ? privateTable.tryAgain : privateTable.dismiss,
    /** Joins without a tap of the player, who stays at another table if they have joined one since. */
    joinAutomatically: () => join(true),
    join() {
      join(false)
      // No confirmation dialog: a text beside the button already says that the player leaves the other match by joining.
      if (otherTable.kind === 'playing') privateTable.leaveOwnTable()
    },
  }
}
