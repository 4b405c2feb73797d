import type { IncomingMessage, ServerResponse } from 'node:http'

/**
 * Serves the URL of the game server, which a page reads before it renders. It works on any port and for other devices
 * in the same network. Behind a proxy with HTTPS it returns a 404, because the page can derive the URL itself.
 */
export function answerSocketConfig(request: IncomingMessage, response: ServerResponse, gamePort: number): void {
  const { host = 'localhost', 'x-forwarded-proto': outside } = request.headers
  const address = `http://${host}`
  if (outside === 'https' || !URL.canParse(address)) {
    response.writeHead(404).end()
    return
  }
  const { hostname } = new URL(address)
  const config = { wsUrl: `ws://${hostname}:${gamePort}/ws`, updatedAt: new Date().toISOString() }
  response.writeHead(200, { 'content-type': 'application/json', 'cache-control': 'no-store' })
  response.end(JSON.stringify(config))
}
