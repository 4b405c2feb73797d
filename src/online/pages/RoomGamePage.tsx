import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { LatePart, lateCode } from '../../shell/controls/LatePart'
import { followMoves } from '../../shell/history/pageHistory'
import { currentProduct } from '../../shell/product/product'
import { MissedNews } from '../missedMatch/MissedNews'
import { hasGivenUp } from '../room/giveUpSeat'
import { isTableOver } from '../room/isMatchRunning'
import { PlayingElsewhere } from '../room/PlayingElsewhere'
import { friendlyRoomError, isTableGone } from '../room/refusals'
import { isGuardEntry, isOnWayOut, useWayOut } from '../room/tableHistory'
import { useRoomSeat } from '../room/useRoomSeat'
import { connectionLabel } from '../socket/connectionStatus'
import { useGameSocket } from '../socket/useGameSocket'
import { useSteadyConnection } from '../socket/useSteadyConnection'
import { ReconnectingModal } from '../table/ReconnectingModal'
import { RoomTable } from '../table/RoomTable'
import { useEarlyBack } from '../table/useEarlyBack'
import { useLineWatch } from '../table/useLineWatch'
import { useOwnCards } from '../table/useOwnCards'

const FAILURE = lateCode(() => import('../table/RoomModeFailureScreen').then((m) => m.RoomModeFailureScreen))

const NO_SEAT = lateCode(() => import('../table/NoSeatScreen').then((m) => m.NoSeatScreen))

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
  const { session, binding, leave, bindAgain } = useRoomSeat(socket, roomId, 'gprm-rebind')
  useSteadyConnection(socket)
  useLineWatch(socket)
  const own = useOwnCards(socket, session, binding)
  const { lastPublicSnapshot: table, retry } = socket
  const connection = connectionLabel(socket.connection)
  const { privateTable, lobby } = currentProduct().routes

  const lastSeat = useRef(session)
  lastSeat.current = session ?? lastSeat.current
  const answer = binding.kind === 'refused' ? binding : null
  // The result of a finished match stays visible after the table has closed.
  const closing = answer && table && isTableOver(table) && isTableGone(answer) ? answer : null
  const refusal = closing ? null : answer
  const seat = closing ? lastSeat.current : session
  const isElsewhere = binding.kind === 'elsewhere'
  const isOpening = seat !== null && !refusal && !isElsewhere && !table
  const hasTable = seat && !refusal && !isElsewhere && !table?.abandoned
  const isLeaving = useEarlyBack(isOpening ? 'opening' : hasTable ? 'table' : 'words')
  const wayOut = useWayOut()

  // If the player leaves the table and presses "forward" before the next page has loaded, this page is still mounted.
  // It must not use the seat that the player has given up.
  useEffect(() => {
    return followMoves(() => {
      if (!isOnWayOut() && hasGivenUp(roomId)) leave()
    })
  }, [roomId, leave])

  // The seat was given up on another page, or the stored token is old. Only the game server knows whether the player
  // can still return.
  const isUnknown = refusal?.isFinal && (refusal.reason === 'tokenUnknown' || refusal.reason === 'tokenWrong')
  if (binding.kind === 'none' || isUnknown)
    return (
      <>
        <LatePart code={NO_SEAT} props={{ socket, roomId }} />
        <MissedNews />
      </>
    )

  if (isElsewhere) return <PlayingElsewhere onPlayHere={bindAgain} />

  if (!seat || refusal || !table) {
    // Signed-in players can rejoin a running match with the room code.
    const isExpired = refusal?.reason === 'tokenExpired'
    const canRejoin = status === 'authenticated' && isExpired
    const isFinal = refusal !== null && (refusal.isFinal || isTableGone(refusal))
    const go = (to: string) => (isFinal ? wayOut(to) : navigate(to, { replace: isGuardEntry() }))
    return (
      <>
        <ReconnectingModal
          kind={refusal ? 'error' : 'pending'}
          roomId={roomId}
          errorReason={refusal && !isExpired ? friendlyRoomError(refusal) : undefined}
          fatal={isFinal}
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
        {isFinal && <MissedNews coversDialogs />}
      </>
    )
  }

  if (table.abandoned)
    return (
      <LatePart
        code={FAILURE}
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
      own={own}
      isSpectator={isSpectator}
      isLeaving={isLeaving}
      closing={closing}
    />
  )
}
