import type { ReservedTable } from '../room/useReservedSeat'

export type TableIntent = 'create' | 'join'

/** The table at which the player already has a seat. */
export type OwnTable = Extract<ReservedTable, { kind: 'waiting' | 'playing' }>

/** The state of the request that creates or joins a table. */
export type PrivateTableFlowState =
  | { kind: 'idle' }
  /** The request is sent as soon as the page is connected to the game server. */
  | { kind: 'awaiting_connection'; intent: TableIntent; code: string }
  | { kind: 'creating'; requestId: string; proposedCode: string; attempt: number }
  | { kind: 'joining'; requestId: string; code: string }
  /** The player has opened an invitation during a match at table `roomId`, and is asked whether to leave that match. */
  | { kind: 'leaves_match'; code: string; roomId: string }
  /** The player has a seat at `ownTable`, and is asked whether to leave it in order to open or join another table. */
  | { kind: 'leaves_table'; intent: TableIntent; code: string; ownTable: OwnTable }
  /** The player has a seat; the waiting room opens after a short delay. */
  | { kind: 'created' | 'joined'; code: string; roomId: string }
  | { kind: 'connection_unavailable'; reason: string }
  /** The friend was not invited, because the player's table is full or its match has started. */
  | { kind: 'not_invited'; reason: string }
  /** The player cannot try again until `cooldownUntilMs`. */
  | { kind: 'error'; intent: TableIntent; reason: string; cooldownUntilMs?: number }

export const IDLE: PrivateTableFlowState = { kind: 'idle' }

export const hasFailed = ({ kind }: PrivateTableFlowState): boolean =>
  kind === 'error' || kind === 'connection_unavailable'

const inCooldown = (flow: PrivateTableFlowState, intent: TableIntent) =>
  flow.kind === 'error' && flow.intent === intent && (flow.cooldownUntilMs ?? 0) > Date.now()

export function canCreate(flow: PrivateTableFlowState): boolean {
  const isInProgress =
    flow.kind === 'awaiting_connection' ||
    flow.kind === 'creating' ||
    flow.kind === 'created' ||
    flow.kind === 'joining' ||
    flow.kind === 'joined'
  return !isInProgress && !inCooldown(flow, 'create')
}

/** A player who is creating a table can still join a friend's table instead. */
export function canJoin(flow: PrivateTableFlowState): boolean {
  const isInProgress = flow.kind === 'awaiting_connection' || flow.kind === 'joining' || flow.kind === 'joined'
  return !isInProgress && !inCooldown(flow, 'join')
}
