import { setTimeout as sleep } from 'node:timers/promises'
import * as v from 'valibot'
import type { GameServerBackend } from '../backend/backend'

/** A page waits 8 s for an answer. */
const PATIENCE_MS = 3000
/** How long the result of a match may keep its players waiting. */
const RESULT_PATIENCE_MS = 5000
/** Between the attempts to store something. The last one is short enough for players who wait for their reward. */
const PAUSES_MS = [1000, 2000, 5000, 10_000, 30_000]
const GIVEN_UP_AFTER_MS = 60 * 60_000
/** How long the tables wait for the backend when the server starts; without it they open all the same. */
const START_PATIENCE_MS = 60_000

/**
 * What tokens are written in. Anything else fails on its way, as if the backend were away: the table would wait for the
 * player's account, and nobody at it would be paid.
 */
const TOKEN = /^[!-~]+$/

export type MatchResult = {
  abandoned: boolean
  hands_played: number
  winner_team: 'A' | 'B' | null
  lifelines_a: number
  lifelines_b: number
}

type SeatRecord = { seat_id: string; user_id: string | null; is_bot: boolean }

/** What the backend keeps of one room, told in order. Nothing here waits but the end of the match. */
export type RoomRecord = {
  matchStarted(seats: Promise<SeatRecord[]>): void
  /** Leaving costs coins while a hand is being played. */
  handIsPlayed(isPlayed: boolean): void
  /** Settles once the result is stored, or has kept the players waiting long enough. */
  matchEnded(result: MatchResult): Promise<void>
  seatAbandoned(userId: string): void
  roomClosed(): void
}

export const NO_RECORD: RoomRecord = {
  matchStarted: () => {},
  handIsPlayed: () => {},
  matchEnded: async () => {},
  seatAbandoned: () => {},
  roomClosed: () => {},
}

type Opening = { kind: 'open'; record: RoomRecord; hostUserId: string | null } | { kind: 'refused' }

/** What every procedure for servers says. */
const Answer = v.object({
  ok: v.boolean(),
  reason: v.optional(v.string()),
  host_user_id: v.nullish(v.string(), null),
})

/** Who shows an access token. `later` tells it after the backend has been away; null for a token it does not accept. */
export type Identity =
  | { kind: 'player'; userId: string }
  | { kind: 'guest' | 'refused' }
  | { kind: 'unanswered'; later: Promise<string | null> }

/**
 * The game server's link to the backend. Without one nothing is recorded or paid. While it does not answer the tables go
 * on, and it hears of them afterwards.
 */
export type Records = {
  identify(accessToken: string | undefined): Promise<Identity>
  open(code: string, hostUserId: string | null): Promise<Opening>
  /** A table that a player has prepared in the backend for a rematch. */
  claim(code: string): Promise<Opening | { kind: 'unknown' }>
  /** For a table that opens while the backend does not answer. */
  recordLater(code: string, hostUserId: string | null): RoomRecord
  /** Rooms live in this process: those of an earlier one are lost, with the matches that ran in them. */
  endLostRooms(): Promise<void>
  /** Tells what is still to be told, and that the tables end here. */
  close(): Promise<void>
}

export function createRecords(backend: GameServerBackend | undefined): Records {
  let isClosing = false
  let beginClosing = () => {}
  const closing = new Promise<void>((resolve) => {
    beginClosing = resolve
  })
  const waiting = new Set<Promise<void>>()
  const call = async (name: string, args: Record<string, unknown>) => v.parse(Answer, await backend?.call(name, args))

  return {
    async identify(accessToken) {
      if (accessToken === undefined || !backend) return { kind: 'guest' }
      if (!TOKEN.test(accessToken)) return { kind: 'refused' }
      const ask = async () => ({ userId: await backend.userIdOf(accessToken) })
      const answer = await within(PATIENCE_MS, ask()).catch(() => null)
      if (!answer) return { kind: 'unanswered', later: untilAnswered(ask).then((late) => late?.userId ?? null) }
      return answer.userId === undefined ? { kind: 'refused' } : { kind: 'player', userId: answer.userId }
    },
    async open(code, hostUserId) {
      const args = { p_room_id: code, p_host_user_id: hostUserId }
      const answer = await within(PATIENCE_MS, call('server_room_open_v1', args)).catch(() => null)
      if (answer?.reason === 'taken') return { kind: 'refused' }
      return { kind: 'open', record: answer?.ok ? roomRecord(code) : recordLater(code, hostUserId), hostUserId }
    },
    recordLater,
    async claim(code) {
      const answer = await within(PATIENCE_MS, call('server_room_claim_v1', { p_room_id: code })).catch(() => null)
      if (!answer) return { kind: 'unknown' }
      if (!answer.ok) return { kind: 'refused' }
      return { kind: 'open', record: roomRecord(code), hostUserId: answer.host_user_id }
    },
    async endLostRooms() {
      if (!backend) return
      const startedAtMs = performance.now()
      // Tables that open while the backend is still away are not lost.
      const told = repeat('server_rooms_lost_v1', () => ({
        p_older_than_seconds: (performance.now() - startedAtMs) / 1000,
      }))
      await within(START_PATIENCE_MS, told).catch(() =>
        console.error('game server: the backend does not answer; until it does, nothing is paid at the tables'),
      )
    },
    async close() {
      isClosing = true
      beginClosing()
      if (!backend) return
      await within(RESULT_PATIENCE_MS, Promise.all(waiting)).catch(() => {})
      await repeat('server_rooms_lost_v1', () => ({}))
    },
  }

  function recordLater(code: string, hostUserId: string | null): RoomRecord {
    if (!backend) return NO_RECORD
    // Should the code be taken, it is by the very request that got no answer.
    return roomRecord(
      code,
      repeat('server_room_open_v1', () => ({ p_room_id: code, p_host_user_id: hostUserId })),
    )
  }

  function roomRecord(code: string, opened: Promise<void> = Promise.resolve()): RoomRecord {
    let line = opened
    let phase = 0
    const tell = (name: string, args: object | Promise<object> = {}, isOld = () => false) => {
      const told = line.then(async () => {
        const known = { p_room_id: code, ...(await args) }
        if (!isOld()) await repeat(name, () => known)
      })
      line = told
      waiting.add(told)
      void told.then(() => waiting.delete(told))
      return told
    }
    return {
      matchStarted: (seats) =>
        void tell(
          'server_match_start_v1',
          seats.then((p_seats) => ({ p_seats })),
        ),
      handIsPlayed(isPlayed) {
        phase += 1
        const told = phase
        void tell('server_match_phase_v1', { p_penalty_active: isPlayed }, () => told !== phase)
      },
      matchEnded: (result) =>
        within(RESULT_PATIENCE_MS, tell('server_match_end_v1', { p_result: result })).catch(() => {}),
      seatAbandoned: (userId) => void tell('server_seat_abandoned_v1', { p_user_id: userId }),
      roomClosed: () => void tell('server_room_close_v1'),
    }
  }

  /** Every one of these calls may come twice without harm. */
  async function repeat(name: string, args: () => Record<string, unknown>): Promise<void> {
    if (await untilAnswered(() => call(name, args()))) return
    console.error(`game server: ${name} could not be stored`, args().p_room_id ?? '')
  }

  /** A server that stops asks once more; null when nothing helped. */
  async function untilAnswered<Value>(ask: () => Promise<Value>): Promise<Value | null> {
    const startedAtMs = performance.now()
    for (let tries = 0; performance.now() - startedAtMs < GIVEN_UP_AFTER_MS; tries++) {
      const isLast = isClosing
      const answer = await within(RESULT_PATIENCE_MS, ask()).catch(() => null)
      if (answer) return answer
      if (isLast) break
      const pause = PAUSES_MS[Math.min(tries, PAUSES_MS.length - 1)]
      await Promise.race([closing, sleep(pause, undefined, { ref: false })])
    }
    return null
  }
}

function within<Value>(ms: number, work: Promise<Value>): Promise<Value> {
  let timer: NodeJS.Timeout
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('The backend does not answer')), ms)
  })
  return Promise.race([work, late]).finally(() => clearTimeout(timer))
}
