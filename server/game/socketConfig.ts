import type { IncomingMessage, ServerResponse } from 'node:http'

/**
 * The page reads this before its first render, to find the game server that runs beside it on whatever port, also from
 * another device at home. Behind a proxy that speaks https the page finds the way by itself.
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
