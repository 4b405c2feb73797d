import { useNavigate } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { LatePart, lateCode } from '../../shell/controls/LatePart'
import { currentProduct } from '../../shell/product/product'
import { PlayingElsewhere } from '../room/PlayingElsewhere'
import { useRoomSeat } from '../room/useRoomSeat'
import { connectionLabel } from '../socket/connectionStatus'
import { useGameSocket } from '../socket/useGameSocket'
import { useSteadyConnection } from '../socket/useSteadyConnection'
import { friendlyRoomError, isTableGone } from '../table/friendlyRoomError'
import { ReconnectingModal } from '../table/ReconnectingModal'
import { RoomTable } from '../table/RoomTable'
import { useEarlyBack } from '../table/useEarlyBack'
import { isGuardEntry } from '../table/useLeaveGuard'
import { useLineWatch } from '../table/useLineWatch'
import { useOwnCards } from '../table/useOwnCards'

const FAILURE = lateCode(() => import('../table/RoomModeFailureScreen').then((m) => m.RoomModeFailureScreen))

interface RoomGamePageProps {
  roomId: string
  isSpectator: boolean
}

const NO_SEAT_TEXT =
  "We don't have a stored reconnect token for this room on this device. Please return to the private room and rejoin so we can re-bind your seat — we are not silently dropping you into a bots-only match."

/** A private match on the game server. Another room is another page. */
export function RoomGamePage(props: RoomGamePageProps) {
  return <RoomGame key={props.roomId} {...props} />
}

function RoomGame({ roomId, isSpectator }: RoomGamePageProps) {
  const navigate = useNavigate()
  const { status } = useAuth()
  const socket = useGameSocket({ autoConnect: true })
  const { session, binding, bindAgain } = useRoomSeat(socket, roomId, 'gprm-rebind')
  useSteadyConnection(socket)
  useLineWatch(socket)
  const own = useOwnCards(socket, session, binding)
  const { lastPublicSnapshot: table, retry } = socket
  const connection = connectionLabel(socket.connection)
  const { privateTable, lobby } = currentProduct().routes

  const refusal = binding.kind === 'refused' ? binding : null
  const isElsewhere = binding.kind === 'elsewhere'
  const isOpening = session !== null && !refusal && !isElsewhere && !table
  const hasTable = session && !refusal && !isElsewhere && !table?.abandoned
  const isLeaving = useEarlyBack(isOpening ? 'opening' : hasTable ? 'table' : 'words')
  const go = (to: string) => navigate(to, { replace: isGuardEntry() })

  if (binding.kind === 'none')
    return (
      <LatePart
        code={FAILURE}
        props={{
          title: 'Reconnect required',
          body: NO_SEAT_TEXT,
          roomId,
          connection,
          testId: 'gprm-no-token',
        }}
      />
    )

  if (isElsewhere) return <PlayingElsewhere onPlayHere={bindAgain} />

  if (!session || refusal || !table) {
    // Whoever is signed in gets the seat of a running match back by its code.
    const isExpired = refusal?.reason.toLowerCase().includes('token expired') ?? false
    const canRejoin = status === 'authenticated' && isExpired
    return (
      <ReconnectingModal
        kind={refusal ? 'error' : 'pending'}
        roomId={roomId}
        errorReason={refusal && !isExpired ? friendlyRoomError(refusal.reason) : undefined}
        fatal={refusal !== null && (refusal.isFinal || isTableGone(refusal.reason))}
        isLeaving={isLeaving}
        onRetry={() => {
          retry()
          bindAgain()
        }}
        onReturnToPrivatePlay={() =>
          go(canRejoin ? `${privateTable}?join=${encodeURIComponent(roomId)}` : privateTable)
        }
        onReturnToLobby={() => go(lobby)}
      />
    )
  }

  if (table.abandoned)
    return (
      <LatePart
        code={FAILURE}
        props={{
          title: 'Match ended',
          isOver: true,
          body: 'This match was given up before it had a winner, so it counts for nobody.',
          roomId,
          connection,
          testId: 'gprm-abandoned',
        }}
      />
    )
  return (
    <RoomTable socket={socket} seat={session} table={table} own={own} isSpectator={isSpectator} isLeaving={isLeaving} />
  )
}
