// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'

test.each([
  ['the main domain of both products', [], 'play.example', true],
  ['the main domain', ['29.example'], 'play.example', false],
  ['its own domain', ['29.example'], '29.example', true],
])('Kestani 29 on %s', async (_, kestaniHosts, hostname, isAvailable) => {
  vi.resetModules()
  vi.doMock('../shell/product/hosts', () => ({ KESTANI_HOSTS: kestaniHosts, MAIN_HOSTS: ['play.example'] }))
  vi.stubGlobal('location', { hostname })
  expect((await import('./kestaniRoutes')).kestaniRoutesEnabled).toBe(isAvailable)
})
