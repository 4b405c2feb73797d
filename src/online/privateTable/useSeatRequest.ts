import { type RefObject, useCallback, useRef, useState } from 'react'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomReply } from '../../engine/wire/serverFrames'
import { generateTableCode } from '../invites/joinCode'
import { leaveOtherTable } from '../room/leaveOtherTable'
import { type HeldSeat, saveLastPrivateRoom } from '../room/privateRoomSession'
import { createErrorMessage, joinErrorMessage } from '../room/refusals'
import type { GameSocket } from '../socket/useGameSocket'
import type { RequestOutcome, usePendingRequest } from '../socket/usePendingRequest'
import type { PrivateTableFlowState, TableIntent } from './privateTableFlow'
import { useSeatReturn } from './useSeatReturn'
import type { Visitor } from './useVisitor'

const TABLE_CODE_ATTEMPTS = 3
const COOLDOWN_MS = 2000

type Options = {
  socket: GameSocket
  ask: ReturnType<typeof usePendingRequest<RoomRequest<'CREATE_ROOM' | 'JOIN_ROOM'>>>['ask']
  latestFlow: RefObject<PrivateTableFlowState>
  become: (next: PrivateTableFlowState) => void
  visitor: Visitor
  ownName: string
  onSeated: (intent: TableIntent, seat: { roomId: string; code: string }) => void
}

/** Sends the requests that create or join a table, and updates the flow with their results. */
export function useSeatRequest({ socket, ask, latestFlow, become, visitor, ownName, onSeated }: Options) {
  const [proposedCode, setProposedCode] = useState(generateTableCode)
  const calls = useRef({ onSeated, visitor, ownName })
  calls.current = { onSeated, visitor, ownName }

  const isWanted = useCallback(
    (roomId: string) => {
      const { current } = latestFlow
      return current.kind === 'creating'
        ? current.proposedCode === roomId
        : 'code' in current && current.code === roomId
    },
    [latestFlow],
  )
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
      playerId: reply.playerId ?? (isHost ? 'P1' : 'P2'),
      reconnectTokenExpiresAt,
      isHost,
      displayName: calls.current.visitor.displayName,
      ownName: calls.current.ownName,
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
    const { page } = socket
    ask({ type: 'JOIN_ROOM', requestId, roomId: code, ...calls.current.visitor, page }, settle, returnSeat)
  }

  return { proposedCode, sendCreate, sendJoin, returnSeat }
}
