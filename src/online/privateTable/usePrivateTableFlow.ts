import { useCallback, useEffect, useRef, useState } from 'react'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { readLastPrivateRoom, useLastPrivateRoom } from '../room/privateRoomSession'
import { ACCOUNT_SILENT } from '../room/refusals'
import { useHeldTable } from '../room/useHeldTable'
import { useGameSocket } from '../socket/useGameSocket'
import { usePendingRequest } from '../socket/usePendingRequest'
import { useSteadyConnection } from '../socket/useSteadyConnection'
import { canCreate, canJoin, IDLE, type PrivateTableFlowState, type TableIntent } from './privateTableFlow'
import { useMoveOn } from './useMoveOn'
import { useSeatRequest } from './useSeatRequest'
import type { Visitor } from './useVisitor'

const CONNECTION_PATIENCE_MS = 8000

type Options = {
  visitor: Visitor
  /** The player's usual name. A host may choose another one for a single table. */
  ownName: string
  /** False until the session is known. Requests wait for it, because the server has to know the player's account. */
  isVisitorKnown: boolean
  /** Called for new seats only, not for a seat that this device already had. */
  onSeated: (intent: TableIntent, seat: { roomId: string; code: string }) => void
  onMoveOn: (roomId: string, isPlaying: boolean) => void
  /** Invites the friend to the table that the player already has. Without a table, a new one is created first. */
  onCallTo?: (roomId: string) => void
}

/** Creates or joins a table and then opens the waiting room. */
export function usePrivateTableFlow({ visitor, ownName, isVisitorKnown, onSeated, onMoveOn, onCallTo }: Options) {
  const socket = useGameSocket({ autoConnect: true })
  useSteadyConnection(socket)
  const { isConnected, retry } = socket
  const { ask, cancel } = usePendingRequest<RoomRequest<'CREATE_ROOM' | 'JOIN_ROOM'>>(socket)
  const [flow, setFlow] = useState(IDLE)
  /** The current state for event handlers that run before the next render. */
  const latestFlow = useRef(flow)
  const heldTable = useHeldTable(socket, useLastPrivateRoom())
  const hasLooked = useRef(onCallTo === undefined)

  const become = useCallback((next: PrivateTableFlowState) => {
    latestFlow.current = next
    setFlow(next)
  }, [])

  const request = { socket, ask, latestFlow, become, visitor, ownName, onSeated }
  const { proposedCode, sendCreate, sendJoin, returnSeat } = useSeatRequest(request)

  /**
   * Invites the friend to the table that the player already has. Returns false if there is none, so that a new table
   * has to be created.
   */
  function callToOwnTable(): boolean {
    if (hasLooked.current || (heldTable.kind !== 'waiting' && heldTable.kind !== 'playing')) return false
    hasLooked.current = true
    const { kind, roomId } = heldTable
    if (kind === 'waiting' && !heldTable.isFull) {
      onCallTo?.(roomId)
      become({ kind: 'joined', code: roomId, roomId })
      return true
    }
    const reason = kind === 'playing' ? 'The match at your table has begun' : 'All seats at your table are taken'
    become({
      kind: 'not_invited',
      reason: `${reason}. Create & Open starts another table and calls your friend there.`,
    })
    return true
  }

  const isReady = isConnected && isVisitorKnown && (hasLooked.current || heldTable.kind !== 'unknown')

  function begin(intent: TableIntent, code: string) {
    if (isReady) {
      if (intent === 'create' && callToOwnTable()) return
      if (intent === 'create') sendCreate(code, 1)
      else sendJoin(code)
      return
    }
    cancel()
    retry()
    become({ kind: 'awaiting_connection', intent, code })
  }

  const latestBegin = useRef(begin)
  latestBegin.current = begin

  useEffect(() => {
    if (flow.kind !== 'awaiting_connection') return
    if (isReady) {
      latestBegin.current(flow.intent, flow.code)
      return
    }
    if (isConnected && isVisitorKnown) return
    const { intent } = flow
    const reason = 'Game server unavailable — please check your connection and try again.'
    const timer = setTimeout(
      () =>
        become(
          isConnected ? { kind: 'error', intent, reason: ACCOUNT_SILENT } : { kind: 'connection_unavailable', reason },
        ),
      CONNECTION_PATIENCE_MS,
    )
    return () => clearTimeout(timer)
  }, [flow, isReady, isConnected, isVisitorKnown, become])

  useMoveOn(flow, socket.lastPublicSnapshot, onMoveOn)

  useEffect(() => {
    if (flow.kind !== 'error' || !flow.cooldownUntilMs) return
    const { cooldownUntilMs, ...unlocked } = flow
    const timer = setTimeout(() => become(unlocked), cooldownUntilMs - Date.now())
    return () => clearTimeout(timer)
  }, [flow, become])

  // The page has reconnected, so the error message is outdated.
  useEffect(() => {
    if (isConnected && latestFlow.current.kind === 'connection_unavailable') become(IDLE)
  }, [isConnected, become])

  return {
    flow,
    heldTable,
    proposedCode,
    create() {
      if (canCreate(latestFlow.current)) begin('create', proposedCode)
    },
    join(code: string) {
      if (!canJoin(latestFlow.current)) return
      // This device already has a seat at that table. Joining again would leave the first seat occupied.
      const held = readLastPrivateRoom(code)
      if (held) become({ kind: 'joined', code, roomId: held.roomId })
      else begin('join', code)
    },
    /** Cancels the request and gives back the seat that the player got or will get. */
    reset() {
      const { current } = latestFlow
      cancel()
      become(IDLE)
      if (current.kind === 'created' || current.kind === 'joined') {
        const seat = readLastPrivateRoom(current.roomId)
        if (seat) returnSeat(seat)
      }
    },
    retryConnection() {
      retry()
      become(IDLE)
    },
  }
}
