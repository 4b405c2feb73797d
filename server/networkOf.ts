import type { IncomingMessage } from 'node:http'

/**
 * Returns the key under which the limits count an IP address. Of an IPv6 address, only the first 56 bits are used,
 * because a household usually has all addresses that begin with them, and can use a new one for each connection. The
 * port, which some proxies add, is removed.
 */
export function rateLimitKeyOf(ip: string): string {
  const address = ip.replace(/^\[(.*)\](:\d+)?$|^([\d.]+):\d+$/, '$1$3').replace(/%.*$/, '')
  if (!address.includes(':')) return address
  const groups = ipv6Groups(address)
  const isIpv4 = groups.slice(0, 5).every((group) => group === 0) && groups[5] === 0xffff
  if (isIpv4) return [groups[6] >> 8, groups[6] & 0xff, groups[7] >> 8, groups[7] & 0xff].join('.')
  const network = [groups[0], groups[1], groups[2], groups[3] & 0xff00]
  return `${network.map((group) => group.toString(16)).join(':')}::/56`
}

/**
 * Returns the larger network of an address: the first 48 bits of an IPv6 address. Expects a key from `rateLimitKeyOf`.
 * Some hosting companies give a single machine such a network, which has as many addresses as 256 households.
 */
export const networkOf = (rateLimitKey: string): string => rateLimitKey.split(':', 3).join(':')

/**
 * Returns the limit for each network that `networkOf` returns: a fifth of the total limit. It is that high because
 * thousands of players of a mobile carrier can share a network.
 */
export const maxPerNetwork = (perIp: number, total: number): number => Math.max(perIp, Math.floor(total / 5))

/** Returns the eight 16-bit groups of an IPv6 address, whose last two can be written as an IPv4 address. */
function ipv6Groups(address: string): number[] {
  const withoutIpv4 = address.replace(/(\d+)\.(\d+)\.(\d+)\.(\d+)$/, (_, ...bytes: string[]) => {
    const [a, b, c, d] = bytes.map(Number)
    return `${((a << 8) | b).toString(16)}:${((c << 8) | d).toString(16)}`
  })
  const [start, end = []] = withoutIpv4
    .split('::')
    .map((half) => half.split(':').flatMap((group) => (group ? [Number.parseInt(group, 16) || 0] : [])))
  return [...start, ...Array<number>(Math.max(0, 8 - start.length - end.length)).fill(0), ...end]
}

/**
 * Returns the IP address of a request's sender. Clients can send the `X-Forwarded-For` header themselves, so it is used
 * only behind our own proxy.
 */
export function senderIp({ headers, socket }: IncomingMessage, isBehindProxy: boolean): string {
  const forwarded = isBehindProxy ? headers['x-forwarded-for'] : undefined
  return rateLimitKeyOf(forwarded?.toString().split(',').at(-1)?.trim() || (socket.remoteAddress ?? ''))
}
