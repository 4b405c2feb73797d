import { createHmac } from 'node:crypto'
import type { SeatedPlayer } from '../room'
import type { GameSettings } from '../settings'

/**
 * The time for which a password of the TURN server is valid. Pages request a new one every half an hour, for their next
 * calls. Some TURN servers also end running calls with an expired password, so it is valid for a whole evening.
 */
const TURN_PASSWORD_SECONDS = 6 * 60 * 60

export const isTurnServer = ({ urls }: RTCIceServer) => [urls].flat().some((url) => /^turns?:/i.test(url))

/**
 * Returns the ICE servers for the voice chat of a player. TURN servers forward the data of calls, so they need a
 * password, which only players at a table receive. It is derived from the secret that the TURN server also knows.
 */
export function iceServersFor(
  { iceServers, turnSecret }: GameSettings,
  seated: SeatedPlayer | null,
): { iceServers: RTCIceServer[]; turnEnabled: boolean } {
  const publicServers = iceServers.filter((server) => !isTurnServer(server))
  const turnServers = iceServers.filter(isTurnServer)
  if (!seated || !turnSecret || turnServers.length === 0) return { iceServers: publicServers, turnEnabled: false }
  // The TURN server compares this time with its own clock, so a clock that was changed for a test is not used.
  const expiresAt = Math.floor(Date.now() / 1000) + TURN_PASSWORD_SECONDS
  const username = `${expiresAt}:${seated.room.code}-${seated.seat.id}`
  const credential = createHmac('sha1', turnSecret).update(username).digest('base64')
  const usableTurnServers = turnServers.map(({ urls }) => ({ urls, username, credential }))
  return { iceServers: [...publicServers, ...usableTurnServers], turnEnabled: true }
}
