import { expect, it } from 'vitest'
import type { ErrorCode } from '../../engine/wire/errorCodes'
import type { ROOM_PHASE } from '../../engine/wire/roomSnapshots'
import type { ReservedTable } from '../room/useReservedSeat'
import { IDLE, newSeatRequest, type PrivateTableFlowState, type PrivateTableState } from './privateTableState'
import { type PrivateTableEffect, type PrivateTableEvent, updatePrivateTable } from './updatePrivateTable'

/** The room codes of the player's table, and of the tables of two friends. */
const [OWN, ANN, BOB] = ['OWN111', 'ANN222', 'BOB333']
const NO_TABLE: ReservedTable = { kind: 'none' }
const WAITING: ReservedTable = { kind: 'waiting', roomId: OWN, isFull: false, isAlone: false }
const PLAYING: ReservedTable = { kind: 'playing', roomId: OWN }

const CONNECTED: PrivateTableState = {
  flow: IDLE,
  proposedCode: 'NEW444',
  isConnected: true,
  account: 'known',
  cancelled: null,
}

const create = (shownTable: ReservedTable = NO_TABLE): PrivateTableEvent => ({ kind: 'create', shownTable })
const join = (code: string): PrivateTableEvent => ({ kind: 'join', code, shownTable: { kind: 'unknown' } })
const enter = (code: string): PrivateTableEvent => ({
  kind: 'enter',
  code,
  preferredSeat: 'P4',
  shownTable: { kind: 'unknown' },
})
const owns = (ownTable: ReservedTable): PrivateTableEvent => ({ kind: 'own-table', ownTable })
const connection = (isConnected: boolean): PrivateTableEvent => ({ kind: 'connection', isConnected })
const [leave, cancel, tryAgain, timeUp] = (['leave-own-table', 'dismiss', 'try-again', 'time-up'] as const).map(
  (kind): PrivateTableEvent => ({ kind }),
)
const seat = (requestId: string, code: string, roomId = code): PrivateTableEvent => ({
  kind: 'reply',
  requestId,
  code,
  outcome: { kind: 'ok', reply: { type: 'OK', requestId, roomId, playerId: 'P3', reconnectToken: 'token' } },
})
const noReply = (requestId: string, code: string): PrivateTableEvent => ({
  kind: 'reply',
  requestId,
  code,
  outcome: { kind: 'unanswered' },
})
const refusal = (requestId: string, code: string, reason: ErrorCode): PrivateTableEvent => ({
  kind: 'reply',
  requestId,
  code,
  outcome: { kind: 'refused', reason },
})
const table = (roomId: string, phase: ROOM_PHASE = 'LOBBY'): PrivateTableEvent => ({
  kind: 'snapshot',
  table: { roomId, phase, hostPlayerId: 'P1', revision: 1, handNumber: 0, players: [] },
})

function describeEffect(effect: PrivateTableEffect): string {
  switch (effect.kind) {
    case 'request-seat':
      return [effect.requestId, effect.request.code, effect.request.preferredSeat, effect.request.isAutomatic && 'auto']
        .filter(Boolean)
        .join(' ')
    case 'store-seat':
      return `store ${effect.request.code}, leave ${effect.request.leaves?.roomId ?? 'nothing'}`
    case 'give-back-seat':
      return `give back ${effect.seat.playerId} at ${effect.seat.roomId}`
    case 'open-page':
      return `open ${effect.roomId}`
    default:
      return effect.kind
  }
}

/** The effects are those of all events together. Requests are numbered in the order in which they are sent. */
type Case = readonly [
  name: string,
  events: readonly PrivateTableEvent[],
  flow: PrivateTableFlowState['kind'],
  effects: readonly string[],
]

const CASES: readonly Case[] = [
  [
    'joins a friend without a question, and leaves the waiting room for it',
    [join(ANN), owns(WAITING), seat('join-1', ANN), table(ANN), timeUp],
    'joined',
    ['check-own-table', `join-1 ${ANN}`, `store ${ANN}, leave ${OWN}`, `open ${ANN}`],
  ],
  [
    'returns to the own waiting room if a friend has come there, and keeps the seat if the player then cancels',
    [join(ANN), owns(WAITING), seat('join-1', ANN, OWN), cancel],
    'idle',
    ['check-own-table', `join-1 ${ANN}`, `store ${ANN}, leave ${OWN}`, 'notify'],
  ],
  [
    'keeps the seat at the own table if the player has cancelled before the server returns it',
    [join(ANN), owns(WAITING), cancel, seat('join-1', ANN, OWN)],
    'idle',
    ['check-own-table', `join-1 ${ANN}`, 'release-seat'],
  ],
  ['asks before a running match is left', [join(ANN), owns(PLAYING)], 'leaves_table', ['check-own-table']],
  [
    'asks again if the match has begun since the player agreed to leave the waiting room',
    [create(WAITING), leave, owns(PLAYING)],
    'leaves_table',
    ['check-own-table'],
  ],
  [
    'asks again before it leaves another match than the one that the player has agreed to leave',
    [join(ANN), owns(PLAYING), leave, owns({ kind: 'playing', roomId: BOB })],
    'leaves_table',
    ['check-own-table', 'check-own-table'],
  ],
  [
    'gives back the seat of a cancelled request before it requests another one',
    [join(ANN), owns(NO_TABLE), cancel, join(BOB), seat('join-1', ANN), table(ANN), owns(NO_TABLE)],
    'joining',
    ['check-own-table', `join-1 ${ANN}`, `give back P3 at ${ANN}`, 'check-own-table', `join-2 ${BOB}`],
  ],
  [
    'does not take a seat that is confirmed too late for the one that the player wants now',
    [join(ANN), owns(NO_TABLE), cancel, join(BOB), timeUp, owns(NO_TABLE), seat('join-1', ANN), table(ANN)],
    'joining',
    ['check-own-table', `join-1 ${ANN}`, 'check-own-table', `join-2 ${BOB}`, `give back P3 at ${ANN}`],
  ],
  [
    'does not take an error of a cancelled request for the result of the present one',
    [join(ANN), owns(NO_TABLE), cancel, join(BOB), timeUp, owns(NO_TABLE), refusal('join-1', ANN, 'roomFull')],
    'joining',
    ['check-own-table', `join-1 ${ANN}`, 'check-own-table', `join-2 ${BOB}`],
  ],
  [
    'finds the seat of a cancelled request again after the connection was lost, and gives it back',
    [
      join(ANN),
      owns(NO_TABLE),
      cancel,
      connection(false),
      noReply('join-1', ANN),
      connection(true),
      seat('join-2', ANN),
      table(ANN),
    ],
    'idle',
    ['check-own-table', `join-1 ${ANN}`, `join-2 ${ANN}`, `give back P3 at ${ANN}`],
  ],
  [
    'gives back a seat whose reply was lost when the player creates a table instead',
    [join(ANN), owns(NO_TABLE), noReply('join-1', ANN), create(), seat('join-2', ANN), table(ANN), owns(NO_TABLE)],
    'creating',
    [
      'check-own-table',
      `join-1 ${ANN}`,
      `join-2 ${ANN}`,
      `give back P3 at ${ANN}`,
      'check-own-table',
      'create-3 NEW444',
    ],
  ],
  [
    'gives back the seat if the player cancels before the next page opens',
    [join(ANN), owns(NO_TABLE), seat('join-1', ANN), table(ANN), cancel, timeUp],
    'idle',
    ['check-own-table', `join-1 ${ANN}`, `store ${ANN}, leave nothing`, `give back P3 at ${ANN}`],
  ],
  [
    'keeps the seat that the player had before if the player cancels',
    [join(OWN), owns(WAITING), cancel, timeUp],
    'idle',
    ['check-own-table'],
  ],
  [
    'repeats a request whose reply was lost with the connection, until three replies were lost',
    [
      join(ANN),
      owns(NO_TABLE),
      ...['join-1', 'join-2', 'join-3'].flatMap((requestId) => [
        connection(false),
        noReply(requestId, ANN),
        connection(true),
        owns(NO_TABLE),
      ]),
    ],
    'error',
    [
      'check-own-table',
      `join-1 ${ANN}`,
      ...[2, 3].flatMap((attempt) => ['reconnect', 'check-own-table', `join-${attempt} ${ANN}`]),
    ],
  ],
  [
    'keeps a seat that is confirmed after the page has reported an error',
    [join(ANN), owns(NO_TABLE), noReply('join-1', ANN), seat('join-1', ANN)],
    'joined',
    ['check-own-table', `join-1 ${ANN}`, `store ${ANN}, leave nothing`],
  ],
  [
    'checks the own table again before it repeats a request that has failed',
    [join(ANN), owns(NO_TABLE), refusal('join-1', ANN, 'roomFull'), tryAgain, owns(PLAYING)],
    'leaves_table',
    ['check-own-table', `join-1 ${ANN}`, 'check-own-table'],
  ],
  [
    'creates a table under another code if the first one is taken',
    [create(), owns(NO_TABLE), refusal('create-1', 'NEW444', 'roomExists'), seat('create-2', 'NEW555')],
    'created',
    ['check-own-table', 'create-1 NEW444', 'create-2 NEW555', 'store NEW555, leave nothing'],
  ],
  [
    'joins in the waiting room without opening another page, on another seat if the preferred one is taken',
    [enter(ANN), owns(NO_TABLE), refusal('join-1', ANN, 'seatTaken'), seat('join-2', ANN), table(ANN), timeUp],
    'idle',
    ['check-own-table', `join-1 ${ANN} P4`, `join-2 ${ANN}`, `store ${ANN}, leave nothing`],
  ],
  [
    'moves the own seat to the waiting room in which the player joins',
    [enter(OWN), owns(PLAYING), seat('join-1', OWN)],
    'idle',
    ['check-own-table', `join-1 ${OWN} P4`, `store ${OWN}, leave nothing`],
  ],
]

function run(firstState: PrivateTableState, events: readonly PrivateTableEvent[]) {
  let state = firstState
  let requestCount = 0
  const results: string[] = []
  const context = {
    nowMs: 0,
    newCode: () => 'NEW555',
    newRequestId: (prefix: string) => {
      requestCount += 1
      return `${prefix}-${requestCount}`
    },
  }
  for (const event of events) {
    const update = updatePrivateTable(state, event, context)
    state = update.state
    results.push(...update.effects.map(describeEffect))
  }
  return { flow: state.flow.kind, effects: results }
}

it.each(CASES)('%s', (_, events, flow, effects) => expect(run(CONNECTED, events)).toEqual({ flow, effects }))

it('follows a link by itself when the connection is back, but leaves another table for it only after a tap', () => {
  const link = newSeatRequest('invitation', ANN)
  const offline: PrivateTableState = {
    ...CONNECTED,
    isConnected: false,
    flow: { kind: 'awaiting_view', request: link },
  }
  const events = [{ kind: 'view' }, timeUp, connection(true), owns(NO_TABLE)] as const
  const requests = ['reconnect', 'check-own-table', `join-1 ${ANN} auto`]
  expect(run(offline, events)).toEqual({ flow: 'joining', effects: requests })
  const refusedEvents = [...events, refusal('join-1', ANN, 'joinedElsewhere')]
  expect(run(offline, refusedEvents)).toEqual({ flow: 'error', effects: requests })
  expect(run(offline, [...refusedEvents, tryAgain, owns(NO_TABLE)])).toEqual({
    flow: 'joining',
    effects: [...requests, 'check-own-table', `join-2 ${ANN}`],
  })
})
