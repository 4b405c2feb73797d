import { expect, it } from 'vitest'
import { rateLimitKeyOf } from './networkOf'

it('all IPv6 addresses of a household count as one', () => {
  const homeNetwork = rateLimitKeyOf('2001:db8:0:7:1::5')
  expect([rateLimitKeyOf('2001:db8::7:abcd:0:0:1'), rateLimitKeyOf('2001:0DB8:0:7:ffff:1:2:3')]).toEqual([
    homeNetwork,
    homeNetwork,
  ])
  expect(rateLimitKeyOf('2001:db8:0:8::5')).not.toBe(homeNetwork)
  expect([rateLimitKeyOf('::ffff:192.0.2.1'), rateLimitKeyOf('192.0.2.1'), rateLimitKeyOf('192.0.2.2')]).toEqual([
    '192.0.2.1',
    '192.0.2.1',
    '192.0.2.2',
  ])
})

it('ignores the port that some proxies add, which differs for each connection', () => {
  expect(['192.0.2.1:50001', '[2001:db8:0:7::5]:443', '[2001:db8:0:7::6]'].map(rateLimitKeyOf)).toEqual([
    '192.0.2.1',
    rateLimitKeyOf('2001:db8:0:7::5'),
    rateLimitKeyOf('2001:db8:0:7::5'),
  ])
})
