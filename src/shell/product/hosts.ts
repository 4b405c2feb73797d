type HostSettings = {
  /** Host name of the product's web site, without "www.". */
  main?: string
  /** Numeric address at which the same server also answers. */
  server?: string
  /** Host that serves this application as the 29 app. */
  kestani?: string
  maker?: string
  /** Ending of the host names of temporary tunnels to a game server. */
  tunnelSuffix?: string
}

/** Where a deployment lives. Lists, so that a setting that is not given matches no host. */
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

/** The product's web site under both its names; its addresses open the phone app. */
export const LINK_HOSTS = hosts.linkHosts
/** The same, and the server's numeric address. */
export const MAIN_HOSTS = hosts.mainHosts
export const KESTANI_HOSTS = hosts.kestaniHosts
export const TUNNEL_SUFFIXES = hosts.tunnelSuffixes
/** Origins without a slash at the end; undefined when the deployment names none. */
export const PUBLIC_ORIGIN = hosts.publicOrigin
export const KESTANI_ORIGIN = hosts.kestaniOrigin
export const MAKER_ORIGIN = hosts.makerOrigin
export const PRODUCTION_SOCKET_URL = hosts.productionSocketUrl
