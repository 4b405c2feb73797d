import { hostname, networkInterfaces } from 'node:os'

/** This machine's names as its players know them. */
export function ownHosts(): string[] {
  const machine = hostname().toLowerCase()
  const addresses = Object.values(networkInterfaces()).flatMap((cards) => cards?.map(({ address }) => address) ?? [])
  const settings = [process.env.VITE_MAIN_HOST, process.env.VITE_KESTANI_HOST].map((set) => set?.trim().toLowerCase())
  return ['localhost', '127.0.0.1', machine, `${machine}.local`, ...addresses, ...settings].flatMap(
    (host) => host || [],
  )
}

/**
 * Whether a request names this machine as its players know it. Anybody can write another name into a request: a link made
 * of it would take a player's sign-in code elsewhere, and a page under that name could read along here.
 */
export function isOwnHost(host: string | undefined): boolean {
  if (!host || !URL.canParse(`http://${host}`)) return false
  const name = new URL(`http://${host}`).hostname.replace(/^\[|\]$/g, '')
  return ownHosts().includes(name)
}
