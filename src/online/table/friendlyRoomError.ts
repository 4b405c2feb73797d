import { matchServerText, type ServerTextRules } from '../room/matchServerText'

const TEXTS: ServerTextRules<string> = [
  [['rate_limited', 'rate-limited'], 'Too many quick taps — give the table a moment and try again.'],
  [['was lost'], 'The game server started anew and could not bring this table back. It costs nobody anything.'],
  [['not found'], 'This table no longer exists. The host may have closed it.'],
  [['closed'], 'This table has already closed.'],
  [['expired'], 'This table session has refreshed — please rejoin to take your seat again.'],
  [['forbidden'], 'Action rejected by the server. Please refresh and try again.'],
  [['token'], 'This table session is no longer valid — please rejoin to take your seat again.'],
]

/** Why the server did not give the seat back, in words for the player. */
export function friendlyRoomError(reason: string): string {
  return matchServerText(TEXTS, reason) ?? `Server returned: ${reason}`
}

const ENDS: ServerTextRules<true> = [[['room is closed'], true]]

/** The seat may still be good, but there is no table any more. */
export const isTableGone = (reason: string): boolean => matchServerText(ENDS, reason) ?? false
