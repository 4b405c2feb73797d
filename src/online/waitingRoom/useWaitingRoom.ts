import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { readHostWishes } from '../room/hostWishes'
import { isMatchRunning } from '../room/isMatchRunning'
import { goToLiveTable, useWayOut } from '../room/tableHistory'
import { useHeldTable } from '../room/useHeldTable'
import { useRoomSeat } from '../room/useRoomSeat'
import { useSeatFiller } from '../room/useSeatFiller'
import { useGameSocket } from '../socket/useGameSocket'
import { useSteadyConnection } from '../socket/useSteadyConnection'
import { lobbyOf, takesNobody } from './lobby'
import { isDeadEnd, roomBannerFor } from './roomBanner'
import { useFreshJoin } from './useFreshJoin'
import { useRoomDeeds } from './useRoomDeeds'
import { useTableWatch } from './useTableWatch'

/** The time for which the page shows that the match is starting, if the seat is not bound yet. */
const MOVE_ON_MS = 800

export type WaitingRoom = ReturnType<typeof useWaitingRoom>

/** The state and the actions of a private table before its match. */
export function useWaitingRoom(roomId: string) {
  const navigate = useNavigate()
  const { state } = useLocation()
  const wayOut = useWayOut()
  const socket = useGameSocket({ autoConnect: true })
  const { session, binding, keep, leave: forgetSeat, bindAgain } = useRoomSeat(socket, roomId, 'rebind')
  useSteadyConnection(socket)
  const ending = useTableWatch(socket, roomId)
  const join = useFreshJoin(socket, roomId, keep)
  const { isConnected, connection, lastPublicSnapshot: table } = socket
  const lobby = lobbyOf(table, session?.playerId ?? null)

  function giveUpSeat() {
    forgetSeat()
    wayOut(currentProduct().routes.privateTable)
  }
  const { fillsSeats } = readHostWishes(roomId)
  const deeds = useRoomDeeds({ socket, roomId, session, lobby, fillsSeats, keep, giveUpSeat })

  const isElsewhere = binding.kind === 'elsewhere'
  const fillsInSeconds = useSeatFiller(table, lobby.isHost && !isElsewhere, deeds.startWithBots)

  const isMovingOn = session !== null && !isElsewhere && table !== null && isMatchRunning(table) && !deeds.pending.leave
  const isBound = binding.kind === 'bound'
  useEffect(() => {
    if (!isMovingOn) return
    const timer = setTimeout(() => goToLiveTable(navigate, roomId, state), isBound ? 0 : MOVE_ON_MS)
    return () => clearTimeout(timer)
  }, [isMovingOn, isBound, roomId, state, navigate])

  // The player may use the seat on another device, or may have joined another table since.
  const mayHoldSeat = binding.kind === 'none' && table !== null && takesNobody(table)
  const held = useHeldTable(socket, mayHoldSeat ? { roomId } : null)
  const banner = roomBannerFor({ binding, join, held: held.kind, table, ending })

  return {
    roomId,
    code: (table?.roomId ?? roomId).toUpperCase(),
    connection,
    isConnected,
    hasSeat: session !== null,
    isElsewhere,
    lobby,
    join,
    bindAgain,
    banner,
    isGone: isDeadEnd(banner),
    fillsInSeconds,
    /** True if bots will take the free seats once everybody is ready. */
    fillsLater: lobby.isOpen && lobby.freeCount > 0 && (lobby.isHost ? fillsSeats : table?.fillsSeats === true),
    ...deeds,
  }
}
