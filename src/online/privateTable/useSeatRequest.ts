/*
 * Each send function first puts a new request id into the flow, then waits in `requestSeat` for
 * the outcome and hands it to `handleSeated` or `fail`, which write the next flow state. The flow
 * is read through `latestFlow` rather than from a render, because the player can cancel or start
 * something else while the server is working. A seat granted to a request that the flow no longer
 * holds goes to `returnSeat`.
 */
import { type RefObject, useCallback, useRef, useState } from 'react'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomReply } from '../../engine/wire/serverFrames'
import { generateTableCode } from '../invites/joinCode'
import { createErrorMessage, joinErrorMessage } from '../room/errorTexts'
import { leaveOtherTable } from '../room/leaveOtherTable'
import { type StoredSeat, saveLastPrivateRoom } from '../room/privateRoomSession'
import type { RequestOutcome } from '../socket/request'
import type { GameSocket } from '../socket/useGameSocket'
import type { PrivateTableFlowState, TableIntent } from './privateTableFlow'
import type { JoiningPlayer } from './useJoiningPlayer'
import { useSeatReturn } from './useSeatReturn'

/**
 * Counts the first try: if codes one and two are taken, a third is sent, and if that is taken too,
 * the player sees the error.
 */
const TABLE_CODE_ATTEMPTS = 3
const COOLDOWN_MS = 2000

type Options = {
  socket: GameSocket
  latestFlow: RefObject<PrivateTableFlowState>
  changeFlow: (next: PrivateTableFlowState) => void
  player: JoiningPlayer
  ownName: string
  /** True if this request ends the player's running match at another table. The page has announced this. */
  leavesMatch: boolean
  onSeated: (intent: TableIntent, seat: { roomId: string; code: string }) => void
}

/** Sends the requests that create or join a table, and updates the flow with their results. */
export function useSeatRequest(options: Options) {
  const { socket, latestFlow, changeFlow, player, ownName, leavesMatch, onSeated } = options
  const [proposedCode, setProposedCode] = useState(generateTableCode)
  // A reply can arrive several renders after its request, so the async functions read the callback
  // and player data from here instead of from their own closure.
  const latestOptions = useRef({ onSeated, player, ownName, leavesMatch })
  latestOptions.current = { onSeated, player, ownName, leavesMatch }

  // While a table is being created its code is in `proposedCode`; other states keep it in `code`.
  // A state with neither gives false.
  const isRequested = useCallback(
    (roomId: string) => {
      const { current } = latestFlow
      return current.kind === 'creating'
        ? current.proposedCode === roomId
        : 'code' in current && current.code === roomId
    },
    [latestFlow],
  )
  const returnSeat = useSeatReturn(socket, isRequested)

  function fail(intent: TableIntent, code: string, outcome: Exclude<RequestOutcome, { kind: 'ok' }>) {
    // This check has to come before the general one for unanswered requests, which would end in an
    // error instead of waiting for the connection.
    if (outcome.kind === 'unanswered' && !socket.gameConnection.isConnected()) {
      // The request is sent again as soon as the connection is back. If the server has handled it already, the player gets
      // the same seat.
      changeFlow({ kind: 'awaiting_connection', intent, code })
      return
    }
    if (outcome.kind === 'unanswered') {
      changeFlow({ kind: 'error', intent, reason: "Game server didn't respond — please try again." })
      return
    }
    const reason = intent === 'create' ? createErrorMessage(outcome) : joinErrorMessage(outcome)
    const isTooQuick = outcome.reason === 'rateLimited'
    // Without a rate limit the spread adds nothing, so `cooldownUntilMs` stays absent. A refusal
    // at 10,000 ms sets it to 12,000.
    changeFlow({ kind: 'error', intent, reason, ...(isTooQuick && { cooldownUntilMs: Date.now() + COOLDOWN_MS }) })
  }

  function handleSeated(intent: TableIntent, code: string, reply: RoomReply) {
    // A reply without a room id means the table has the requested code as its id.
    const { roomId = code, reconnectToken, reconnectTokenExpiresAt } = reply
    const isHost = intent === 'create'
    const seat: Omit<StoredSeat, 'reconnectToken'> = {
      roomId,
      playerId: reply.playerId ?? (isHost ? 'P1' : 'P2'),
      reconnectTokenExpiresAt,
      isHost,
      displayName: latestOptions.current.player.displayName,
      ownName: latestOptions.current.ownName,
      tableCode: code,
    }
    leaveOtherTable(socket, roomId, latestOptions.current.leavesMatch)
    // Without a token nothing is stored, and a later `reset` cannot find this seat to give it
    // back.
    if (reconnectToken) saveLastPrivateRoom({ ...seat, reconnectToken })
    latestOptions.current.onSeated(intent, { roomId, code })
    // Comes last because this state starts the timer that opens the next page, and the seat should
    // be stored by then.
    changeFlow({ kind: isHost ? 'created' : 'joined', code, roomId })
  }

  /** Returns null if the player has cancelled the request. A seat that the player got nevertheless is given back. */
  async function requestSeat(frame: RoomRequest<'CREATE_ROOM' | 'JOIN_ROOM'>): Promise<RequestOutcome | null> {
    const outcome = await socket.request(frame, { onLateReply: returnSeat })
    const { current } = latestFlow
    // A cancelled flow has no matching id, and neither has one that has moved on to a newer
    // request.
    if ('requestId' in current && current.requestId === frame.requestId) return outcome
    if (outcome.kind === 'ok') returnSeat(outcome.reply)
    return null
  }

  async function sendCreate(code: string, attempt = 1): Promise<void> {
    const requestId = newRequestId('create')
    changeFlow({ kind: 'creating', requestId, proposedCode: code, attempt })
    const { player } = latestOptions.current
    const outcome = await requestSeat({ type: 'CREATE_ROOM', requestId, roomId: code, playerId: 'P1', ...player })
    if (!outcome) return
    const isTaken = outcome.kind === 'refused' && outcome.reason === 'roomExists'
    if (outcome.kind === 'ok') handleSeated('create', code, outcome.reply)
    else if (isTaken && attempt < TABLE_CODE_ATTEMPTS) {
      const freshCode = generateTableCode()
      setProposedCode(freshCode)
      // The new attempt gets its own request id and replaces the `creating` state.
      await sendCreate(freshCode, attempt + 1)
    } else fail('create', code, outcome)
  }

  async function sendJoin(code: string): Promise<void> {
    const requestId = newRequestId('join')
    changeFlow({ kind: 'joining', requestId, code })
    const { player } = latestOptions.current
    const outcome = await requestSeat({ type: 'JOIN_ROOM', requestId, roomId: code, ...player, page: socket.page })
    // A null outcome matches neither branch, so the state that replaced this request stays
    // untouched.
    if (outcome?.kind === 'ok') handleSeated('join', code, outcome.reply)
    else if (outcome) fail('join', code, outcome)
  }

  return { proposedCode, sendCreate, sendJoin, returnSeat }
}
