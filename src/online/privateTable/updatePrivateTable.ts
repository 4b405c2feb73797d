import type { SeatId } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { RoomReply, ServerError } from '../../engine/wire/serverFrames'
import {
  ACCOUNT_UNCONFIRMED_TEXT,
  createErrorMessage,
  enterErrorMessage,
  isTableGone,
  joinErrorMessage,
} from '../room/errorTexts'
import type { ReservedTable } from '../room/useReservedSeat'
import type { RequestOutcome } from '../socket/request'
import { decideOnSeat, type OwnTable } from './ownTableRules'
import {
  canCreate,
  canJoin,
  createsTable,
  type Destination,
  hasFailed,
  IDLE,
  isFromLink,
  type NewSeat,
  newSeatRequest,
  type PrivateTableFlowState,
  type PrivateTableState,
  type SeatRequest,
} from './privateTableState'

const CONNECTION_TIMEOUT_MS = 8000
const COOLDOWN_MS = 2000
const TABLE_CODE_ATTEMPTS = 3
/** After this many lost replies, the page no longer repeats a request by itself. */
const MAX_LOST_REPLIES = 3
/**
 * The time between taking a seat and opening the next page. The server usually reports meanwhile whether the match has
 * started, and the page is that of the match or the waiting room.
 */
const REDIRECT_MS = 250
/**
 * The delay before the waiting room of a rematch opens. The match usually starts earlier, and the table opens instead.
 */
const REMATCH_WAIT_MS = 4000

const CONNECTION_UNAVAILABLE_TEXT = 'Game server unavailable — please check your connection and try again.'
const NO_REPLY_TEXT = "Game server didn't respond — please try again."

export type PrivateTableEvent =
  /** `shownTable` is the player's own table as the page shows it. The report may be old or missing. */
  | { kind: 'create'; shownTable: ReservedTable }
  | { kind: 'join'; code: string; shownTable: ReservedTable }
  /** The player joins the table whose waiting room is open. `isAutomatic` is true if the page does so by itself. */
  | { kind: 'enter'; code: string; preferredSeat?: SeatId; shownTable: ReservedTable; isAutomatic?: boolean }
  /** The player agrees to leave the table at which they have a seat. */
  | { kind: 'leave-own-table' }
  | { kind: 'try-again' }
  /** The player cancels the request, or closes a message. */
  | { kind: 'dismiss' }
  /** The player sees the page. Its link is followed only now. */
  | { kind: 'view' }
  | { kind: 'connection'; isConnected: boolean }
  | { kind: 'account'; account: PrivateTableState['account'] }
  /** The server's report on the player's own table. It is `unknown` if the server has not replied. */
  | { kind: 'own-table'; ownTable: ReservedTable }
  | { kind: 'reply'; requestId: string; code: string; outcome: RequestOutcome }
  | { kind: 'snapshot'; table: RoomPublicSnapshot }
  /** The time limit of the present state has passed. */
  | { kind: 'time-up' }

export type PrivateTableEffect =
  | { kind: 'reconnect' }
  | { kind: 'check-own-table' }
  | { kind: 'request-seat'; request: SeatRequest; requestId: string }
  /** Stores the seat that the player got, and leaves the previous table. */
  | { kind: 'store-seat'; request: SeatRequest; reply: RoomReply }
  /** Leaves a table that the player has not chosen. In a match that has begun, a bot takes over, at no cost. */
  | { kind: 'give-back-seat'; seat: NewSeat }
  /** Leaves the seat reserved, but no longer uses it on this page. */
  | { kind: 'release-seat' }
  /** Invites the friend to the table at which the player already has a seat. */
  | { kind: 'invite-friend'; roomId: string }
  /** Shows a message on the next page. */
  | { kind: 'notify'; text: string }
  | { kind: 'open-page'; roomId: string; hasMatch: boolean }

export type UpdateContext = {
  nowMs: number
  newCode: () => string
  newRequestId: (prefix: string) => string
}

type Update = { readonly state: PrivateTableState; readonly effects: readonly PrivateTableEffect[] }

const changeFlow = (
  state: PrivateTableState,
  flow: PrivateTableFlowState,
  ...effects: PrivateTableEffect[]
): Update => ({ state: { ...state, flow }, effects })

/** Applies another step to the state of an update. The result has the effects of both. */
function continueWith(update: Update, next: (state: PrivateTableState) => Update): Update {
  const { state, effects } = next(update.state)
  return { state, effects: [...update.effects, ...effects] }
}

/** Applies an event to the creation or joining of a table. Returns the new state and the effects to run. */
export function updatePrivateTable(state: PrivateTableState, event: PrivateTableEvent, context: UpdateContext): Update {
  const { flow } = state
  const unchanged: Update = { state, effects: [] }
  switch (event.kind) {
    case 'create':
      return canCreate(flow)
        ? replaceRequest(state, newSeatRequest('create', state.proposedCode), event.shownTable, context)
        : unchanged
    case 'join':
      return canJoin(flow)
        ? replaceRequest(state, newSeatRequest('join', event.code), event.shownTable, context)
        : unchanged
    case 'enter': {
      const { preferredSeat, isAutomatic = false } = event
      const request = { ...newSeatRequest('enter', event.code), preferredSeat, isAutomatic }
      return canJoin(flow) ? replaceRequest(state, request, event.shownTable, context) : unchanged
    }
    case 'leave-own-table':
      return flow.kind === 'leaves_table'
        ? startRequest(state, { ...flow.request, leaves: flow.ownTable, isAutomatic: false }, context)
        : unchanged
    case 'try-again':
      if (flow.kind === 'connection_unavailable' && !isFromLink(flow.request))
        return changeFlow(state, IDLE, { kind: 'reconnect' })
      return flow.kind === 'connection_unavailable' || (flow.kind === 'error' && flow.untilMs === null)
        ? startRequest(state, { ...flow.request, lostReplies: 0, isAutomatic: false }, context)
        : unchanged
    case 'dismiss':
      return cancelRequest(state, context)
    case 'view':
      return flow.kind === 'awaiting_view' ? startRequest(state, flow.request, context) : unchanged
    case 'connection':
      return event.isConnected === state.isConnected
        ? unchanged
        : handleConnection({ ...state, isConnected: event.isConnected }, context)
    case 'account': {
      const next = { ...state, account: event.account }
      return flow.kind === 'awaiting_account' ? startRequest(next, flow.request, context) : { state: next, effects: [] }
    }
    case 'own-table':
      if (flow.kind !== 'checking_own_table') return unchanged
      return event.ownTable.kind === 'unknown'
        ? handleLostReply(state, flow.request, context)
        : decideOnRequest(state, flow.request, event.ownTable, context)
    case 'reply':
      return event.outcome.kind === 'ok'
        ? handleSeat(state, event, event.outcome.reply, context)
        : handleFailure(state, event.requestId, event.outcome, context)
    case 'snapshot':
      return handleSnapshot(state, event.table, context)
    case 'time-up':
      return handleTimeUp(state, context)
  }
}

/**
 * Starts a request of the player. The seat of the previous request is given back, unless the new one is for the same
 * table and gets that seat.
 */
function replaceRequest(
  state: PrivateTableState,
  request: SeatRequest,
  shownTable: ReservedTable,
  context: UpdateContext,
): Update {
  const { flow } = state
  if (hasFailed(flow) && 'request' in flow && flow.request.code === request.code)
    return startRequest(state, { ...request, isSeatPossible: flow.request.isSeatPossible }, context, shownTable)
  return continueWith(cancelRequest(state, context), (next) => startRequest(next, request, context, shownTable))
}

/** Requests a seat as soon as everything is ready for it. */
function startRequest(
  state: PrivateTableState,
  request: SeatRequest,
  context: UpdateContext,
  shownTable: ReservedTable = { kind: 'unknown' },
): Update {
  const untilMs = context.nowMs + CONNECTION_TIMEOUT_MS
  if (!state.isConnected)
    return changeFlow(state, { kind: 'awaiting_connection', request, untilMs }, { kind: 'reconnect' })
  if (state.account !== 'known')
    return changeFlow(state, {
      kind: 'awaiting_account',
      request,
      untilMs: state.account === 'blocked' ? null : untilMs,
    })
  if (state.cancelled) return changeFlow(state, { kind: 'awaiting_cancellation', request, untilMs })
  // The question whether to leave the own table needs no new report: the table is checked when the player has agreed.
  const isQuestion = decideOnSeat(request.purpose, shownTable) === 'confirm'
  return decideOnRequest(state, request, isQuestion ? shownTable : { kind: 'unknown' }, context)
}

/** True if the player has agreed to leave this table in its present state. A match may have begun in the meantime. */
const agreesToLeave = ({ leaves }: SeatRequest, ownTable: OwnTable) =>
  leaves?.roomId === ownTable.roomId && (leaves.kind === 'playing' || ownTable.kind === 'waiting')

/** Decides what happens to a request, as far as the player's present table is known. */
function decideOnRequest(
  state: PrivateTableState,
  request: SeatRequest,
  reservedTable: ReservedTable,
  context: UpdateContext,
): Update {
  const { code, purpose } = request
  const isWaiting = reservedTable.kind === 'waiting'
  const returnTo = (roomId: string, ...effects: PrivateTableEffect[]) =>
    returnToTable(state, request, { roomId, destination: isWaiting ? 'waiting-room' : 'table' }, context, ...effects)
  if (!createsTable(request) && 'roomId' in reservedTable && reservedTable.roomId === code)
    // In the waiting room, the server has to assign the seat to this page.
    return purpose === 'enter' ? requestSeat(state, request, 1, context) : returnTo(code)

  const ownTable = isWaiting || reservedTable.kind === 'playing' ? reservedTable : null
  const decision = decideOnSeat(purpose, reservedTable)
  if (decision === 'check')
    return changeFlow(state, { kind: 'checking_own_table', request }, { kind: 'check-own-table' })
  if (!ownTable || decision === 'request' || (decision === 'confirm' && agreesToLeave(request, ownTable)))
    return requestSeat(state, { ...request, leaves: ownTable }, 1, context)
  if (decision === 'confirm') return changeFlow(state, { kind: 'leaves_table', request, ownTable })
  if (decision === 'invite') return returnTo(ownTable.roomId, { kind: 'invite-friend', roomId: ownTable.roomId })
  const reason = isWaiting ? 'All seats at your table are taken' : 'The match at your table has begun'
  return changeFlow(state, {
    kind: 'not_invited',
    reason: `${reason}. Create & Open starts another table and calls your friend there.`,
  })
}

/** Opens the page of a table at which the player already has a seat. */
function returnToTable(
  state: PrivateTableState,
  request: SeatRequest,
  table: { roomId: string; destination: Destination },
  context: UpdateContext,
  ...effects: PrivateTableEffect[]
): Update {
  const untilMs = context.nowMs + REDIRECT_MS
  return changeFlow(state, { kind: 'joined', request, ...table, seat: null, untilMs }, ...effects)
}

function requestSeat(state: PrivateTableState, request: SeatRequest, attempt: number, context: UpdateContext): Update {
  const isCreating = createsTable(request)
  const requestId = context.newRequestId(isCreating ? 'create' : 'join')
  return changeFlow(
    state,
    { kind: isCreating ? 'creating' : 'joining', request, requestId, attempt },
    { kind: 'request-seat', request, requestId },
  )
}

/** Returns to the empty page. The seat that the player got, or may still get, is given back. */
function cancelRequest(state: PrivateTableState, context: UpdateContext): Update {
  const { flow, isConnected } = state
  const idle = changeFlow(state, IDLE)
  if (flow.kind === 'creating' || flow.kind === 'joining') {
    const cancelled = { code: flow.request.code, requestId: flow.requestId }
    return changeFlow({ ...state, cancelled }, IDLE)
  }
  if (flow.kind === 'created' || flow.kind === 'joined') {
    // The next page is already opening.
    if (flow.untilMs === null) return { state, effects: [] }
    // A seat that the player had before stays reserved.
    return flow.seat ? changeFlow(state, IDLE, { kind: 'give-back-seat', seat: flow.seat }) : idle
  }
  if (!('request' in flow) || !flow.request.isSeatPossible) return idle
  const cancelled = { code: flow.request.code, requestId: '' }
  const next = changeFlow({ ...state, cancelled }, IDLE)
  return isConnected ? continueWith(next, (idleState) => findCancelledSeat(idleState, context)) : next
}

/** Continues a request that has waited until the seat of a cancelled request was given back. */
function endCancellation(state: PrivateTableState, context: UpdateContext): Update {
  const next = { ...state, cancelled: null }
  return next.flow.kind === 'awaiting_cancellation'
    ? startRequest(next, next.flow.request, context)
    : { state: next, effects: [] }
}

/** Requests the seat of a cancelled request once more, because the server may have assigned it to a lost connection. */
function findCancelledSeat(state: PrivateTableState, context: UpdateContext): Update {
  const { cancelled } = state
  if (!cancelled) return { state, effects: [] }
  const requestId = context.newRequestId('join')
  return {
    state: { ...state, cancelled: { ...cancelled, requestId } },
    effects: [{ kind: 'request-seat', request: newSeatRequest('join', cancelled.code), requestId }],
  }
}

function handleConnection(state: PrivateTableState, context: UpdateContext): Update {
  const { flow, isConnected } = state
  if (!isConnected)
    return flow.kind === 'awaiting_account' || flow.kind === 'awaiting_cancellation'
      ? startRequest(state, flow.request, context)
      : { state, effects: [] }
  return continueWith(findCancelledSeat(state, context), (next) => {
    if (flow.kind === 'awaiting_connection') return startRequest(next, flow.request, context)
    if (flow.kind !== 'connection_unavailable') return { state: next, effects: [] }
    // After a tap the player may have changed their mind.
    return isFromLink(flow.request)
      ? startRequest(next, { ...flow.request, isAutomatic: true }, context)
      : changeFlow(next, IDLE)
  })
}

/** Repeats a request whose reply was lost with the connection. If the server has handled it, it returns the same seat. */
function handleLostReply(state: PrivateTableState, lostRequest: SeatRequest, context: UpdateContext): Update {
  const request = { ...lostRequest, lostReplies: lostRequest.lostReplies + 1 }
  return state.isConnected || request.lostReplies >= MAX_LOST_REPLIES
    ? changeFlow(state, { kind: 'error', request, reason: NO_REPLY_TEXT, untilMs: null })
    : startRequest(state, request, context)
}

/** Handles a seat that the server has confirmed, possibly after the player was told that it did not respond. */
function handleSeat(
  state: PrivateTableState,
  { code, requestId }: Extract<PrivateTableEvent, { kind: 'reply' }>,
  reply: RoomReply,
  context: UpdateContext,
): Update {
  const { flow, cancelled } = state
  const { roomId = code, reconnectToken = '' } = reply
  const isWanted = 'request' in flow && flow.request.code === code
  if (isWanted && (flow.kind === 'created' || flow.kind === 'joined')) return { state, effects: [] }
  const isCreated = 'request' in flow && createsTable(flow.request)
  // If a friend has just come to the player's own table, the server returns that seat, which may be on another device.
  const isOwnTable = roomId !== code.toUpperCase()
  const seat = { roomId, playerId: reply.playerId ?? (isCreated ? 'P1' : 'P2'), reconnectToken }
  if (!isWanted || (flow.kind !== 'creating' && flow.kind !== 'joining' && flow.kind !== 'error')) {
    const update: Update = {
      state,
      effects: [isOwnTable ? { kind: 'release-seat' } : { kind: 'give-back-seat', seat }],
    }
    return cancelled?.requestId === requestId ? continueWith(update, (next) => endCancellation(next, context)) : update
  }
  const storeSeat: PrivateTableEffect = { kind: 'store-seat', request: flow.request, reply }
  if (isOwnTable) {
    const table = { roomId, destination: 'waiting-room' } as const
    const notice: PrivateTableEffect = {
      kind: 'notify',
      text: 'Somebody has just come to your table.',
    }
    return returnToTable(state, flow.request, table, context, storeSeat, notice)
  }
  // The player is already on the page of the table.
  if (flow.request.purpose === 'enter' && roomId === code) return changeFlow(state, IDLE, storeSeat)
  return changeFlow(
    state,
    {
      kind: isCreated ? 'created' : 'joined',
      request: flow.request,
      roomId,
      seat,
      destination: null,
      untilMs: context.nowMs + REDIRECT_MS,
    },
    storeSeat,
  )
}

function errorTextFor({ purpose }: SeatRequest, error: ServerError): string {
  if (purpose === 'create' || purpose === 'invite') return createErrorMessage(error)
  return purpose === 'enter' ? enterErrorMessage(error) : joinErrorMessage(error)
}

function handleFailure(
  state: PrivateTableState,
  requestId: string,
  outcome: Exclude<RequestOutcome, { kind: 'ok' }>,
  context: UpdateContext,
): Update {
  const { flow, cancelled, isConnected } = state
  if (cancelled?.requestId === requestId)
    return outcome.kind === 'unanswered' && !isConnected ? { state, effects: [] } : endCancellation(state, context)
  if ((flow.kind !== 'creating' && flow.kind !== 'joining') || flow.requestId !== requestId)
    return { state, effects: [] }
  const { request, attempt } = flow
  if (outcome.kind === 'unanswered') return handleLostReply(state, { ...request, isSeatPossible: true }, context)
  if (flow.kind === 'creating' && outcome.reason === 'roomExists' && attempt < TABLE_CODE_ATTEMPTS) {
    const proposedCode = context.newCode()
    return requestSeat({ ...state, proposedCode }, { ...request, code: proposedCode }, attempt + 1, context)
  }
  // A match that has just started has no free seats, but the server can still return the player's own one.
  if (request.preferredSeat && (outcome.reason === 'seatTaken' || outcome.reason === 'joinAfterStart'))
    return requestSeat(state, { ...request, preferredSeat: undefined }, attempt + 1, context)
  return changeFlow(state, {
    kind: 'error',
    request: { ...request, isSeatPossible: false },
    reason: errorTextFor(request, outcome),
    // Hosts can send the code before they create the table, so an unknown code may be valid a little later.
    isTableOver: isTableGone(outcome) && outcome.reason !== 'roomNotFound',
    untilMs: outcome.reason === 'rateLimited' ? context.nowMs + COOLDOWN_MS : null,
  })
}

/** Returns the page that shows this table. After a match, that is the table with its result and the vote on a rematch. */
function destinationOf({ phase, abandoned, awaits }: RoomPublicSnapshot): Destination {
  if (phase !== 'LOBBY' && !abandoned) return 'table'
  return awaits ? 'rematch' : 'waiting-room'
}

function handleSnapshot(state: PrivateTableState, table: RoomPublicSnapshot, context: UpdateContext): Update {
  const { flow } = state
  const destination = destinationOf(table)
  const isOpening = (flow.kind === 'created' || flow.kind === 'joined') && flow.untilMs !== null
  if (!isOpening || flow.roomId !== table.roomId || flow.destination === destination) return { state, effects: [] }
  const next = { ...flow, destination }
  // The other players of a rematch are already waiting.
  if (flow.request.purpose === 'rematch' && destination === 'table') return openPage(state, next)
  const delayMs = destination === 'rematch' ? REMATCH_WAIT_MS : REDIRECT_MS
  return changeFlow(state, { ...next, untilMs: context.nowMs + delayMs })
}

function openPage(
  state: PrivateTableState,
  flow: Extract<PrivateTableFlowState, { kind: 'created' | 'joined' }>,
): Update {
  const { roomId, destination } = flow
  return changeFlow(state, { ...flow, untilMs: null }, { kind: 'open-page', roomId, hasMatch: destination === 'table' })
}

function handleTimeUp(state: PrivateTableState, context: UpdateContext): Update {
  const { flow } = state
  switch (flow.kind) {
    case 'awaiting_connection':
      return changeFlow(state, {
        kind: 'connection_unavailable',
        request: flow.request,
        reason: CONNECTION_UNAVAILABLE_TEXT,
      })
    case 'awaiting_account':
      return changeFlow(state, {
        kind: 'error',
        request: flow.request,
        reason: ACCOUNT_UNCONFIRMED_TEXT,
        untilMs: null,
      })
    case 'created':
    case 'joined':
      return openPage(state, flow)
    case 'awaiting_cancellation':
      return endCancellation(state, context)
    case 'error':
      return changeFlow(state, { ...flow, untilMs: null })
    default:
      return { state, effects: [] }
  }
}
