import { isPhoneApp } from '../../shell/device/bridge'
import { LINK_HOSTS, PRODUCTION_SOCKET_URL, TUNNEL_SUFFIXES } from '../../shell/product/hosts'
import { parseUrl } from '../../shell/texts/parseUrl'
import { isSocketConfigLoaded } from './runtimeSocketConfig'

/** The settings from which the URL of the game server is derived. */
type SocketUrlSettings = {
  mainHosts: readonly string[]
  /** The game server for pages on `mainHosts` and for the phone app, if `buildUrl` is not set. */
  productionUrl: string | undefined
  tunnelSuffixes: readonly string[]
  buildUrl: string | undefined
}

const URL_SETTINGS: SocketUrlSettings = {
  mainHosts: LINK_HOSTS,
  productionUrl: PRODUCTION_SOCKET_URL,
  tunnelSuffixes: TUNNEL_SUFFIXES,
  buildUrl: import.meta.env.VITE_GAME_SOCKET_URL,
}

const LOCAL_HOSTS = ['localhost', '127.0.0.1']
const LOCAL_PORT = 5174

const currentPage = () => (typeof window === 'undefined' ? undefined : window.location)

/**
 * True if the URL belongs to a temporary tunnel, but this page was not loaded through one. The tunnel may no longer
 * exist.
 */
export function isTunnelSocketUrl(
  url: string,
  { tunnelSuffixes }: Pick<SocketUrlSettings, 'tunnelSuffixes'> = URL_SETTINGS,
) {
  const page = currentPage()
  const host = parseUrl(url)?.hostname
  if (!page || host === undefined) return false
  const isTunnel = (name: string) => tunnelSuffixes.some((suffix) => name.endsWith(suffix))
  return isTunnel(host) && !isTunnel(page.hostname)
}

export function resolveGameSocketUrl(settings: SocketUrlSettings = URL_SETTINGS): string {
  const page = currentPage()
  if (!page) return `ws://localhost:${LOCAL_PORT}/ws`
  const { hostname, protocol } = page
  const productionUrl = settings.buildUrl || settings.productionUrl
  if (productionUrl && (settings.mainHosts.includes(hostname) || isPhoneApp())) return productionUrl
  const configuredUrl = window.__WS_CONFIG__?.wsUrl
  const configured = (typeof configuredUrl === 'string' && configuredUrl) || settings.buildUrl
  if (configured && !isTunnelSocketUrl(configured, settings)) return configured
  if (LOCAL_HOSTS.includes(hostname)) return `ws://${hostname}:${LOCAL_PORT}/ws`
  return `${protocol === 'https:' ? 'wss' : 'ws'}://${hostname}/ws`
}

let configuredUrl: string | undefined

/** Returns the URL of the game server. The result is cached as soon as the runtime configuration has been loaded. */
export function defaultGameSocketUrl(): string {
  if (configuredUrl) return configuredUrl
  const url = resolveGameSocketUrl()
  if (isSocketConfigLoaded()) configuredUrl = url
  return url
}
