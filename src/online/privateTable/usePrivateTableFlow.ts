import { useCallback, useEffect, useRef, useState } from 'react'
import { ACCOUNT_UNCONFIRMED_TEXT } from '../room/errorTexts'
import { readLastPrivateRoom, useLastPrivateRoom } from '../room/privateRoomSession'
import { useReservedSeat } from '../room/useReservedSeat'
import { useAutoReconnect } from '../socket/useAutoReconnect'
import { useGameSocket } from '../socket/useGameSocket'
import { canCreate, canJoin, IDLE, type PrivateTableFlowState, type TableIntent } from './privateTableFlow'
import type { JoiningPlayer } from './useJoiningPlayer'
import { useMoveToTable } from './useMoveToTable'
import { useSeatRequest } from './useSeatRequest'

const CONNECTION_TIMEOUT_MS = 8000
/** If the server does not report within this time whether the player already has a seat, the request is sent anyway. */
const OWN_TABLE_TIMEOUT_MS = 3000

type Options = {
  player: JoiningPlayer
  /** The player's usual name. A host may choose another one for a single table. */
  ownName: string
  /** False until the session is known. Requests wait for it, because the server has to know the player's account. */
  isIdentityReady: boolean
  /** True while a guest is blocked from private tables. Requests wait until the block has ended. */
  isBlocked: boolean
  /** Called when the player gets a new seat, but not when the player returns to a stored one. */
  onSeated: (intent: TableIntent, seat: { roomId: string; code: string }) => void
  onOpenTable: (roomId: string, isPlaying: boolean) => void
  /** True if the player has opened an invitation. Joining then needs a confirmation if it would end a running match. */
  isInvited: boolean
  /** Set if the player is inviting a friend. Called only if the player already has a table with a free seat. */
  onInviteToTable?: (roomId: string) => void
}

/** Creates or joins a table and then opens the waiting room. */
export function usePrivateTableFlow({
  player,
  ownName,
  isIdentityReady,
  isBlocked,
  onSeated,
  onOpenTable,
  isInvited,
  onInviteToTable,
}: Options) {
  const socket = useGameSocket({ autoConnect: true })
  useAutoReconnect(socket)
  const { isConnected, retry } = socket
  const [flow, setFlow] = useState(IDLE)
  /** The current state for event handlers that run before the next render. */
  const latestFlow = useRef(flow)
  const reservedTable = useReservedSeat(socket, useLastPrivateRoom())
  /** False until the link with which the player has opened the page has been handled. */
  const hasHandledLink = useRef(!isInvited && onInviteToTable === undefined)
  /** True once the player has agreed to leave the table at which they have a seat. */
  const agreesToLeave = useRef(false)

  const changeFlow = useCallback((next: PrivateTableFlowState) => {
    latestFlow.current = next
    setFlow(next)
  }, [])

  const leavesMatch = reservedTable.kind === 'playing'
  const request = { socket, latestFlow, changeFlow, player, ownName, leavesMatch, onSeated }
  const { proposedCode, sendCreate, sendJoin, returnSeat } = useSeatRequest(request)

  /**
   * Asks a player who already has a seat at another table before leaving that table. Joining a friend needs no question
   * unless it ends a running match. If the player has opened the page to invite a friend, the friend is invited to the
   * player's present table. Returns false if the request can be sent.
   */
  function considerOwnTable(intent: TableIntent, code: string): boolean {
    if (reservedTable.kind !== 'waiting' && reservedTable.kind !== 'playing') return false
    const isFromLink = !hasHandledLink.current
    hasHandledLink.current = true
    const { kind, roomId } = reservedTable
    if (intent === 'join' || !isFromLink) {
      if (agreesToLeave.current || (intent === 'join' && kind === 'waiting')) return false
      changeFlow(
        isFromLink
          ? { kind: 'leaves_match', code, roomId }
          : { kind: 'leaves_table', intent, code, ownTable: reservedTable },
      )
      return true
    }
    if (kind === 'waiting' && !reservedTable.isFull) {
      onInviteToTable?.(roomId)
      changeFlow({ kind: 'joined', code: roomId, roomId })
      return true
    }
    const reason = kind === 'playing' ? 'The match at your table has begun' : 'All seats at your table are taken'
    changeFlow({
      kind: 'not_invited',
      reason: `${reason}. Create & Open starts another table and calls your friend there.`,
    })
    return true
  }

  const isReady = isConnected && isIdentityReady && reservedTable.kind !== 'unknown'

  function sendRequest(intent: TableIntent, code: string) {
    if (!considerOwnTable(intent, code)) void (intent === 'create' ? sendCreate(code) : sendJoin(code))
  }

  function startRequest(intent: TableIntent, code: string) {
    if (isReady) {
      sendRequest(intent, code)
      return
    }
    retry()
    changeFlow({ kind: 'awaiting_connection', intent, code })
  }

  const latestSendRequest = useRef(sendRequest)
  latestSendRequest.current = sendRequest

  useEffect(() => {
    if (flow.kind !== 'awaiting_connection') return
    const { intent, code } = flow
    if (isReady) {
      latestSendRequest.current(intent, code)
      return
    }
    if (isBlocked) return
    if (isConnected && isIdentityReady) {
      const timer = setTimeout(() => latestSendRequest.current(intent, code), OWN_TABLE_TIMEOUT_MS)
      return () => clearTimeout(timer)
    }
    const reason = 'Game server unavailable — please check your connection and try again.'
    const timer = setTimeout(
      () =>
        changeFlow(
          isConnected
            ? { kind: 'error', intent, reason: ACCOUNT_UNCONFIRMED_TEXT }
            : { kind: 'connection_unavailable', reason },
        ),
      CONNECTION_TIMEOUT_MS,
    )
    return () => clearTimeout(timer)
  }, [flow, isReady, isConnected, isIdentityReady, isBlocked, changeFlow])

  useMoveToTable(flow, socket.lastPublicSnapshot, reservedTable, onOpenTable)

  useEffect(() => {
    if (flow.kind !== 'error' || !flow.cooldownUntilMs) return
    const { cooldownUntilMs, ...unlocked } = flow
    const timer = setTimeout(() => changeFlow(unlocked), cooldownUntilMs - Date.now())
    return () => clearTimeout(timer)
  }, [flow, changeFlow])

  // Removes the connection error once the page has reconnected.
  useEffect(() => {
    if (isConnected && latestFlow.current.kind === 'connection_unavailable') changeFlow(IDLE)
  }, [isConnected, changeFlow])

  return {
    flow,
    reservedTable,
    proposedCode,
    create() {
      if (canCreate(latestFlow.current)) startRequest('create', proposedCode)
    },
    join(code: string) {
      if (!canJoin(latestFlow.current)) return
      if (latestFlow.current.kind === 'leaves_match') agreesToLeave.current = true
      // If this device already has a seat at the table, the player returns to that seat instead of taking a second one.
      const storedSeat = readLastPrivateRoom(code)
      if (storedSeat) changeFlow({ kind: 'joined', code, roomId: storedSeat.roomId })
      else startRequest('join', code)
    },
    /** Sends the request that waited until the player agreed to leave the table at which they have a seat. */
    leaveOwnTable() {
      const { current } = latestFlow
      if (current.kind !== 'leaves_table') return
      agreesToLeave.current = true
      startRequest(current.intent, current.code)
    },
    /** Cancels the request and gives back the seat that the player got or will get. */
    reset() {
      const { current } = latestFlow
      changeFlow(IDLE)
      if (current.kind === 'created' || current.kind === 'joined') {
        const seat = readLastPrivateRoom(current.roomId)
        if (seat) returnSeat(seat)
      }
    },
    retryConnection() {
      retry()
      changeFlow(IDLE)
    },
  }
}
