/*
 * Turns the server's error text into words for the player and tells whether the text means that
 * the table is gone. Both functions look the text up with matchServerText, each in its own rule
 * list, and have a fallback for a text that no rule matches.
 */
import { matchServerText, type ServerTextRules } from '../room/matchServerText'

export const SERVER_UNAVAILABLE = 'Game server unavailable — please check your connection.'

/**
 * Specific phrases stand above shorter ones that they contain: "already bound" and "seat already
 * taken" come before "already". Keep this order when adding a rule, because a text can fit several
 * of them.
 */
const TEXTS: ServerTextRules<string> = [
  [['rate_limited', 'rate-limited'], 'Too many quick taps — give the table a moment and try again.'],
  [['not found'], 'This table no longer exists. The host may have closed it.'],
  [['closed'], 'This table has already started or closed.'],
  [['expired'], 'This table session has refreshed — please rejoin to take your seat again.'],
  [['forbidden'], 'Action rejected by the server — please refresh and try again.'],
  [['already bound'], 'This device is already in another private table — leave that one first to join here.'],
  [['seat already taken'], 'That seat just filled up — please try again, the server will pick a fresh seat.'],
  [['token'], 'Reconnect token invalid — please rejoin from the lobby.'],
  [['all players must be ready'], 'Somebody is not ready any more.'],
  [['already'], 'Action conflict — please refresh and try again.'],
]

/** Why something was refused in the waiting room, in words for the player. */
export function roomErrorMessage(error: string): string {
  return matchServerText(TEXTS, error) ?? `Server returned: ${error}`
}

/**
 * Narrower than the phrases in TEXTS: a bare "not found" or "closed" is not listed, since it need
 * not refer to the room.
 */
const ENDS: ServerTextRules<true> = [[['room not found', 'room is closed'], true]]

/** There is no table any more that one could come back to. */
export const isTableGone = (error: string): boolean => matchServerText(ENDS, error) ?? false
