import type { SeatId } from '../../engine/rules/seats'
import type { TableSeat } from '../../engine/view/tableView'

export type SEAT_PRESENCE =
  'human-online' | 'human-voice' | 'human-typing' | 'human-idle' | 'reconnecting' | 'bot-temp' | 'bot-original'

const PRESENCES: Readonly<Record<SEAT_PRESENCE, { label: string; colour: string }>> = {
  'human-online': { label: 'Online', colour: 'var(--seat-pip-online, #4ade80)' },
  'human-voice': { label: 'Speaking', colour: 'var(--seat-pip-voice, #f1d27a)' },
  'human-typing': { label: 'Typing…', colour: 'var(--seat-pip-typing, #7dd3fc)' },
  'human-idle': { label: 'Idle', colour: 'var(--seat-pip-idle, #a8a29e)' },
  reconnecting: { label: 'Reconnecting', colour: 'var(--seat-pip-reconnecting, #fb923c)' },
  'bot-temp': { label: 'Bot · Held', colour: 'var(--seat-pip-bot-temp, #60a5fa)' },
  'bot-original': { label: 'Bot', colour: 'var(--seat-pip-bot-original, #94a3b8)' },
}

/** Seats in one of these states are listed in the banner of disconnected players. */
export const TRANSIT_PRESENCE: ReadonlySet<SEAT_PRESENCE> = new Set<SEAT_PRESENCE>(['reconnecting', 'bot-temp'])

export const seatPresenceLabel = (presence: SEAT_PRESENCE): string => PRESENCES[presence].label
export const seatPresenceColor = (presence: SEAT_PRESENCE): string => PRESENCES[presence].colour

export interface SeatPresenceInput {
  snapshot: { playerId: SeatId; connected: boolean; isBot: boolean; botTookOver?: boolean }
  voiceActive?: boolean
  typing?: boolean
  idle?: boolean
  /** The time at which the player disconnected, in epoch ms. */
  droppedAt?: number
}

interface SeatPresenceOptions {
  now?: () => number
  /** The time in ms, counted from the disconnection, after which a bot takes over the seat. */
  graceWindowMs?: number
  /** The time in ms, counted from the disconnection, in which the player can take the seat back from the bot. */
  restoreWindowMs?: number
}

export interface SeatPresenceView {
  playerId: SeatId
  status: SEAT_PRESENCE
  secondsRemaining?: number
}

export function deriveSeatPresence(input: SeatPresenceInput, options: SeatPresenceOptions = {}): SeatPresenceView {
  const { snapshot, droppedAt } = input
  const { now = Date.now, graceWindowMs = 20_000, restoreWindowMs = 120_000 } = options
  const { playerId } = snapshot
  const countdownOf = (windowMs: number) =>
    droppedAt ? { secondsRemaining: Math.max(0, Math.floor((droppedAt + windowMs - now()) / 1000)) } : {}
  if (snapshot.botTookOver) return { playerId, status: 'bot-temp', ...countdownOf(restoreWindowMs) }
  if (snapshot.isBot) return { playerId, status: 'bot-original' }
  if (!snapshot.connected) return { playerId, status: 'reconnecting', ...countdownOf(graceWindowMs) }
  if (input.voiceActive) return { playerId, status: 'human-voice' }
  if (input.typing) return { playerId, status: 'human-typing' }
  return { playerId, status: input.idle ? 'human-idle' : 'human-online' }
}

/**
 * Returns the presence of a seat for the table. A seat that a bot has taken over has no countdown, because its player
 * can return until the end of the match.
 */
export function presenceOfSeat(seat: TableSeat, voiceActive = false): SeatPresenceView {
  const { id, connected, isBot, botTookOver, droppedAtMs } = seat
  return deriveSeatPresence({
    snapshot: { playerId: id, connected: connected !== false, isBot, botTookOver },
    voiceActive,
    droppedAt: botTookOver ? undefined : droppedAtMs,
  })
}

/** Returns 75 as "1:15" and 19 as "19s". */
export function formatSeatSeconds(seconds: number): string {
  if (seconds < 60) return `${seconds}s`
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
}
