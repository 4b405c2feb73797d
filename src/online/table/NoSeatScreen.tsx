import { currentProduct } from '../../shell/product/product'
import { MOVED_TEXT, SEAT_IN_OTHER_BROWSER_TEXT } from '../room/errorTexts'
import { isTableOver } from '../room/isMatchRunning'
import { useLastPrivateRoom } from '../room/privateRoomSession'
import { reservedTableOf, useReservedSeat } from '../room/useReservedSeat'
import { useTablePoll } from '../room/useTablePoll'
import { connectionLabel } from '../socket/connectionStatus'
import type { GameSocket } from '../socket/useGameSocket'
import { liveTablePath, waitingRoomPath } from '../waitingRoom/tablePaths'
import { RoomModeFailureScreen } from './RoomModeFailureScreen'
import { humanSeatCount } from './roomResult'

type NoSeatScreenProps = {
  socket: GameSocket
  roomId: string
  /** True if the player has left this table by joining another one. */
  hasMoved?: boolean
}

/** The page of a table at which this device has no seat, for example after leaving or through an old link. */
export function NoSeatScreen({ socket, roomId, hasMoved = false }: NoSeatScreenProps) {
  // A player without a stored seat may still have one at this table, for example on another device.
  const report = useTablePoll(socket, { roomId, checksSeat: true, isPublic: true })
  const { table, ending } = report
  const reservedTable = reservedTableOf(report)
  const storedSeat = useLastPrivateRoom()
  const otherTable = useReservedSeat(socket, storedSeat?.roomId === roomId ? null : storedSeat)
  const screen = { roomId, connection: connectionLabel(socket.connection), testId: 'gprm-no-token' }

  const matchOverScreen = (
    <RoomModeFailureScreen
      {...screen}
      title="This match is over"
      body="Nobody plays at this table any more. Open a new one to play on."
    />
  )
  const isAtOtherTable = otherTable.kind === 'waiting' || otherTable.kind === 'playing'
  if (isAtOtherTable && reservedTable.kind === 'none' && table?.phase !== 'LOBBY')
    return (
      <RoomModeFailureScreen
        {...screen}
        title="You are at another table"
        body={`Your seat is at table ${otherTable.roomId} now.`}
        action={{
          to: (otherTable.kind === 'waiting' ? waitingRoomPath : liveTablePath)(otherTable.roomId),
          text: 'Return to your table',
        }}
      />
    )
  if (hasMoved) return <RoomModeFailureScreen {...screen} title="You are at another table" body={MOVED_TEXT} />
  if (ending !== null || (table && isTableOver(table))) return matchOverScreen
  if (!table || reservedTable.kind === 'unknown')
    return <RoomModeFailureScreen {...screen} title="Looking for the table…" body="The game server is being asked." />
  if (table.phase === 'LOBBY')
    return (
      <RoomModeFailureScreen
        {...screen}
        title="The match has not begun"
        body="Its players are still gathering in the waiting room."
        action={{ to: waitingRoomPath(roomId), text: 'Go to waiting room' }}
      />
    )
  if (reservedTable.kind === 'playing')
    return (
      <RoomModeFailureScreen
        {...screen}
        title="Your seat is kept"
        body="You have played here on another page or device. Your seat comes along."
        action={{
          to: `${currentProduct().routes.privateTable}?join=${encodeURIComponent(roomId)}`,
          text: 'Return to your table',
        }}
      />
    )
  // After the last human has left, the server keeps the table for a while, but the match counts as over.
  if (humanSeatCount(table) === 0) return matchOverScreen
  return (
    <RoomModeFailureScreen
      {...screen}
      title="No seat in this browser"
      body={`${SEAT_IN_OTHER_BROWSER_TEXT} If you have left the match, its players can invite you to the next one.`}
    />
  )
}
