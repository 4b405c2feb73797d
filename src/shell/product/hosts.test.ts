/*
 * Checks that `readHosts` treats blank settings as missing and derives lists and URLs from the
 * rest.
 */
import { expect, test } from 'vitest'
import { readHosts } from './hosts'

test('missing or blank settings result in no hosts and no URLs', () => {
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

test('the main hosts are the site with and without "www.", and the server’s IP address', () => {
  // The capital letter shows that hosts are lowercased. The IP address must stay out of
  // `linkHosts`, from whose first entry the URLs are built.
  const hosts = readHosts({ main: 'Cards.test', server: '192.0.2.7' })
  expect(hosts.linkHosts).toEqual(['cards.test', 'www.cards.test'])
  expect(hosts.mainHosts).toEqual(['cards.test', 'www.cards.test', '192.0.2.7'])
  expect([hosts.publicOrigin, hosts.productionSocketUrl]).toEqual(['https://cards.test', 'wss://cards.test/ws'])
})
