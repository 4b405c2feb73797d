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

/** How long the tables wait for the backend when the server starts; without it they open all the same. */
const START_PATIENCE_MS = 10_000

type Opening = { kind: 'open'; record: RoomRecord; hostUserId: string | null } | { kind: 'refused' }

/** The tables of this server and its predecessors. Of others it says nothing: another server may be running them. */
type OwnRooms = { kept: readonly string[]; lost: readonly string[] }

/**
 * The game server's link to the backend. Without one nothing is recorded or paid. While it does not answer the tables go
 * on, and it hears of them afterwards.
 */
export type Records = {
  identify(accessToken: string | undefined): Promise<Identity>
  open(code: string, hostUserId: string | null): Promise<Opening>
  /** A table that a player has prepared in the backend for a rematch. */
  claim(code: string): Promise<Opening | { kind: 'unknown' }>
  /** The record of a table that opens while the backend does not answer. */
  recordLater(code: string, hostUserId: string | null): RoomRecord
  /** Goes on where the process before this one ended. */
  resume(code: string, owed: readonly Owed[], seats: Seats): RoomRecord
  /**
   * Ends the tables that an earlier process had and this one could not bring back. Answers which of the kept ones were
   * over for the backend already. Leaving those costs nothing for as long as no server said a word.
   */
  endLostRooms(own: OwnRooms, silentMs?: () => number): Promise<readonly string[]>
  /** Tells what is still to be told, and which tables the next process will find. */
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
    // Should the code be taken, it is by the very request that got no answer.
    return createRoomRecord(calls, code, [{ name: 'server_room_open_v1', args: { p_host_user_id: hostUserId } }])
  }
}
