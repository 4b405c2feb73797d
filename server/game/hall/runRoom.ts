import { abandonMatch } from '../matchRun'
import { isRunning, peopleOf, type Room } from '../room'
import { settleRoom } from '../settleRoom'
import { forget } from './closedRooms'
import { type Hall, meetingAt } from './hall'

/** A busy moment is shorter. */
const STANDSTILL_MS = 3000

/** A machine that stood still let nobody come back, so that time does not count as theirs. */
export function noteAwake(hall: Hall): void {
  const now = hall.house.now()
  const gapMs = now - hall.awakeAtMs
  hall.awakeAtMs = now
  if (gapMs < STANDSTILL_MS) return
  for (const seat of [...hall.rooms.values()].flatMap(peopleOf)) {
    if (seat.drop) seat.drop = { ...seat.drop, atMs: Math.min(now, seat.drop.atMs + gapMs) }
  }
}

/** Does what is due at a table, and keeps its failures from the others. */
export function runRoom(hall: Hall, room: Room): void {
  if (hall.isStopped) return
  noteAwake(hall)
  try {
    settleRoom(room, (reason) => forget(hall, room, reason))
    if (room.match && room.reunion) endReunion(hall, room)
  } catch (error) {
    // Better a match that ends than one that hangs; the other tables never notice.
    console.error(`game server: room ${room.code} is given up`, error)
    if (isRunning(room)) {
      abandonMatch(room)
    } else {
      room.isClosed = true
      forget(hall, room, 'roomClosed')
    }
  }
}

/** Whoever still sits at the table before hears that the others play already. */
function endReunion(hall: Hall, room: Room): void {
  room.reunion = null
  const before = meetingAt(hall, room.code)
  if (!before) return
  before.hasSuccessorBegun = true
  before.changed()
}
