/*
 * Turns the sign-in log into plain text, with a fixed header followed by one line for each event,
 * oldest first.
 */
import { getOAuthDiagEvents, OAUTH_DIAG_MAX_EVENTS, type OAuthDiagInfo } from './oauthDiagLog'

export const hasDetails = (info?: OAuthDiagInfo) => info !== undefined && Object.keys(info).length > 0

export function formatOAuthDiagReport(): string {
  const loggedEvents = getOAuthDiagEvents()
  const userAgent = typeof navigator === 'undefined' ? '' : navigator.userAgent
  const header = [
    'Velmora 304 — Native OAuth diagnostic events',
    `Generated: ${new Date().toISOString()}`,
    `Platform: ${userAgent.slice(0, 200) || '(unknown)'}`,
    `Events: ${loggedEvents.length}/${OAUTH_DIAG_MAX_EVENTS}`,
    '---',
  ]
  // Details that are missing or empty add nothing, so such a line ends with the event's name.
  const lines = loggedEvents.map(
    ({ name, t, info }) =>
      `${new Date(t).toISOString()}  ${name}${hasDetails(info) ? `  ${JSON.stringify(info)}` : ''}`,
  )
  return `${header.join('\n')}\n${lines.join('\n')}`
}
