import { expect, it } from 'vitest'
import { networkOf } from './networkOf'

it('all IPv6 addresses of a household count as one', () => {
  const homeNetwork = networkOf('2001:db8:0:7:1::5')
  expect([networkOf('2001:db8::7:abcd:0:0:1'), networkOf('2001:0DB8:0:7:ffff:1:2:3')]).toEqual([
    homeNetwork,
    homeNetwork,
  ])
  expect(networkOf('2001:db8:0:8::5')).not.toBe(homeNetwork)
  expect([networkOf('::ffff:192.0.2.1'), networkOf('192.0.2.1'), networkOf('192.0.2.2')]).toEqual([
    '192.0.2.1',
    '192.0.2.1',
    '192.0.2.2',
  ])
})

it('ignores the port that some proxies add, which differs for each connection', () => {
  expect(['192.0.2.1:50001', '[2001:db8:0:7::5]:443', '[2001:db8:0:7::6]'].map(networkOf)).toEqual([
    '192.0.2.1',
    networkOf('2001:db8:0:7::5'),
    networkOf('2001:db8:0:7::5'),
  ])
})
