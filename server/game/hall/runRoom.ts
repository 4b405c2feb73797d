import { abandonMatch } from '../matchRun'
import { isRunning, peopleOf, type Room } from '../room'
import { settleRoom } from '../settleRoom'
import { forget } from './closedRooms'
import { type Hall, meetingAt } from './hall'

/**
 * A longer gap between two updates means that the machine was asleep or the server was blocked. High load causes
 * shorter gaps only.
 */
const STANDSTILL_MS = 3000

/**
 * Extends the deadlines of disconnected players by the time for which the machine was asleep or blocked, because they
 * could not reconnect during that time.
 */
export function noteAwake(hall: Hall): void {
  const now = hall.house.now()
  const gapMs = now - hall.awakeAtMs
  hall.awakeAtMs = now
  if (gapMs < STANDSTILL_MS) return
  for (const seat of [...hall.rooms.values()].flatMap(peopleOf)) {
    if (seat.drop) seat.drop = { ...seat.drop, atMs: Math.min(now, seat.drop.atMs + gapMs) }
  }
}

/** Updates a room. An error closes this room and does not affect the others. */
export function runRoom(hall: Hall, room: Room): void {
  if (hall.isStopped) return
  noteAwake(hall)
  try {
    settleRoom(room, (reason) => forget(hall, room, reason))
    if (room.match && room.reunion) endReunion(hall, room)
  } catch (error) {
    // After an error, the match is ended instead of leaving the players at a table that hangs.
    console.error(`game server: room ${room.code} is given up`, error)
    if (isRunning(room)) {
      abandonMatch(room)
    } else {
      room.isClosed = true
      forget(hall, room, 'roomClosed')
    }
  }
}

/** Tells the players who are still at the previous table that the rematch has started. */
function endReunion(hall: Hall, room: Room): void {
  room.reunion = null
  const before = meetingAt(hall, room.code)
  if (!before) return
  before.hasSuccessorBegun = true
  before.changed()
}
