import { abandonMatch } from '../matchRun'
import { humansOf, isRunning, type Room } from '../room'
import { updateRoom } from '../updateRoom'
import { removeRoom } from './closedRooms'
import { type RoomRegistry, rematchRoomFor } from './roomRegistry'

/**
 * A longer gap between two updates means that the machine was asleep or the server was blocked. High load causes
 * shorter gaps only.
 */
const BLOCKED_THREAD_MS = 3000

/**
 * Extends the deadlines of disconnected players by the time for which the machine was asleep or blocked, because they
 * could not reconnect during that time.
 */
export function extendDisconnectDeadlines(registry: RoomRegistry): void {
  const now = registry.context.now()
  const gapMs = now - registry.lastUpdateAtMs
  registry.lastUpdateAtMs = now
  if (gapMs < BLOCKED_THREAD_MS) return
  for (const seat of [...registry.rooms.values()].flatMap(humansOf)) {
    if (seat.disconnect) seat.disconnect = { ...seat.disconnect, atMs: Math.min(now, seat.disconnect.atMs + gapMs) }
  }
}

/** Updates a room. An error closes this room and does not affect the others. */
export function runRoom(registry: RoomRegistry, room: Room): void {
  if (registry.isStopped) return
  extendDisconnectDeadlines(registry)
  try {
    updateRoom(room, (reason) => removeRoom(registry, room, reason))
    if (room.match && room.rematchLobby) endRematchLobby(registry, room)
  } catch (error) {
    // After an error, the match is ended instead of leaving the players at a table that hangs.
    console.error(`game server: room ${room.code} is given up`, error)
    if (isRunning(room)) {
      abandonMatch(room)
    } else {
      room.isClosed = true
      removeRoom(registry, room, 'roomClosed')
    }
  }
}

/** Tells the players who are still at the previous table that the rematch has started. */
function endRematchLobby(registry: RoomRegistry, room: Room): void {
  room.rematchLobby = null
  const before = rematchRoomFor(registry, room.code)
  if (!before) return
  before.hasNextMatchBegun = true
  before.changed()
}
