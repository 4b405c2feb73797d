import { type BackendCalls, RESULT_PATIENCE_MS, repeat, within } from './backendCalls'

export type MatchResult = {
  abandoned: boolean
  hands_played: number
  winner_team: 'A' | 'B' | null
  lifelines_a: number
  lifelines_b: number
  /** Whose people have not left for good: they are paid, also when the end comes while they have no line. */
  stayed: readonly string[]
}

type SeatRecord = { seat_id: string; user_id: string | null; is_bot: boolean }
/** Who sits at the table, once every account at it is identified. */
export type Seats = () => Promise<SeatRecord[]>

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

/** `before` is what the backend has not heard of the room yet, and is told first. */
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
