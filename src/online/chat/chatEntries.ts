import type { SeatId } from '../../engine/rules/seats'
import type { RoomChatMessage } from '../../engine/wire/serverFrames'
import { formatRelativeTime } from '../../shell/texts/relativeTime'

/** A message of this player that is shown before the server returns it. */
export interface ChatEcho {
  tempId: string
  text: string
  sentAtMs: number
  status: 'sending' | 'failed'
  /** The newest message in the log when this one was sent. */
  lastChatId: number
}

export type ChatDisplayEntry =
  ({ kind: 'server' } & RoomChatMessage) | ({ kind: 'local'; fromPlayerId: SeatId } & ChatEcho)

export type SeatNames = Partial<Record<string, string>>

export function mergeChatMessages(
  log: readonly RoomChatMessage[],
  echoes: readonly ChatEcho[],
  mySeat: SeatId,
): ChatDisplayEntry[] {
  return [
    ...log.map((message) => ({ kind: 'server', ...message }) as const),
    ...echoes.map((echo) => ({ kind: 'local', fromPlayerId: mySeat, ...echo }) as const),
  ]
}

/** Returns only the echoes whose messages the server has not returned yet. */
export function dropEchoedMessages(
  log: readonly RoomChatMessage[],
  echoes: readonly ChatEcho[],
  mySeat: SeatId,
): readonly ChatEcho[] {
  let remainingEchoes = echoes
  for (const { fromPlayerId, text } of log) {
    if (remainingEchoes.length === 0) break
    const matchingEcho =
      fromPlayerId === mySeat && remainingEchoes.find((echo) => echo.status === 'sending' && echo.text === text)
    if (matchingEcho) remainingEchoes = remainingEchoes.filter((echo) => echo !== matchingEcho)
  }
  return remainingEchoes
}

/**
 * Returns the echoes without failed ones whose messages have arrived after all: on a stalled connection, the server
 * returns a message late.
 */
export const dropLateMessages = (
  log: readonly RoomChatMessage[],
  echoes: readonly ChatEcho[],
  mySeat: SeatId,
): readonly ChatEcho[] =>
  echoes.filter(
    ({ status, text, lastChatId }) =>
      status === 'sending' ||
      !log.some((message) => message.fromPlayerId === mySeat && message.text === text && message.chatId > lastChatId),
  )

export const relativeChatTime = (sentAt: string, nowMs: number): string =>
  formatRelativeTime(sentAt, nowMs, { justNow: 'now', unknown: '', datedAfterDays: Number.POSITIVE_INFINITY })

export function chatSenderLabel(seat: string, seatNames: SeatNames): string {
  const name = seatNames[seat]
  if (name?.trim()) return name
  return seat.startsWith('P') ? `Seat ${seat.slice(1)}` : seat
}
