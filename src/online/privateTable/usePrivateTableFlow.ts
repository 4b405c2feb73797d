import { useCallback, useEffect, useRef, useState } from 'react'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomReply } from '../../engine/wire/serverFrames'
import { generateTableCode } from '../invites/joinCode'
import { leaveOtherTable } from '../room/leaveOtherTable'
import { type HeldSeat, readLastPrivateRoom, saveLastPrivateRoom, useLastPrivateRoom } from '../room/privateRoomSession'
import { ACCOUNT_SILENT, createErrorMessage, joinErrorMessage } from '../room/refusals'
import { useHeldTable } from '../room/useHeldTable'
import { useGameSocket } from '../socket/useGameSocket'
import { type RequestOutcome, usePendingRequest } from '../socket/usePendingRequest'
import { useSteadyConnection } from '../socket/useSteadyConnection'
import { isMatchRunning } from '../waitingRoom/lobby'
import { canCreate, canJoin, IDLE, type PrivateTableFlowState, type TableIntent } from './privateTableFlow'
import { useSeatReturn } from './useSeatReturn'

const TABLE_CODE_ATTEMPTS = 3
const CONNECTION_PATIENCE_MS = 8000
const COOLDOWN_MS = 2000
/** Long enough to read that it worked. */
const MOVE_ON_MS = 250
/** After a match the next one begins in a moment; only who waits longer needs the waiting room. */
const REUNION_MS = 4000

type Options = {
  visitor: { displayName: string; accessToken?: string }
  /** Whether the visitor may play and under which name is still being asked: taps wait for the answer. */
  isVisitorKnown: boolean
  /** A new seat at a table, not one that this device held already. */
  onSeated: (intent: TableIntent, seat: { roomId: string; code: string }) => void
  onMoveOn: (roomId: string, isPlaying: boolean) => void
  /** For a friend who is to be called to a table: to the player's own one, if that still waits. A new one else. */
  onCallTo?: (roomId: string) => void
}

/** From a tap on "create" or "join" to the seat that the waiting room takes over. */
export function usePrivateTableFlow({ visitor, isVisitorKnown, onSeated, onMoveOn, onCallTo }: Options) {
  const socket = useGameSocket({ autoConnect: true })
  useSteadyConnection(socket)
  const { isConnected, retry } = socket
  const { ask, cancel } = usePendingRequest<RoomRequest<'CREATE_ROOM' | 'JOIN_ROOM'>>(socket)
  const [proposedCode, setProposedCode] = useState(generateTableCode)
  const [flow, setFlow] = useState(IDLE)
  /** The same at this very moment, for taps that come before the page has drawn the last one. */
  const now = useRef(flow)
  const calls = useRef({ onSeated, onMoveOn, visitor })
  calls.current = { onSeated, onMoveOn, visitor }
  const heldTable = useHeldTable(socket, useLastPrivateRoom())
  const hasLooked = useRef(onCallTo === undefined)

  const become = useCallback((next: PrivateTableFlowState) => {
    now.current = next
    setFlow(next)
  }, [])

  const isWanted = useCallback((roomId: string) => {
    const { current } = now
    return (current.kind === 'joining' || current.kind === 'joined') && current.code === roomId
  }, [])
  const returnSeat = useSeatReturn(socket, isWanted)

  function fail(intent: TableIntent, outcome: Exclude<RequestOutcome, { kind: 'ok' }>) {
    if (outcome.kind === 'unanswered') {
      become({ kind: 'error', intent, reason: "Game server didn't respond — please try again." })
      return
    }
    const reason = intent === 'create' ? createErrorMessage(outcome) : joinErrorMessage(outcome)
    const isTooQuick = outcome.reason === 'rateLimited'
    become({ kind: 'error', intent, reason, ...(isTooQuick && { cooldownUntilMs: Date.now() + COOLDOWN_MS }) })
  }

  function seated(intent: TableIntent, code: string, reply: RoomReply) {
    const { roomId = code, reconnectToken, reconnectTokenExpiresAt } = reply
    const isHost = intent === 'create'
    const seat: Omit<HeldSeat, 'reconnectToken'> = {
      roomId,
      playerId: isHost ? 'P1' : (reply.playerId ?? 'P2'),
      reconnectTokenExpiresAt,
      isHost,
      displayName: calls.current.visitor.displayName,
      tableCode: code,
    }
    leaveOtherTable(socket, roomId)
    if (reconnectToken) saveLastPrivateRoom({ ...seat, reconnectToken })
    calls.current.onSeated(intent, { roomId, code })
    become({ kind: isHost ? 'created' : 'joined', code, roomId })
  }

  function sendCreate(code: string, attempt: number) {
    const requestId = newRequestId('create')
    become({ kind: 'creating', requestId, proposedCode: code, attempt })
    const settle = (outcome: RequestOutcome) => {
      const isTaken = outcome.kind === 'refused' && outcome.reason === 'roomExists'
      if (outcome.kind === 'ok') seated('create', code, outcome.reply)
      else if (isTaken && attempt < TABLE_CODE_ATTEMPTS) {
        const freshCode = generateTableCode()
        setProposedCode(freshCode)
        sendCreate(freshCode, attempt + 1)
      } else fail('create', outcome)
    }
    const request = { type: 'CREATE_ROOM', requestId, roomId: code, playerId: 'P1', ...calls.current.visitor } as const
    ask(request, settle, returnSeat)
  }

  function sendJoin(code: string) {
    const requestId = newRequestId('join')
    become({ kind: 'joining', requestId, code })
    const settle = (outcome: RequestOutcome) => {
      if (outcome.kind === 'ok') seated('join', code, outcome.reply)
      else fail('join', outcome)
    }
    ask({ type: 'JOIN_ROOM', requestId, roomId: code, ...calls.current.visitor }, settle, returnSeat)
  }

  /** False when a new one has to be opened. */
  function callToOwnTable(): boolean {
    if (hasLooked.current || heldTable.kind === 'none' || heldTable.kind === 'unknown') return false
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

  // The page also asks for the state of the table before.
  const { lastPublicSnapshot } = socket
  const isThere = 'roomId' in flow && flow.roomId === lastPublicSnapshot?.roomId
  const table = isThere ? lastPublicSnapshot : null
  const isPlaying = table !== null && isMatchRunning(table)
  const isReunion = table?.awaits !== undefined
  useEffect(() => {
    if (flow.kind !== 'created' && flow.kind !== 'joined') return
    const moveOn = () => calls.current.onMoveOn(flow.roomId, isPlaying)
    const timer = setTimeout(moveOn, isReunion ? REUNION_MS : MOVE_ON_MS)
    return () => clearTimeout(timer)
  }, [flow, isPlaying, isReunion])

  useEffect(() => {
    if (flow.kind !== 'error' || !flow.cooldownUntilMs) return
    const { cooldownUntilMs, ...unlocked } = flow
    const timer = setTimeout(() => become(unlocked), cooldownUntilMs - Date.now())
    return () => clearTimeout(timer)
  }, [flow, become])

  // The line came back by itself, so the panel would no longer be true.
  useEffect(() => {
    if (isConnected && now.current.kind === 'connection_unavailable') become(IDLE)
  }, [isConnected, become])

  return {
    flow,
    heldTable,
    proposedCode,
    create() {
      if (canCreate(now.current)) begin('create', proposedCode)
    },
    join(code: string) {
      if (!canJoin(now.current)) return
      // Whoever opens an invite link again has a seat there; a second one would leave a ghost on the first.
      const held = readLastPrivateRoom(code)
      if (held) become({ kind: 'joined', code, roomId: held.roomId })
      else begin('join', code)
    },
    /** Back to nothing under way; a seat that comes or came of it is given back. */
    reset() {
      const { current } = now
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
