import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Duplex } from 'node:stream'
import { createConnectionCounter } from '../connectionCounter'
import { networkOf, senderIp } from '../networkOf'
import type { GameSettings } from './settings'
import type { WarnOnce } from './warnOnce'

const PATH = '/ws'
const MAX_LOGGED_HOST_LENGTH = 100

type AdmissionResult = { ip: string; error: string | null }

/** Decides whether a client may connect. Errors are returned as the status line of the response. */
export function createAdmission(settings: GameSettings, warnOnce: WarnOnce) {
  const { isBehindProxy, maxConnections, maxConnectionsPerIp } = settings
  const connections = createConnectionCounter({ perIp: maxConnectionsPerIp, total: maxConnections })

  function warnIfIpIsMissing({ headers }: IncomingMessage): void {
    const isForwarded = headers['x-forwarded-for'] !== undefined
    if (isForwarded === isBehindProxy) return
    const advice = isBehindProxy ? 'Let the proxy send X-Forwarded-For' : 'Set GAME_BEHIND_PROXY=1'
    warnOnce('proxy', `these players come through a proxy and share one address and its limits. ${advice}.`)
  }

  function hasRoomFor(ip: string): boolean {
    const limit = connections.reachedLimit(ip)
    if (limit === 'total') {
      warnOnce(
        'connections',
        `all ${maxConnections} connections are taken, and further players refused (GAME_CONNECTIONS).`,
      )
    } else if (limit === 'perIp') {
      const advice =
        'For a proxy set GAME_BEHIND_PROXY=1 and let it send X-Forwarded-For; for a hall raise GAME_PLAYERS_PER_ADDRESS.'
      warnOnce('address', `${maxConnectionsPerIp} connections come from one address, which gets no more. ${advice}`)
    } else if (limit === 'perNetwork') {
      const advice = 'If it is a mobile network with many players, raise GAME_CONNECTIONS.'
      warnOnce('network', `a fifth of all connections come from ${networkOf(ip)}::/48, which gets no more. ${advice}`)
    }
    return limit === null
  }

  function isKnown(request: IncomingMessage): boolean {
    if (isKnownSite(request, settings)) return true
    const [site, host] = [request.headers.origin, request.headers.host].map((name) =>
      name?.slice(0, MAX_LOGGED_HOST_LENGTH),
    )
    const advice =
      'If it is yours, let the proxy pass on the Host that browsers send, or name the site in GAME_ORIGINS.'
    warnOnce('site', `pages of ${site} are refused, since they asked for the host ${host}. ${advice}`)
    return false
  }

  return {
    checkRequest(request: IncomingMessage): AdmissionResult {
      const ip = senderIp(request, isBehindProxy)
      if (request.url?.split('?')[0] !== PATH) return { ip, error: '404 Not Found' }
      warnIfIpIsMissing(request)
      if (!isKnown(request)) return { ip, error: '403 Forbidden' }
      return { ip, error: hasRoomFor(ip) ? null : '503 Service Unavailable' }
    },
    /**
     * Responds to plain HTTP requests. They are health checks, unless a proxy has removed the header that requests a
     * WebSocket.
     */
    handleHttpRequest({ headers }: IncomingMessage, response: ServerResponse): void {
      if (headers['sec-websocket-key'] === undefined) {
        response.writeHead(200, { 'content-type': 'text/plain', 'cache-control': 'no-store' }).end('ok\n')
        return
      }
      warnOnce('upgrade', 'no page can connect, since the proxy does not pass on the headers Upgrade and Connection.')
      response.writeHead(426, { connection: 'upgrade', upgrade: 'websocket' }).end()
    },
    /** Counts a connection towards the limits until it closes. */
    enter: (ip: string, connection: Duplex) => connections.add(ip, connection),
  }
}

/**
 * True for requests from our own pages and from programs other than browsers, which send no `Origin` header. The pages
 * of the phone app have the origin `localhost`.
 */
function isKnownSite({ headers }: IncomingMessage, { origins }: GameSettings): boolean {
  const { origin, host } = headers
  if (!origin || origins.includes(origin)) return true
  const site = URL.canParse(origin) ? new URL(origin).hostname : ''
  // Pages on the host with "www." connect to the one without.
  const siteWithoutWww = site.replace(/^www\./, '')
  return ['localhost', '127.0.0.1', host?.replace(/:\d+$/, '')].some((own) => own === site || own === siteWithoutWww)
}
