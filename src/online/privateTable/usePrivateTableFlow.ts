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
  /** What the player is called at other tables. */
  ownName: string
  /** Whether the visitor may play and under which name is still being asked: taps wait for the answer. */
  isVisitorKnown: boolean
  /** A new seat at a table, not one that this device held already. */
  onSeated: (intent: TableIntent, seat: { roomId: string; code: string }) => void
  onMoveOn: (roomId: string, isPlaying: boolean) => void
  /** Calls a friend to the player's own table, if that still waits. Else a new table opens first. */
  onCallTo?: (roomId: string) => void
}

/** From a tap on "create" or "join" to the seat that the waiting room takes over. */
export function usePrivateTableFlow({ visitor, ownName, isVisitorKnown, onSeated, onMoveOn, onCallTo }: Options) {
  const socket = useGameSocket({ autoConnect: true })
  useSteadyConnection(socket)
  const { isConnected, retry } = socket
  const { ask, cancel } = usePendingRequest<RoomRequest<'CREATE_ROOM' | 'JOIN_ROOM'>>(socket)
  const [flow, setFlow] = useState(IDLE)
  /** The same at this very moment, for taps that come before the page has drawn the last one. */
  const latestFlow = useRef(flow)
  const heldTable = useHeldTable(socket, useLastPrivateRoom())
  const hasLooked = useRef(onCallTo === undefined)

  const become = useCallback((next: PrivateTableFlowState) => {
    latestFlow.current = next
    setFlow(next)
  }, [])

  const request = { socket, ask, latestFlow, become, visitor, ownName, onSeated }
  const { proposedCode, sendCreate, sendJoin, returnSeat } = useSeatRequest(request)

  /** False when a new one has to be opened. */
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

  // The line came back by itself, so the panel would no longer be true.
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
      // Whoever opens an invite link again has a seat there; a second one would leave a ghost on the first.
      const held = readLastPrivateRoom(code)
      if (held) become({ kind: 'joined', code, roomId: held.roomId })
      else begin('join', code)
    },
    /** Back to nothing under way; a seat that comes or came of it is given back. */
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
