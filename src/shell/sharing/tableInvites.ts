import type { SharePayload } from './shareWithFallback'
import { encodeUrlPart, publicSiteOrigin } from './siteOrigin'

const TITLE = 'Velmora 304 — Private Table'

export const privateTableInviteText = (code: string) => `Join my Velmora 304 private table. Code: ${code}`

/** Returns a URL that opens the private table page with the code filled in. */
export const privateTableJoinUrl = (code: string, origin = publicSiteOrigin()) =>
  `${origin}/private-table?join=${encodeUrlPart(code)}`

/** Returns a short URL that redirects to the private table page with the code filled in. */
export const inviteCodeUrl = (code: string, origin = publicSiteOrigin()) => `${origin}/r/${encodeUrlPart(code)}`

export function privateTableSharePayload(code: string, origin?: string): SharePayload {
  return { title: TITLE, text: privateTableInviteText(code), url: privateTableJoinUrl(code, origin) }
}

// The functions below ignore the inviting player's seat and team, because the invited friend can take any free seat.

const roomJoinUrl = (roomCode: string, _seat: string, origin?: string) => privateTableJoinUrl(roomCode, origin)

function roomInviteText(roomCode: string, seat: string, _team: string, url = roomJoinUrl(roomCode, seat)) {
  return ['Join my Velmora 304 private table.', `Room code: ${roomCode}`, url].join('\n')
}

export function roomInviteSharePayload(roomCode: string, seat: string, team: string, origin?: string): SharePayload {
  const url = roomJoinUrl(roomCode, seat, origin)
  return { title: TITLE, text: roomInviteText(roomCode, seat, team, url), url }
}
