import { type BackendCalls, callUntilConfirmed, RESULT_TIMEOUT_MS, withTimeout } from './backendCalls'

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
export type PendingCall = { readonly name: string; readonly args: object }

/** Reports the events of a room to the backend, in order. Only the end of a match waits for the response. */
export type RoomRecord = {
  matchStarted(seats: Seats): void
  /** Reports whether a hand is being played. During a hand, leaving costs coins. */
  setHandRunning(isPlayed: boolean): void
  /** Reports the result of a match. Resolves once the backend has stored the result, or after a timeout. */
  matchEnded(result: MatchResult): Promise<void>
  seatAbandoned(userId: string): void
  roomClosed(): void
  /** The calls that are not confirmed yet. They can be repeated safely. Every change creates a new list. */
  pendingCalls(): readonly PendingCall[]
  /** Resolves once the backend has confirmed all pending calls, or after a timeout. */
  whenConfirmed(): Promise<void>
  onConfirmed(listener: () => void): void
}

const NO_PENDING_CALLS: readonly PendingCall[] = []

/** The record of a room on a server without a backend. */
export const NO_RECORD: RoomRecord = {
  matchStarted: () => {},
  setHandRunning: () => {},
  matchEnded: async () => {},
  seatAbandoned: () => {},
  roomClosed: () => {},
  pendingCalls: () => NO_PENDING_CALLS,
  whenConfirmed: async () => {},
  onConfirmed: () => {},
}

/** `before` contains the calls of an earlier process that the backend has not confirmed. They are sent first. */
export function createRoomRecord(
  calls: BackendCalls,
  code: string,
  before: readonly PendingCall[] = [],
  seatsBefore?: Seats,
): RoomRecord {
  let queue = Promise.resolve()
  let phase = 0
  let pendingCalls = NO_PENDING_CALLS
  let notifyConfirmed = () => {}

  async function report(name: string, args: object = {}, completeArgs = async () => args, isOutdated = () => false) {
    const pendingCall: PendingCall = { name, args }
    pendingCalls = [...pendingCalls, pendingCall]
    const work = queue.then(async () => {
      const completedFields = await completeArgs()
      const isConfirmed =
        isOutdated() || (await callUntilConfirmed(calls, name, { p_room_id: code, ...completedFields }))
      if (!isConfirmed) return
      pendingCalls = pendingCalls.filter((otherCall) => otherCall !== pendingCall)
      calls.unconfirmedReports.delete(unconfirmedReport)
      notifyConfirmed()
    })
    const unconfirmedReport = { name, code, work }
    calls.unconfirmedReports.add(unconfirmedReport)
    queue = work
    return work
  }

  const matchStarted = (seats: Seats) =>
    void report('server_match_start_v1', {}, async () => ({ p_seats: await seats() }))

  for (const { name, args } of before) {
    if (name === 'server_match_start_v1' && seatsBefore) matchStarted(seatsBefore)
    else void report(name, args)
  }
  return {
    matchStarted,
    setHandRunning(isPlayed) {
      phase += 1
      const call = phase
      // Earlier reports of the same kind are removed, because only the last one counts and the backend may be down for
      // a long time.
      pendingCalls = pendingCalls.filter(({ name }) => name !== 'server_match_phase_v1')
      void report('server_match_phase_v1', { p_penalty_active: isPlayed }, undefined, () => call !== phase)
    },
    matchEnded: (result) =>
      withTimeout(RESULT_TIMEOUT_MS, report('server_match_end_v1', { p_result: result })).catch(() => {}),
    seatAbandoned: (userId) => void report('server_seat_abandoned_v1', { p_user_id: userId }),
    roomClosed: () => void report('server_room_close_v1'),
    pendingCalls: () => pendingCalls,
    whenConfirmed: () => withTimeout(RESULT_TIMEOUT_MS, queue).catch(() => {}),
    onConfirmed(listener) {
      notifyConfirmed = listener
    },
  }
}
