import type { SeatId } from '../../engine/rules/seats'
import type { OwnTable, SeatPurpose } from './ownTableRules'

/** The seat that the player wants. */
export type SeatRequest = {
  readonly purpose: SeatPurpose
  /** The room code of the table. For a new table it is a proposal. */
  readonly code: string
  /** The seat that the player prefers. Without one, or if it is taken, the server chooses a seat. */
  readonly preferredSeat?: SeatId
  /** The table that the player leaves for this seat. It is a running match only if the player has agreed to leave it. */
  readonly leaves: OwnTable | null
  /** How many replies to this request were lost. */
  readonly lostReplies: number
  /** True if the server may have assigned the seat although its reply was lost. */
  readonly isSeatPossible: boolean
  /**
   * True if the page makes the request by itself, long after the player's last tap. The player may have gone to another
   * table since, and then stays there.
   */
  readonly isAutomatic: boolean
}

/** A seat that the player got on this page. */
export type NewSeat = { readonly roomId: string; readonly playerId: SeatId; readonly reconnectToken: string }

/** The page that opens next. `rematch` is a waiting room in which the match usually starts within seconds. */
export type Destination = 'waiting-room' | 'rematch' | 'table'

/** The progress of the player's request for a seat. `untilMs` is the time at which the state ends by itself. */
export type PrivateTableFlowState =
  | { readonly kind: 'idle' }
  /** The player has opened a link, but does not see the page yet, because the phone is upright. */
  | { readonly kind: 'awaiting_view'; readonly request: SeatRequest }
  | { readonly kind: 'awaiting_connection'; readonly request: SeatRequest; readonly untilMs: number }
  /** The server has to know the player's account. There is no time limit while a guest is blocked. */
  | { readonly kind: 'awaiting_account'; readonly request: SeatRequest; readonly untilMs: number | null }
  /** The seat of a cancelled request is given back first, because a connection can have only one seat. */
  | { readonly kind: 'awaiting_cancellation'; readonly request: SeatRequest; readonly untilMs: number }
  /** The server is asked whether the player has a seat at another table. */
  | { readonly kind: 'checking_own_table'; readonly request: SeatRequest }
  /** The player is asked whether to leave `ownTable`. */
  | { readonly kind: 'leaves_table'; readonly request: SeatRequest; readonly ownTable: OwnTable }
  | {
      readonly kind: 'creating' | 'joining'
      readonly request: SeatRequest
      readonly requestId: string
      readonly attempt: number
    }
  /** The player has a seat, and its page opens shortly. `seat` is null if the player had the seat before. */
  | {
      readonly kind: 'created' | 'joined'
      readonly request: SeatRequest
      readonly roomId: string
      readonly seat: NewSeat | null
      /** Null until the server has sent the state of the table. */
      readonly destination: Destination | null
      /** Null once the page has been opened. */
      readonly untilMs: number | null
    }
  | { readonly kind: 'connection_unavailable'; readonly request: SeatRequest; readonly reason: string }
  /** The friend was not invited, because the player's table is full or its match has started. */
  | { readonly kind: 'not_invited'; readonly reason: string }
  /** The player can try again after `untilMs`, or at once if it is null. */
  | {
      readonly kind: 'error'
      readonly request: SeatRequest
      readonly reason: string
      /** True if the table has closed or started, so that trying again is useless. */
      readonly isTableOver?: boolean
      readonly untilMs: number | null
    }

export type PrivateTableState = {
  readonly flow: PrivateTableFlowState
  /** The room code of the next table that the player creates. */
  readonly proposedCode: string
  readonly isConnected: boolean
  /** Whether the server can be told who the player is. Guests who have left too many matches are blocked for a while. */
  readonly account: 'unknown' | 'blocked' | 'known'
  readonly cancelled: CancelledRequest | null
}

/** A request whose seat the player no longer wants. The seat is given back as soon as the server confirms it. */
export type CancelledRequest = { readonly code: string; readonly requestId: string }

export const IDLE: PrivateTableFlowState = { kind: 'idle' }

export const newSeatRequest = (purpose: SeatPurpose, code: string): SeatRequest => ({
  purpose,
  code,
  leaves: null,
  lostReplies: 0,
  isSeatPossible: false,
  isAutomatic: false,
})

export const createsTable = ({ purpose }: SeatRequest): boolean => purpose === 'create' || purpose === 'invite'

/** True if the page sends the request by itself, because the player has opened it for this purpose. */
export const isFromLink = ({ purpose }: SeatRequest): boolean =>
  purpose === 'invite' || purpose === 'invitation' || purpose === 'rematch'

/** True while the page has nothing to offer but the table of the link that the player has opened. */
export const isBeingSeated = (flow: PrivateTableFlowState): boolean =>
  'request' in flow && (flow.request.purpose === 'invitation' || flow.request.purpose === 'rematch')

export const hasFailed = ({ kind }: PrivateTableFlowState): boolean =>
  kind === 'error' || kind === 'connection_unavailable'

/** True while the page works on a request, and the player can only cancel it. */
export const isWaiting = ({ kind }: PrivateTableFlowState): boolean =>
  kind === 'awaiting_connection' ||
  kind === 'awaiting_account' ||
  kind === 'awaiting_cancellation' ||
  kind === 'checking_own_table' ||
  kind === 'creating' ||
  kind === 'joining'

const isLocked = (flow: PrivateTableFlowState, isCreating: boolean) =>
  flow.kind === 'error' && flow.untilMs !== null && createsTable(flow.request) === isCreating

export const canCreate = (flow: PrivateTableFlowState): boolean =>
  !isWaiting(flow) && flow.kind !== 'created' && flow.kind !== 'joined' && !isLocked(flow, true)

/** A player who is creating a table can still join a friend's table instead, until the new table's page opens. */
export function canJoin(flow: PrivateTableFlowState): boolean {
  if (flow.kind === 'created') return flow.untilMs !== null
  return flow.kind === 'creating' || (!isWaiting(flow) && flow.kind !== 'joined' && !isLocked(flow, false))
}
