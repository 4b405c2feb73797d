import { onPhoneBridge } from '../../shell/device/bridge'
import { LINK_HOSTS, PRODUCTION_SOCKET_URL, TUNNEL_SUFFIXES } from '../../shell/product/hosts'
import { readAddress } from '../../shell/texts/readAddress'
import { isSocketConfigSettled } from './runtimeSocketConfig'

/** What a deployment says about the way to its game server. */
type SocketPlaces = {
  mainHosts: readonly string[]
  /** `/ws` of the main host, for a deployment whose build names no game server. */
  productionUrl: string | undefined
  tunnelSuffixes: readonly string[]
  buildUrl: string | undefined
}

const PLACES: SocketPlaces = {
  mainHosts: LINK_HOSTS,
  productionUrl: PRODUCTION_SOCKET_URL,
  tunnelSuffixes: TUNNEL_SUFFIXES,
  buildUrl: import.meta.env.VITE_GAME_SOCKET_URL,
}

const LOCAL_HOSTS = ['localhost', '127.0.0.1']
const LOCAL_PORT = 5174

const currentPage = () => (typeof window === 'undefined' ? undefined : window.location)

/** Whether the address is a temporary tunnel that the page itself did not come through: it may be long gone. */
export function isTunnelSocketUrl(url: string, { tunnelSuffixes }: Pick<SocketPlaces, 'tunnelSuffixes'> = PLACES) {
  const page = currentPage()
  const host = readAddress(url)?.hostname
  if (!page || host === undefined) return false
  const isTunnel = (name: string) => tunnelSuffixes.some((suffix) => name.endsWith(suffix))
  return isTunnel(host) && !isTunnel(page.hostname)
}

export function resolveGameSocketUrl(places: SocketPlaces = PLACES): string {
  const page = currentPage()
  if (!page) return `ws://localhost:${LOCAL_PORT}/ws`
  const { hostname, protocol } = page
  const productionUrl = places.buildUrl || places.productionUrl
  if (productionUrl && (places.mainHosts.includes(hostname) || onPhoneBridge())) return productionUrl
  const served = window.__WS_CONFIG__?.wsUrl
  const named = (typeof served === 'string' && served) || places.buildUrl
  if (named && !isTunnelSocketUrl(named, places)) return named
  if (LOCAL_HOSTS.includes(hostname)) return `ws://${hostname}:${LOCAL_PORT}/ws`
  return `${protocol === 'https:' ? 'wss' : 'ws'}://${hostname}/ws`
}

let kept: string | undefined

/** Where all pages connect; worked out once, from the moment that the server's own word on it is known. */
export function defaultGameSocketUrl(): string {
  if (kept) return kept
  const url = resolveGameSocketUrl()
  if (isSocketConfigSettled()) kept = url
  return url
}
