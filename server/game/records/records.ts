import type { GameServerBackend } from '../../backend/gameServerBackend'
import {
  call,
  createBackendCalls,
  PATIENCE_MS,
  RESULT_PATIENCE_MS,
  repeat,
  untilAnswered,
  within,
} from './backendCalls'
import { type Identity, identify } from './identity'
import { createRoomRecord, NO_RECORD, type Owed, type RoomRecord, type Seats } from './roomRecord'

/**
 * The longest time for which the server waits for the backend at its start. Without a response, the tables open anyway.
 */
const START_PATIENCE_MS = 10_000

type Opening = { kind: 'open'; record: RoomRecord; hostUserId: string | null } | { kind: 'refused' }

/** The rooms of this server and of its earlier processes. Rooms of other servers are never included. */
type OwnRooms = { kept: readonly string[]; lost: readonly string[] }

/**
 * The game server's access to the backend. Without a backend, nothing is recorded or paid. While the backend is down,
 * the tables continue and are reported later.
 */
export type Records = {
  identify(accessToken: string | undefined): Promise<Identity>
  open(code: string, hostUserId: string | null): Promise<Opening>
  /** Opens a room that a player has prepared in the backend for a rematch. */
  claim(code: string): Promise<Opening | { kind: 'unknown' }>
  /** Creates the record of a room that opens while the backend is down. */
  recordLater(code: string, hostUserId: string | null): RoomRecord
  /** Continues the record of a restored room. */
  resume(code: string, owed: readonly Owed[], seats: Seats): RoomRecord
  /**
   * Reports which rooms were restored and which are lost. Returns the codes of restored rooms that the backend has
   * already ended. `silentMs` is the time for which no server was running; leaving a room was free during that time.
   */
  endLostRooms(own: OwnRooms, silentMs?: () => number): Promise<readonly string[]>
  /** Completes the pending calls and reports which rooms the next process will restore. */
  close(own: OwnRooms): Promise<void>
}

export function createRecords(backend: GameServerBackend | undefined): Records {
  const calls = createBackendCalls(backend)

  return {
    identify: (accessToken) => identify(calls, accessToken),
    async open(code, hostUserId) {
      const args = { p_room_id: code, p_host_user_id: hostUserId }
      const answer = await within(PATIENCE_MS, call(calls, 'server_room_open_v1', args)).catch(() => null)
      if (answer?.reason === 'taken') return { kind: 'refused' }
      return {
        kind: 'open',
        record: answer?.ok ? createRoomRecord(calls, code) : recordLater(code, hostUserId),
        hostUserId,
      }
    },
    recordLater,
    async claim(code) {
      const answer = await within(PATIENCE_MS, call(calls, 'server_room_claim_v1', { p_room_id: code })).catch(
        () => null,
      )
      if (!answer) return { kind: 'unknown' }
      if (!answer.ok) return { kind: 'refused' }
      return { kind: 'open', record: createRoomRecord(calls, code), hostUserId: answer.host_user_id }
    },
    resume: (code, owed, seats) => (backend ? createRoomRecord(calls, code, owed, seats) : NO_RECORD),
    async endLostRooms({ kept, lost }, silentMs) {
      if (!backend) return []
      const name = 'server_rooms_lost_v1'
      const silence = () => silentMs && { p_silent_seconds: Math.max(0, silentMs() / 1000) }
      const told = untilAnswered(calls, name, () => call(calls, name, { p_kept: kept, p_lost: lost, ...silence() }))
      const answer = await within(START_PATIENCE_MS, told).catch(() => null)
      return answer?.over ?? []
    },
    async close({ kept, lost }) {
      calls.isClosing = true
      calls.beginClosing()
      if (!backend) return
      await within(RESULT_PATIENCE_MS, Promise.all(calls.waiting)).catch(() => {})
      await repeat(calls, 'server_rooms_lost_v1', { p_kept: kept, p_lost: lost })
    },
  }

  function recordLater(code: string, hostUserId: string | null): RoomRecord {
    if (!backend) return NO_RECORD
    // If the backend reports that the code is taken, the first request has succeeded and only its response was lost.
    return createRoomRecord(calls, code, [{ name: 'server_room_open_v1', args: { p_host_user_id: hostUserId } }])
  }
}
