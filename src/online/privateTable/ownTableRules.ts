import type { ReservedTable } from '../room/useReservedSeat'

/** Why the player wants a seat. */
export type SeatPurpose =
  /** The player has pressed "Create & Open". */
  | 'create'
  /** The player has pressed "Invite" on the friends page. The friend is invited to the player's table. */
  | 'invite'
  /** The player has typed a room code. */
  | 'join'
  /** The player has opened a friend's link, or accepted an invitation. */
  | 'invitation'
  /** The player moves on to a rematch, and has left the previous table for it. */
  | 'rematch'

/** The table at which the player already has a seat. */
export type OwnTable = Extract<ReservedTable, { kind: 'waiting' | 'playing' }>

/** What the page knows about the player's own table. */
type OwnTableStatus =
  /** The server has not been asked yet. */
  | 'unknown'
  | 'none'
  /** The player waits for a match at a table with a free seat. */
  | 'waiting'
  | 'full'
  | 'playing'

export type SeatDecision =
  /** The server is asked for the player's own table first. */
  | 'check'
  | 'request'
  /** The player has to agree to leave the own table. */
  | 'confirm'
  /** The friend is invited to the own table, and the player returns to it. */
  | 'invite'
  /** The page explains why the friend cannot be invited to the own table. */
  | 'explain'

/** What happens to a request for a seat. Joining friends needs no question unless it ends a running match. */
const DECISIONS: Readonly<Record<OwnTableStatus, Readonly<Record<SeatPurpose, SeatDecision>>>> = {
  unknown: { create: 'check', invite: 'check', join: 'check', invitation: 'check', rematch: 'request' },
  none: { create: 'request', invite: 'request', join: 'request', invitation: 'request', rematch: 'request' },
  waiting: { create: 'confirm', invite: 'invite', join: 'request', invitation: 'request', rematch: 'request' },
  full: { create: 'confirm', invite: 'explain', join: 'request', invitation: 'request', rematch: 'request' },
  playing: { create: 'confirm', invite: 'explain', join: 'confirm', invitation: 'confirm', rematch: 'request' },
}

function statusOf(ownTable: ReservedTable): OwnTableStatus {
  // After a match the player leaves nobody alone.
  if (ownTable.kind === 'rematch-vote') return 'none'
  return ownTable.kind === 'waiting' && ownTable.isFull ? 'full' : ownTable.kind
}

export const decideOnSeat = (purpose: SeatPurpose, ownTable: ReservedTable): SeatDecision =>
  DECISIONS[statusOf(ownTable)][purpose]
