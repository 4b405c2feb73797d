type HostSettings = {
  /** Host name of the Velmora 304 web site, without "www.". */
  main?: string
  /** IP address of the server that hosts the web site. */
  server?: string
  /** Host name of the Kestani 29 web site, which runs this application, too. */
  kestani?: string
  maker?: string
  /** Suffix of the host names of temporary tunnels to a game server. */
  tunnelSuffix?: string
}

/**
 * Derives host names and URLs from the deployment's settings. Each host name is returned as a list, which is empty if
 * the setting is missing.
 */
export function readHosts(settings: HostSettings) {
  const list = (text?: string) => (text?.trim() ? [text.trim().toLowerCase()] : [])
  const linkHosts = list(settings.main).flatMap((host) => [host, `www.${host}`])
  const originOf = ([host]: string[]) => (host ? `https://${host}` : undefined)
  return {
    linkHosts,
    mainHosts: [...linkHosts, ...list(settings.server)],
    kestaniHosts: list(settings.kestani),
    tunnelSuffixes: list(settings.tunnelSuffix),
    publicOrigin: originOf(linkHosts),
    kestaniOrigin: originOf(list(settings.kestani)),
    makerOrigin: originOf(list(settings.maker)),
    productionSocketUrl: linkHosts[0] ? `wss://${linkHosts[0]}/ws` : undefined,
  }
}

const hosts = readHosts({
  main: import.meta.env.VITE_MAIN_HOST,
  server: import.meta.env.VITE_SERVER_ADDRESS,
  kestani: import.meta.env.VITE_KESTANI_HOST,
  maker: import.meta.env.VITE_MAKER_HOST,
  tunnelSuffix: import.meta.env.VITE_TUNNEL_SUFFIX,
})

/** The web site's host name with and without "www.". Links to these hosts open the phone app. */
export const LINK_HOSTS = hosts.linkHosts
/** `LINK_HOSTS` and the server's IP address. */
export const MAIN_HOSTS = hosts.mainHosts
export const KESTANI_HOSTS = hosts.kestaniHosts
export const TUNNEL_SUFFIXES = hosts.tunnelSuffixes
/** Origins without a trailing slash; undefined if the deployment has not set them. */
export const PUBLIC_ORIGIN = hosts.publicOrigin
export const KESTANI_ORIGIN = hosts.kestaniOrigin
export const MAKER_ORIGIN = hosts.makerOrigin
export const PRODUCTION_SOCKET_URL = hosts.productionSocketUrl
