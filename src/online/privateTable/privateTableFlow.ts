export type TableIntent = 'create' | 'join'

/** The one create or join that is under way. */
export type PrivateTableFlowState =
  | { kind: 'idle' }
  /** The player's tap waits for the line. */
  | { kind: 'awaiting_connection'; intent: TableIntent; code: string }
  | { kind: 'creating'; requestId: string; proposedCode: string; attempt: number }
  | { kind: 'joining'; requestId: string; code: string }
  /** Seated: the page moves on in a moment. */
  | { kind: 'created' | 'joined'; code: string; roomId: string }
  | { kind: 'connection_unavailable'; reason: string }
  /** The player has a table already, where the friend finds no seat. Another one opens only when asked for. */
  | { kind: 'not_invited'; reason: string }
  /** Until `cooldownUntilMs` the same intent stays locked. */
  | { kind: 'error'; intent: TableIntent; reason: string; cooldownUntilMs?: number }

export const IDLE: PrivateTableFlowState = { kind: 'idle' }

const inCooldown = (flow: PrivateTableFlowState, intent: TableIntent) =>
  flow.kind === 'error' && flow.intent === intent && (flow.cooldownUntilMs ?? 0) > Date.now()

export function canCreate(flow: PrivateTableFlowState): boolean {
  const isUnderWay =
    flow.kind === 'awaiting_connection' ||
    flow.kind === 'creating' ||
    flow.kind === 'created' ||
    flow.kind === 'joining' ||
    flow.kind === 'joined'
  return !isUnderWay && !inCooldown(flow, 'create')
}

/** A create may still be called off by joining a friend instead. */
export function canJoin(flow: PrivateTableFlowState): boolean {
  const isUnderWay = flow.kind === 'awaiting_connection' || flow.kind === 'joining' || flow.kind === 'joined'
  return !isUnderWay && !inCooldown(flow, 'join')
}
