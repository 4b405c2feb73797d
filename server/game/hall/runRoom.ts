import { abandonMatch } from '../matchRun'
import { isRunning, peopleOf, type Room } from '../room'
import { settleRoom } from '../settleRoom'
import { forget } from './closedRooms'
import { type Hall, meetingAt } from './hall'

/** A busy server is blocked for less time. */
const STANDSTILL_MS = 3000

/** While the machine was asleep or blocked, nobody could reconnect. That time is therefore not counted. */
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
    // Ending the match is better than leaving it stuck.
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
