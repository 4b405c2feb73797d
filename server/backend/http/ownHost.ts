import { hostname, networkInterfaces } from 'node:os'

/** Returns the host names and IP addresses under which players can reach this machine. */
export function ownHosts(): string[] {
  const machine = hostname().toLowerCase()
  const addresses = Object.values(networkInterfaces()).flatMap(
    (interfaces) => interfaces?.map(({ address }) => address) ?? [],
  )
  const settings = [process.env.VITE_MAIN_HOST, process.env.VITE_KESTANI_HOST].map((host) => host?.trim().toLowerCase())
  return ['localhost', '127.0.0.1', machine, `${machine}.local`, ...addresses, ...settings].flatMap(
    (host) => host || [],
  )
}

/**
 * Whether a `Host` header names this machine. Clients can send any name: a link with a foreign name would send a
 * player's sign-in code to another server, and a page under that name could read the responses.
 */
export function isOwnHost(host: string | undefined): boolean {
  if (!host || !URL.canParse(`http://${host}`)) return false
  const name = new URL(`http://${host}`).hostname.replace(/^\[|\]$/g, '')
  return ownHosts().includes(name)
}
