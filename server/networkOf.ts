import type { IncomingMessage } from 'node:http'

/**
 * What a limit for each network address counts by. Every household has billions of the newer addresses, all with the
 * same first half, and can use another one for each connection. Some proxies add the port, which is always another one.
 */
export function networkOf(address: string): string {
  const host = address.replace(/^\[(.*)\](:\d+)?$|^([\d.]+):\d+$/, '$1$3')
  const plain = host.replace(/^::ffff:(?=\d+\.)/i, '').replace(/%.*$/, '')
  if (!plain.includes(':')) return plain
  const [start, end] = plain.split('::').map((part) => part.split(':').filter(Boolean))
  const zeros = end ? Array(Math.max(0, 8 - start.length - end.length)).fill('0') : []
  const groups = [...start, ...zeros, ...(end ?? [])]
    .slice(0, 4)
    .map((group) => Number.parseInt(group, 16).toString(16))
  return `${groups.join(':')}::/64`
}

/** Who sent a request. Anybody can write the header, so it counts only where a proxy of ours adds to it. */
export function senderOf({ headers, socket }: IncomingMessage, isBehindProxy: boolean): string {
  const forwarded = isBehindProxy ? headers['x-forwarded-for'] : undefined
  return networkOf(forwarded?.toString().split(',').at(-1)?.trim() || (socket.remoteAddress ?? ''))
}
