import type { SeatId } from '../../engine/rules/seats'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomReply } from '../../engine/wire/serverFrames'
import { createStore } from '../../shell/hooks/store'
import { generateTableCode } from '../invites/joinCode'
import { findOwnTable } from '../room/findOwnTable'
import { leaveOtherTable } from '../room/leaveOtherTable'
import { showOnNextPage } from '../room/nextPageNotice'
import {
  clearLastPrivateRoom,
  readLastPrivateRoom,
  type StoredSeat,
  saveLastPrivateRoom,
} from '../room/privateRoomSession'
import type { ReservedTable } from '../room/useReservedSeat'
import type { GameConnection } from '../socket/gameConnection'
import type { RequestOutcome } from '../socket/request'
import { createsTable, IDLE, newSeatRequest, type PrivateTableState, type SeatRequest } from './privateTableState'
import { type PrivateTableEffect, type PrivateTableEvent, updatePrivateTable } from './updatePrivateTable'
import type { JoiningPlayer } from './useJoiningPlayer'

/**
 * The connection counts as dead if the server does not respond to a ping within this time. Some proxies drop connections
 * that were idle for minutes without closing them. In a full network or on a train, responses can take five seconds.
 */
const PING_TIMEOUT_MS = 7000

const UNKNOWN_TABLE: ReservedTable = { kind: 'unknown' }

/** What the player has opened the page for. */
export type TableLink =
  { readonly purpose: 'invite' } | { readonly purpose: 'invitation' | 'rematch'; readonly code: string }

export type PrivateTableActions = {
  /** Called when the player gets a new seat, but not when the player returns to a previous one. */
  onSeated: (seat: StoredSeat) => void
  /** Invites the friend to the table at which the player already waits. */
  onInviteToTable?: (roomId: string) => void
  onOpenPage?: (roomId: string, hasMatch: boolean) => void
}

/** The player's way to a private table, independent of React. It lives as long as the page. */
export function createPrivateTable(connection: GameConnection, link: TableLink | null, actions: PrivateTableActions) {
  /** The table at which the player had a seat when the page was opened. */
  const firstRoomId = readLastPrivateRoom()?.roomId
  const proposedCode = generateTableCode()
  const linkedCode = link?.purpose === 'invite' ? proposedCode : link?.code
  const store = createStore<PrivateTableState>({
    flow: link && linkedCode ? { kind: 'awaiting_view', request: newSeatRequest(link.purpose, linkedCode) } : IDLE,
    proposedCode,
    isConnected: false,
    account: 'unknown',
    cancelled: null,
  })
  let player: JoiningPlayer & { ownName: string } = { displayName: '', guestId: '', ownName: '' }
  let timer: ReturnType<typeof setTimeout> | undefined
  let isStarted = false

  function dispatch(event: PrivateTableEvent): void {
    if (!isStarted) return
    const context = { nowMs: performance.now(), newCode: generateTableCode, newRequestId }
    const { state, effects } = updatePrivateTable(store.read(), event, context)
    store.write(state)
    startTimer()
    for (const effect of effects) run(effect)
  }

  function startTimer(): void {
    clearTimeout(timer)
    const { flow } = store.read()
    if (!('untilMs' in flow) || flow.untilMs === null) return
    timer = setTimeout(dispatch, flow.untilMs - performance.now(), { kind: 'time-up' })
  }

  function run(effect: PrivateTableEffect): void {
    switch (effect.kind) {
      case 'reconnect':
        connection.retry()
        break
      case 'check-own-table':
        void checkOwnTable()
        break
      case 'request-seat':
        void requestSeat(effect.request, effect.requestId)
        break
      case 'store-seat':
        storeSeat(effect.request, effect.reply)
        break
      case 'give-back-seat': {
        void connection.sendQueued({ type: 'LEAVE_ROOM', requestId: newRequestId('leave'), ...effect.seat })
        if (readLastPrivateRoom(effect.seat.roomId)) clearLastPrivateRoom()
        break
      }
      case 'release-seat':
        // The server keeps the seat of a player whose connection has closed.
        connection.handleOffline()
        connection.handleOnline()
        break
      case 'invite-friend':
        actions.onInviteToTable?.(effect.roomId)
        break
      case 'notify':
        showOnNextPage(effect.text)
        break
      case 'open-page':
        if (!effect.hasMatch && connection.hasSeatAt(effect.roomId)) connection.handOver()
        actions.onOpenPage?.(effect.roomId, effect.hasMatch)
        break
    }
  }

  async function checkOwnTable(): Promise<void> {
    // Most players have no other table. The page then continues at once, without showing that it has checked.
    if (!readLastPrivateRoom()) {
      dispatch({ kind: 'own-table', ownTable: { kind: 'none' } })
      return
    }
    connection.pingServer(PING_TIMEOUT_MS)
    dispatch({ kind: 'own-table', ownTable: await findOwnTable(connection) })
  }

  /** Returns the seat that the player leaves if the request succeeds. */
  function ownSeatFor({ code }: SeatRequest) {
    const storedSeat = readLastPrivateRoom()
    if (!storedSeat || storedSeat.roomId === code) return undefined
    const { roomId, reconnectToken } = storedSeat
    return { roomId, reconnectToken, isLeaving: roomId === firstRoomId && document.visibilityState === 'visible' }
  }

  async function requestSeat(request: SeatRequest, requestId: string): Promise<void> {
    const { code, preferredSeat: playerId } = request
    const { ownName: _, ...identity } = player
    const returns = request.isAutomatic || undefined
    const device = { page: connection.page, returns, ownSeat: ownSeatFor(request) }
    function report(outcome: RequestOutcome): void {
      dispatch({ kind: 'reply', requestId, code, outcome })
      // The state of the table may have been received already.
      const { lastPublicSnapshot: table } = connection.state()
      if (table) dispatch({ kind: 'snapshot', table })
    }
    connection.pingServer(PING_TIMEOUT_MS)
    const outcome = await connection.request(
      createsTable(request)
        ? { type: 'CREATE_ROOM', requestId, roomId: code, playerId: 'P1', ...identity, ...device }
        : { type: 'JOIN_ROOM', requestId, roomId: code, playerId, ...identity, ...device },
      { onLateReply: (reply) => report({ kind: 'ok', reply }) },
    )
    report(outcome)
  }

  function storeSeat(request: SeatRequest, reply: RoomReply): void {
    const { code, leaves } = request
    const { roomId = code, reconnectToken = '', reconnectTokenExpiresAt } = reply
    // If somebody has come to the player's own table, the server returns that seat.
    const ownSeat = readLastPrivateRoom(roomId)
    const isHost = ownSeat?.isHost ?? createsTable(request)
    const { displayName, ownName } = player
    const playerId = reply.playerId ?? (isHost ? 'P1' : (request.preferredSeat ?? 'P2'))
    const seat = { roomId, playerId, reconnectToken, reconnectTokenExpiresAt }
    const storedSeat = { ...seat, isHost, displayName, ownName, tableCode: roomId }
    leaveOtherTable(connection, roomId, leaves?.kind === 'playing' ? leaves.roomId : null)
    if (reconnectToken) saveLastPrivateRoom(storedSeat)
    connection.rememberSeat(roomId)
    if (!ownSeat) actions.onSeated(storedSeat)
  }

  const reportConnection = () => dispatch({ kind: 'connection', isConnected: connection.isConnected() })

  return {
    read: store.read,
    subscribe: store.subscribe,
    /** Starts to work on requests. Returns the function that stops it when the page is left. */
    start(): () => void {
      isStarted = true
      const stops = [
        connection.subscribe(reportConnection),
        connection.onFrame(({ reply, publicSnapshot: table }) => {
          // A reply may contain the state of another table.
          if (table && !reply) dispatch({ kind: 'snapshot', table })
        }),
      ]
      reportConnection()
      startTimer()
      return () => {
        isStarted = false
        clearTimeout(timer)
        for (const stop of stops) stop()
      }
    },
    setPlayer(account: PrivateTableState['account'], nextPlayer: typeof player): void {
      player = nextPlayer
      dispatch({ kind: 'account', account })
    },
    /** Called as soon as the player sees the page. */
    view: () => dispatch({ kind: 'view' }),
    create: (shownTable = UNKNOWN_TABLE) => dispatch({ kind: 'create', shownTable }),
    join: (code: string, shownTable = UNKNOWN_TABLE) => dispatch({ kind: 'join', code, shownTable }),
    /** Joins the table whose waiting room is open. */
    enter: (code: string, preferredSeat: SeatId | undefined, shownTable: ReservedTable, isAutomatic = false) =>
      dispatch({ kind: 'enter', code, preferredSeat, shownTable, isAutomatic }),
    leaveOwnTable: () => dispatch({ kind: 'leave-own-table' }),
    tryAgain: () => dispatch({ kind: 'try-again' }),
    dismiss: () => dispatch({ kind: 'dismiss' }),
  }
}
