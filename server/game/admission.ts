import type { IncomingMessage } from 'node:http'
import { senderOf } from '../networkOf'
import type { GameSettings } from './settings'

const PATH = '/ws'

type Verdict = { address: string; refusal: string | null }

/** Who may open a connection. Refusals are the status line of the answer. */
export function createAdmission(settings: GameSettings) {
  const perAddress = new Map<string, number>()
  let open = 0
  let hasWarned = false

  return {
    judge(request: IncomingMessage): Verdict {
      if (request.headers['x-forwarded-for'] && !settings.isBehindProxy && !hasWarned) {
        hasWarned = true
        console.warn(
          'game server: these players come through a proxy and share one address and its limits. Set GAME_BEHIND_PROXY=1.',
        )
      }
      const address = senderOf(request, settings.isBehindProxy)
      const isFull =
        open >= settings.maxConnections || (perAddress.get(address) ?? 0) >= settings.maxConnectionsPerAddress
      const refusal =
        (request.url?.split('?')[0] !== PATH && '404 Not Found') ||
        (!isKnownSite(request, settings) && '403 Forbidden') ||
        (isFull && '503 Service Unavailable') ||
        null
      return { address, refusal }
    },
    enter(address: string): void {
      open += 1
      perAddress.set(address, (perAddress.get(address) ?? 0) + 1)
    },
    leave(address: string): void {
      open -= 1
      const left = (perAddress.get(address) ?? 1) - 1
      if (left > 0) perAddress.set(address, left)
      else perAddress.delete(address)
    },
  }
}

/** Programs other than browsers name no origin. The phone app's pages come from `localhost`. */
function isKnownSite({ headers }: IncomingMessage, { origins }: GameSettings): boolean {
  const { origin, host } = headers
  if (!origin || origins.includes(origin)) return true
  const site = URL.canParse(origin) ? new URL(origin).hostname : ''
  return ['localhost', '127.0.0.1', host?.replace(/:\d+$/, '')].includes(site)
}
