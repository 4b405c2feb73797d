import type { GameServerBackend } from '../../backend/gameServerBackend'
import {
  call,
  callUntilConfirmed,
  createBackendCalls,
  RESULT_TIMEOUT_MS,
  retryUntilReply,
  TIMEOUT_MS,
  withTimeout,
} from './backendCalls'
import { type Identity, identify } from './identity'
import { createRoomRecord, NO_RECORD, type PendingCall, type RoomRecord, type Seats } from './roomRecord'

/**
 * The longest time for which the server waits for the backend at its start. Without a response, the tables open anyway.
 */
const START_TIMEOUT_MS = 10_000

type Opening = { kind: 'open'; record: RoomRecord; hostUserId: string | null } | { kind: 'refused' }

/** The rooms of this server and of its earlier processes. Rooms of other servers are never included. */
type OwnRooms = { saved: readonly string[]; lost: readonly string[] }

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
  retryLater(code: string, hostUserId: string | null): RoomRecord
  /** Returns the record of a room that was restored after a restart, with the backend calls that were still pending. */
  resume(code: string, pendingCalls: readonly PendingCall[], seats: Seats): RoomRecord
  /**
   * Reports which rooms were restored and which are lost. Returns the codes of restored rooms that the backend has
   * already ended. `silentMs` is the time for which no server was running; leaving a room was free during that time.
   */
  endLostRooms(ownRooms: OwnRooms, silentMs?: () => number): Promise<readonly string[]>
  /** Completes the pending calls and reports which rooms the next process will restore. */
  close(ownRooms: OwnRooms): Promise<void>
}

export function createRecords(backend: GameServerBackend | undefined): Records {
  const calls = createBackendCalls(backend)

  return {
    identify: (accessToken) => identify(calls, accessToken),
    async open(code, hostUserId) {
      const args = { p_room_id: code, p_host_user_id: hostUserId }
      const result = await withTimeout(TIMEOUT_MS, call(calls, 'server_room_open_v1', args)).catch(() => null)
      if (result?.reason === 'taken') return { kind: 'refused' }
      return {
        kind: 'open',
        record: result?.ok ? createRoomRecord(calls, code) : retryLater(code, hostUserId),
        hostUserId,
      }
    },
    retryLater,
    async claim(code) {
      const result = await withTimeout(TIMEOUT_MS, call(calls, 'server_room_claim_v1', { p_room_id: code })).catch(
        () => null,
      )
      if (!result) return { kind: 'unknown' }
      if (!result.ok) return { kind: 'refused' }
      return { kind: 'open', record: createRoomRecord(calls, code), hostUserId: result.host_user_id }
    },
    resume: (code, pendingCalls, seats) => (backend ? createRoomRecord(calls, code, pendingCalls, seats) : NO_RECORD),
    async endLostRooms({ saved, lost }, silentMs) {
      if (!backend) return []
      const name = 'server_rooms_lost_v1'
      const silentTime = () => silentMs && { p_silent_seconds: Math.max(0, silentMs() / 1000) }
      const report = retryUntilReply(calls, name, () =>
        call(calls, name, { p_kept: saved, p_lost: lost, ...silentTime() }),
      )
      const result = await withTimeout(START_TIMEOUT_MS, report).catch(() => null)
      return result?.over ?? []
    },
    async close({ saved, lost }) {
      calls.isClosing = true
      calls.beginClosing()
      if (!backend) return
      const reports = [...calls.unconfirmedReports]
      await withTimeout(RESULT_TIMEOUT_MS, Promise.all(reports.map(({ work }) => work))).catch(() => {})
      const isInformed = await callUntilConfirmed(calls, 'server_rooms_lost_v1', { p_kept: saved, p_lost: lost })
      if (!isInformed && lost.length > 0)
        console.error(`game server: the backend was not told that these rooms are lost: ${lost.join(', ')}`)
      for (const { name, code } of calls.unconfirmedReports) {
        // The next process repeats the reports of saved rooms.
        if (!saved.includes(code))
          console.error(`game server: ${name} of room ${code} is given up, since it is not saved`)
      }
    },
  }

  function retryLater(code: string, hostUserId: string | null): RoomRecord {
    if (!backend) return NO_RECORD
    // If the backend reports that the code is taken, the first request has succeeded and only its response was lost.
    return createRoomRecord(calls, code, [{ name: 'server_room_open_v1', args: { p_host_user_id: hostUserId } }])
  }
}
