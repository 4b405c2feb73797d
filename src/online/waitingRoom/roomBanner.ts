import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { ServerError } from '../../engine/wire/serverFrames'
import { isTableGone, MOVED_TEXT, roomErrorMessage, TABLE_FULL_TEXT } from '../room/errorTexts'
import { isMatchRunning, isTableOver } from '../room/isMatchRunning'
import type { SeatBinding } from '../room/roomSeat'
import type { ReservedTable } from '../room/useReservedSeat'
import { isClosedToNewPlayers } from './lobby'

export type RoomBanner =
  /** The player has a seat. The page shows the action buttons instead of a banner. */
  | { kind: 'none' }
  /** `hasMoved` is true if the player has left this room by joining another table. */
  | { kind: 'join'; hasMoved: boolean }
  | { kind: 'joining' }
  | { kind: 'join-failed'; reason: string; canRetry: boolean }
  /** `action` tells how the player can still get a seat: by joining again, or by returning to the stored seat. */
  | { kind: 'reconnect-failed'; reason: string; action: 'join' | 'bind' | 'none' }
  /** Another player got the seat while this one was away. */
  | { kind: 'seat-taken'; reason: string }
  | { kind: 'closed'; reason: string }
  | { kind: 'entering' }
  | { kind: 'connecting' }

/** True if the player can only leave the page. */
export const isDeadEnd = (banner: RoomBanner): boolean =>
  banner.kind === 'closed' ||
  banner.kind === 'seat-taken' ||
  (banner.kind === 'join-failed' && !banner.canRetry) ||
  (banner.kind === 'reconnect-failed' && banner.action === 'none')

type BannerInput = {
  binding: SeatBinding
  join: { isJoining: boolean; failure: string | null }
  /** Whether the player has a seat at this table that is not stored on this device. */
  reservedSeat: ReservedTable['kind']
  table: RoomPublicSnapshot | null
  /** The server's error if the table no longer exists. */
  ending: ServerError | null
}

export function roomBannerFor({ binding, join, reservedSeat, table, ending }: BannerInput): RoomBanner {
  if (join.isJoining) return { kind: 'joining' }
  const closingError = binding.kind === 'refused' ? binding : ending
  if (closingError?.reason === 'roomIdle' || closingError?.reason === 'placeNeeded') {
    return { kind: 'closed', reason: roomErrorMessage(closingError) }
  }
  const isRunning = table !== null && isMatchRunning(table)
  const isClosed = table !== null && isClosedToNewPlayers(table)
  if (binding.kind === 'refused' && binding.reason === 'tokenExpired' && isClosed && !isTableOver(table)) {
    const reason = isRunning
      ? 'You were away, and the match has begun without you.'
      : 'You were away, and somebody else needed your seat. As soon as one is free, you sit down again.'
    return { kind: 'seat-taken', reason }
  }
  // If the player cannot join any more, the reason below is newer than the last error.
  const isShutOut = binding.kind === 'none' && isClosed && reservedSeat === 'none'
  if (join.failure !== null && !isShutOut) {
    return { kind: 'join-failed', reason: join.failure, canRetry: ending === null && !isClosed }
  }
  if (binding.kind === 'refused') {
    const action = ending !== null || isTableGone(binding) ? 'none' : binding.isFinal ? 'join' : 'bind'
    return { kind: 'reconnect-failed', reason: roomErrorMessage(binding), action }
  }
  const hasMoved = binding.kind === 'none' && binding.hasMoved === true
  if (hasMoved && (isClosed || ending !== null)) return { kind: 'closed', reason: MOVED_TEXT }
  if (ending !== null) return { kind: 'join-failed', reason: roomErrorMessage(ending), canRetry: false }
  if (table && isTableOver(table)) {
    const reason = table.abandoned ? 'Everybody has left this private table.' : 'The match at this table is over.'
    return { kind: 'closed', reason }
  }
  if (binding.kind === 'none') {
    if (!isClosed) return { kind: 'join', hasMoved }
    if (reservedSeat === 'unknown') return { kind: 'connecting' }
    if (reservedSeat !== 'none') return { kind: 'join', hasMoved }
    const reason = isRunning ? roomErrorMessage({ reason: 'joinAfterStart' }) : TABLE_FULL_TEXT
    return { kind: 'join-failed', reason, canRetry: false }
  }
  if (isRunning) return { kind: 'entering' }
  return { kind: table ? 'none' : 'connecting' }
}
