/*
 * Checks that different spellings of an address lead to one key, by which the limits count
 * senders.
 */
import { expect, it } from 'vitest'
import { rateLimitKeyOf } from './networkOf'

it('all IPv6 addresses of a household count as one', () => {
  // The fourth group is masked with 0xff00, so 7ab and 7ff both become 700, while 800 stays a
  // network of its own.
  const homeNetwork = rateLimitKeyOf('2001:db8:0:700::5')
  expect(['2001:db8::7ab:abcd:0:0:1', '2001:0DB8:0:7ff:ffff:1:2:3'].map(rateLimitKeyOf)).toEqual([
    homeNetwork,
    homeNetwork,
  ])
  expect(rateLimitKeyOf('2001:db8:0:800::5')).not.toBe(homeNetwork)
})

it('an IPv4 address counts as the same in every notation', () => {
  // In hexadecimal, c000:201 holds the bytes 192, 0, 2 and 1.
  const notations = ['192.0.2.1', '::ffff:192.0.2.1', '::FFFF:c000:201', '0:0:0:0:0:ffff:192.0.2.1']
  expect(new Set(notations.map(rateLimitKeyOf))).toEqual(new Set(['192.0.2.1']))
  expect(rateLimitKeyOf('::ffff:192.0.2.2')).toBe('192.0.2.2')
})

it('ignores the port that some proxies add, which differs for each connection', () => {
  expect(['192.0.2.1:50001', '[2001:db8:0:7::5]:443', '[2001:db8:0:7::6]'].map(rateLimitKeyOf)).toEqual([
    '192.0.2.1',
    rateLimitKeyOf('2001:db8:0:7::5'),
    rateLimitKeyOf('2001:db8:0:7::5'),
  ])
})
