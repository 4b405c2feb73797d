import { expect, test } from 'vitest'
import { readHosts } from './hosts'

test('settings that are missing or blank name no host and no address', () => {
  expect(readHosts({ kestani: ' ' })).toEqual({
    linkHosts: [],
    mainHosts: [],
    kestaniHosts: [],
    tunnelSuffixes: [],
    publicOrigin: undefined,
    kestaniOrigin: undefined,
    makerOrigin: undefined,
    productionSocketUrl: undefined,
  })
})

test('the main site has two names, and a third by which only the server is known', () => {
  const hosts = readHosts({ main: 'Cards.test', server: '192.0.2.7' })
  expect(hosts.linkHosts).toEqual(['cards.test', 'www.cards.test'])
  expect(hosts.mainHosts).toEqual(['cards.test', 'www.cards.test', '192.0.2.7'])
  expect([hosts.publicOrigin, hosts.productionSocketUrl]).toEqual(['https://cards.test', 'wss://cards.test/ws'])
})
