import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { LazyPart } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { onBackOrForward } from '../../shell/history/pageHistory'
import { currentProduct } from '../../shell/product/product'
import { useTimePassed } from '../../table/cinematics/useTimePassed'
import { MissedMatches } from '../missedMatch/MissedMatches'
import { friendlyRoomError, isTableGone } from '../room/errorTexts'
import { hasGivenUp } from '../room/giveUpSeat'
import { isTableOver } from '../room/isMatchRunning'
import { PlayingElsewhere } from '../room/PlayingElsewhere'
import { isGuardEntry, isLeavingTable, useLeaveTable } from '../room/tableHistory'
import { useRoomSeat } from '../room/useRoomSeat'
import { connectionLabel } from '../socket/connectionStatus'
import { useAutoReconnect } from '../socket/useAutoReconnect'
import { useGameSocket } from '../socket/useGameSocket'
import { ReconnectingModal } from '../table/ReconnectingModal'
import { RoomTable } from '../table/RoomTable'
import { useBackWhileLoading } from '../table/useBackWhileLoading'
import { useDeadConnectionCheck } from '../table/useDeadConnectionCheck'
import { useOwnCards } from '../table/useOwnCards'

const FAILURE_SCREEN = lazyComponent(() =>
  import('../table/RoomModeFailureScreen').then((m) => m.RoomModeFailureScreen),
)

const NO_SEAT_SCREEN = lazyComponent(() => import('../table/NoSeatScreen').then((m) => m.NoSeatScreen))

/** The table usually loads within this time. A dialog would only appear for a moment, and take the focus. */
const QUIET_LOADING_MS = 1000

interface RoomGamePageProps {
  roomId: string
  isSpectator: boolean
}

/** A private match on the game server. The key resets the page when the room changes. */
export function RoomGamePage(props: RoomGamePageProps) {
  return <RoomGame key={props.roomId} {...props} />
}

function RoomGame({ roomId, isSpectator }: RoomGamePageProps) {
  const navigate = useNavigate()
  const { status } = useAuth()
  const socket = useGameSocket({ autoConnect: true })
  const { session, binding, forgetSeat, bindAgain } = useRoomSeat(socket, roomId, 'gprm-rebind')
  useAutoReconnect(socket)
  useDeadConnectionCheck(socket)
  const privateSnapshot = useOwnCards(socket, session, binding)
  const { lastPublicSnapshot: table, retry } = socket
  const connection = connectionLabel(socket.connection)
  const { privateTable, lobby } = currentProduct().routes

  const lastSeat = useRef(session)
  lastSeat.current = session ?? lastSeat.current
  const finalError = binding.kind === 'refused' ? binding : null
  // The result of a finished match stays visible after the table has closed.
  const closingError = finalError && table && isTableOver(table) && isTableGone(finalError) ? finalError : null
  const seatError = closingError ? null : finalError
  const seat = closingError ? lastSeat.current : session
  const isElsewhere = binding.kind === 'elsewhere'
  const isOpening = seat !== null && !seatError && !isElsewhere && !table
  const hasTable = seat && !seatError && !isElsewhere && !table?.abandoned
  const isLeaving = useBackWhileLoading(isOpening ? 'opening' : hasTable ? 'table' : 'message')
  const leaveTable = useLeaveTable()
  const isSlow = useTimePassed(QUIET_LOADING_MS)

  // After the player has left the table, this page stays mounted until the next page has loaded. If the player presses
  // "forward" in the meantime, the browser returns to this table, so the page has to forget the seat.
  useEffect(() => {
    return onBackOrForward(() => {
      if (!isLeavingTable() && hasGivenUp(roomId)) forgetSeat()
    })
  }, [roomId, forgetSeat])

  // The server does not accept the token, because the player has left on another page or the stored token is old. The
  // page for players without a seat checks whether the player can still return.
  const isUnknown = seatError?.isFinal && (seatError.reason === 'tokenUnknown' || seatError.reason === 'tokenWrong')
  const hasMoved = binding.kind === 'none' && binding.hasMoved
  if (binding.kind === 'none' || isUnknown)
    return (
      <>
        <LazyPart code={NO_SEAT_SCREEN} props={{ socket, roomId, hasMoved }} />
        <MissedMatches />
      </>
    )

  if (isElsewhere) return <PlayingElsewhere onReclaimSeat={bindAgain} />

  if (isOpening && !isSlow && !isLeaving) return null

  if (!seat || seatError || !table) {
    // After the token has expired, signed-in players can still rejoin a running match with the room code.
    const isExpired = seatError?.reason === 'tokenExpired'
    const canRejoin = status === 'authenticated' && isExpired
    const isFinal = seatError !== null && (seatError.isFinal || isTableGone(seatError))
    const leaveTo = (to: string) => (isFinal ? leaveTable(to) : navigate(to, { replace: isGuardEntry() }))
    return (
      <>
        <ReconnectingModal
          kind={seatError ? 'error' : 'pending'}
          roomId={roomId}
          errorReason={seatError && !isExpired ? friendlyRoomError(seatError) : undefined}
          fatal={isFinal}
          isLeaving={isLeaving}
          onRetry={() => {
            retry()
            bindAgain()
          }}
          onReturnToPrivatePlay={() =>
            leaveTo(canRejoin ? `${privateTable}?join=${encodeURIComponent(roomId)}` : privateTable)
          }
          onReturnToLobby={() => leaveTo(lobby)}
        />
        {isFinal && <MissedMatches coversDialogs />}
      </>
    )
  }

  if (table.abandoned)
    return (
      <LazyPart
        code={FAILURE_SCREEN}
        props={{
          title: 'Match ended',
          body: 'This match was given up before it had a winner, so it counts for nobody.',
          roomId,
          connection,
          testId: 'gprm-abandoned',
        }}
      />
    )
  return (
    <RoomTable
      socket={socket}
      seat={seat}
      table={table}
      privateSnapshot={privateSnapshot}
      isSpectator={isSpectator}
      isLeaving={isLeaving}
      closing={closingError}
    />
  )
}
