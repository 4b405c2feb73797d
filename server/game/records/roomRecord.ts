import { type BackendCalls, RESULT_PATIENCE_MS, repeat, within } from './backendCalls'

export type MatchResult = {
  abandoned: boolean
  hands_played: number
  winner_team: 'A' | 'B' | null
  lifelines_a: number
  lifelines_b: number
  /** The seats of players who have not left for good. They are paid even if they are disconnected at the end. */
  stayed: readonly string[]
}

type SeatRecord = { seat_id: string; user_id: string | null; is_bot: boolean }
/** Returns the players of a room, once all accounts are known. */
export type Seats = () => Promise<SeatRecord[]>

/** A call that the backend has not confirmed yet. */
export type Owed = { readonly name: string; readonly args: object }

/** Reports the events of a room to the backend, in order. Only the end of a match waits for the response. */
export type RoomRecord = {
  matchStarted(seats: Seats): void
  /** Reports whether a hand is being played. During a hand, leaving costs coins. */
  handIsPlayed(isPlayed: boolean): void
  /** Resolves once the result is stored, or after a timeout. */
  matchEnded(result: MatchResult): Promise<void>
  seatAbandoned(userId: string): void
  roomClosed(): void
  /** The calls that are not confirmed yet. They can be repeated safely. Every change creates a new list. */
  owed(): readonly Owed[]
  /** Resolves once all calls are confirmed, or after a timeout. */
  settled(): Promise<void>
  onTold(listener: () => void): void
}

const NOTHING_OWED: readonly Owed[] = []

/** The record of a room on a server without a backend. */
export const NO_RECORD: RoomRecord = {
  matchStarted: () => {},
  handIsPlayed: () => {},
  matchEnded: async () => {},
  seatAbandoned: () => {},
  roomClosed: () => {},
  owed: () => NOTHING_OWED,
  settled: async () => {},
  onTold: () => {},
}

/** `before` contains the calls of an earlier process that the backend has not confirmed. They are sent first. */
export function createRoomRecord(
  calls: BackendCalls,
  code: string,
  before: readonly Owed[] = [],
  seatsBefore?: Seats,
): RoomRecord {
  let line = Promise.resolve()
  let phase = 0
  let owed = NOTHING_OWED
  let hearTold = () => {}

  async function tell(name: string, args: object = {}, complete = async () => args, isOld = () => false) {
    const debt: Owed = { name, args }
    owed = [...owed, debt]
    const told = line.then(async () => {
      const known = await complete()
      if (!isOld()) await repeat(calls, name, { p_room_id: code, ...known })
      owed = owed.filter((one) => one !== debt)
      hearTold()
    })
    line = told
    calls.waiting.add(told)
    void told.then(() => calls.waiting.delete(told))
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
      // Earlier reports of the same kind are removed, because only the last one counts and the backend may be down for
      // a long time.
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
