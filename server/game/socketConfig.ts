import type { IncomingMessage, ServerResponse } from 'node:http'

/**
 * Serves the URL of the game server, which a page reads before it renders. The URL contains the host name of the
 * request, so other devices in the same network can use it. Behind a proxy with HTTPS the response is a 404, because
 * the page can derive the URL itself.
 */
export function serveSocketConfig(request: IncomingMessage, response: ServerResponse, gamePort: number): void {
  const { host = 'localhost', 'x-forwarded-proto': proxyProtocol } = request.headers
  const pageUrl = `http://${host}`
  if (proxyProtocol === 'https' || !URL.canParse(pageUrl)) {
    response.writeHead(404).end()
    return
  }
  const { hostname } = new URL(pageUrl)
  const config = { wsUrl: `ws://${hostname}:${gamePort}/ws`, updatedAt: new Date().toISOString() }
  response.writeHead(200, { 'content-type': 'application/json', 'cache-control': 'no-store' })
  response.end(JSON.stringify(config))
}
