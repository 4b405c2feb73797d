import type { IncomingMessage } from 'node:http'

/**
 * Returns the key under which the rate limits count an IP address. Only the first half of an IPv6 address is used,
 * because a household can use a new second half for each connection. The port, which some proxies add, is removed.
 */
export function rateLimitKeyOf(ip: string): string {
  const host = ip.replace(/^\[(.*)\](:\d+)?$|^([\d.]+):\d+$/, '$1$3')
  const address = host.replace(/^::ffff:(?=\d+\.)/i, '').replace(/%.*$/, '')
  if (!address.includes(':')) return address
  const [start, end] = address.split('::').map((half) => half.split(':').filter(Boolean))
  const zeros = end ? Array(Math.max(0, 8 - start.length - end.length)).fill('0') : []
  const groups = [...start, ...zeros, ...(end ?? [])]
    .slice(0, 4)
    .map((group) => Number.parseInt(group, 16).toString(16))
  return `${groups.join(':')}::/64`
}

/**
 * Returns the IP address of a request's sender. Clients can send the `X-Forwarded-For` header themselves, so it is used
 * only behind our own proxy.
 */
export function senderIp({ headers, socket }: IncomingMessage, isBehindProxy: boolean): string {
  const forwarded = isBehindProxy ? headers['x-forwarded-for'] : undefined
  return rateLimitKeyOf(forwarded?.toString().split(',').at(-1)?.trim() || (socket.remoteAddress ?? ''))
}
