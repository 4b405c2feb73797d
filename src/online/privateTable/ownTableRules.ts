import type { ReservedTable } from '../room/useReservedSeat'

/** Why the player wants a seat. */
export type SeatPurpose =
  /** The player has pressed "Create & Open". */
  | 'create'
  /** The player has pressed "Invite" on the friends page. The friend is invited to the player's table. */
  | 'invite'
  /** The player has typed a room code. */
  | 'join'
  /** The player has pressed "Join Room" in the waiting room of the table. */
  | 'enter'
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

type Decisions = Readonly<Record<OwnTableStatus, SeatDecision>>

/** Joining friends needs no question unless it ends a running match. */
const JOINING: Decisions = {
  unknown: 'check',
  none: 'request',
  waiting: 'request',
  full: 'request',
  playing: 'confirm',
}

/** What happens to a request for a seat. */
const DECISIONS: Readonly<Record<SeatPurpose, Decisions>> = {
  create: { unknown: 'check', none: 'request', waiting: 'confirm', full: 'confirm', playing: 'confirm' },
  invite: { unknown: 'check', none: 'request', waiting: 'invite', full: 'explain', playing: 'explain' },
  join: JOINING,
  enter: JOINING,
  invitation: JOINING,
  rematch: { unknown: 'request', none: 'request', waiting: 'request', full: 'request', playing: 'request' },
}

function statusOf(ownTable: ReservedTable): OwnTableStatus {
  // After a match the player leaves nobody alone.
  if (ownTable.kind === 'rematch-vote') return 'none'
  return ownTable.kind === 'waiting' && ownTable.isFull ? 'full' : ownTable.kind
}

export const decideOnSeat = (purpose: SeatPurpose, ownTable: ReservedTable): SeatDecision =>
  DECISIONS[purpose][statusOf(ownTable)]
