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
const START_PATIENCE_MS = 10_000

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
/** Answers once every account at the table is identified. */
type Seats = () => Promise<SeatRecord[]>

/** Something that the backend has not confirmed yet. */
export type Owed = { readonly name: string; readonly args: object }

/** What the backend keeps of one room, told in order. Nothing here waits but the end of the match. */
export type RoomRecord = {
  matchStarted(seats: Seats): void
  /** Leaving costs coins while a hand is being played. */
  handIsPlayed(isPlayed: boolean): void
  /** Settles once the result is stored, or has kept the players waiting long enough. */
  matchEnded(result: MatchResult): Promise<void>
  seatAbandoned(userId: string): void
  roomClosed(): void
  /** Every one of these may be told twice without harm. Another list whenever it changes. */
  owed(): readonly Owed[]
  /** Settles once nothing is owed, or players have waited long enough. */
  settled(): Promise<void>
  onTold(listener: () => void): void
}

const NOTHING_OWED: readonly Owed[] = []

const NO_RECORD: RoomRecord = {
  matchStarted: () => {},
  handIsPlayed: () => {},
  matchEnded: async () => {},
  seatAbandoned: () => {},
  roomClosed: () => {},
  owed: () => NOTHING_OWED,
  settled: async () => {},
  onTold: () => {},
}

type Opening = { kind: 'open'; record: RoomRecord; hostUserId: string | null } | { kind: 'refused' }

/** What every procedure for servers says. */
const Answer = v.object({
  ok: v.boolean(),
  reason: v.optional(v.string()),
  host_user_id: v.nullish(v.string(), null),
  over: v.optional(v.array(v.string()), []),
})

/** Who shows an access token. `later` waits for a backend that is away; it answers null for a token that is not accepted. */
export type Identity =
  | { kind: 'player'; userId: string }
  | { kind: 'guest' | 'refused' }
  | { kind: 'unanswered'; later: () => Promise<string | null> }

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
  /** Goes on where the process before this one ended. */
  resume(code: string, owed: readonly Owed[], seats: Seats): RoomRecord
  /**
   * Ends every table that an earlier process had and this one has not. Answers which of the kept ones were over for the
   * backend already. Leaving those costs nothing for as long as no server said a word.
   */
  endLostRooms(kept: () => readonly string[], silentMs?: () => number): Promise<readonly string[]>
  /** Tells what is still to be told, and which tables the next process will find. */
  close(kept: readonly string[]): Promise<void>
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
      if (!answer) return { kind: 'unanswered', later: () => accountLater(ask) }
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
    resume: (code, owed, seats) => (backend ? roomRecord(code, owed, seats) : NO_RECORD),
    async endLostRooms(kept, silentMs) {
      if (!backend) return []
      const silence = () => silentMs && { p_silent_seconds: Math.max(0, silentMs() / 1000) }
      // Tables that open while the backend is still away are not lost.
      const told = untilAnswered(() => call('server_rooms_lost_v1', { p_kept: kept(), ...silence() }))
      const answer = await within(START_PATIENCE_MS, told).catch(() => null)
      if (answer) return answer.over
      console.error('game server: the backend does not answer; until it does, nothing is paid at the tables')
      return []
    },
    async close(kept) {
      isClosing = true
      beginClosing()
      if (!backend) return
      await within(RESULT_PATIENCE_MS, Promise.all(waiting)).catch(() => {})
      await repeat('server_rooms_lost_v1', { p_kept: kept })
    },
  }

  async function accountLater(ask: () => Promise<{ userId: string | undefined }>): Promise<string | null> {
    const answer = await untilAnswered(ask)
    // The next process asks again. Until then nobody may be told that this is a guest.
    if (!answer && isClosing) return new Promise(() => {})
    return answer?.userId ?? null
  }

  function recordLater(code: string, hostUserId: string | null): RoomRecord {
    if (!backend) return NO_RECORD
    // Should the code be taken, it is by the very request that got no answer.
    return roomRecord(code, [{ name: 'server_room_open_v1', args: { p_host_user_id: hostUserId } }])
  }

  function roomRecord(code: string, before: readonly Owed[] = [], seatsBefore?: Seats): RoomRecord {
    let line = Promise.resolve()
    let phase = 0
    let owed = NOTHING_OWED
    let hearTold = () => {}

    async function tell(name: string, args: object = {}, complete = async () => args, isOld = () => false) {
      const debt: Owed = { name, args }
      owed = [...owed, debt]
      const told = line.then(async () => {
        const known = await complete()
        if (!isOld()) await repeat(name, { p_room_id: code, ...known })
        owed = owed.filter((one) => one !== debt)
        hearTold()
      })
      line = told
      waiting.add(told)
      void told.then(() => waiting.delete(told))
      return told
    }

    const matchStarted = (seats: Seats) =>
      void tell('server_match_start_v1', {}, async () => ({ p_seats: await seats() }))

    for (const { name, args } of before) {
      if (name === 'server_match_start_v1' && seatsBefore) matchStarted(seatsBefore)
      else void tell(name, args)
    }
    return {
      matchStarted,
      handIsPlayed(isPlayed) {
        phase += 1
        const told = phase
        // Only the last one counts, and a match may outlast a backend that is away for long.
        owed = owed.filter(({ name }) => name !== 'server_match_phase_v1')
        void tell('server_match_phase_v1', { p_penalty_active: isPlayed }, undefined, () => told !== phase)
      },
      matchEnded: (result) =>
        within(RESULT_PATIENCE_MS, tell('server_match_end_v1', { p_result: result })).catch(() => {}),
      seatAbandoned: (userId) => void tell('server_seat_abandoned_v1', { p_user_id: userId }),
      roomClosed: () => void tell('server_room_close_v1'),
      owed: () => owed,
      settled: () => within(RESULT_PATIENCE_MS, line).catch(() => {}),
      onTold(listener) {
        hearTold = listener
      },
    }
  }

  /** Every one of these calls may come twice without harm. */
  async function repeat(name: string, args: Record<string, unknown>): Promise<void> {
    if (await untilAnswered(() => call(name, args))) return
    console.error(`game server: the backend has not heard of ${name}`, args.p_room_id ?? '')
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
