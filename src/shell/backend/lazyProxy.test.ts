import { expect, test } from 'vitest'
import { lazyProxy } from './lazyProxy'

/**
 * A service like the backend client: queries are sent only when they are awaited, and nested objects have methods of
 * their own.
 */
function createService() {
  const receivedCalls: string[] = []
  const service = {
    auth: {
      name: 'auth',
      async whoAmI() {
        receivedCalls.push(`${this.name} asked`)
        return 'Meera'
      },
      follow: (listener: (name: string) => void) => {
        receivedCalls.push('followed')
        listener('Meera')
      },
    },
    from(table: string) {
      const filters: string[] = []
      const question = {
        eq(filter: string) {
          filters.push(filter)
          return question
        },
        // biome-ignore lint/suspicious/noThenProperty: the client's queries have this method
        then(resolve: (rows: string) => void) {
          receivedCalls.push('asked')
          resolve([table, ...filters].join(' '))
        },
      }
      return question
    },
    fail: async () => Promise.reject(new Error('refused')),
  }
  return { service, heard: receivedCalls }
}

test('calls wait for the service, keep their order, and are sent once', async () => {
  const { service, heard: receivedCalls } = createService()
  let finishLoading = (_: typeof service) => {}
  const arrival = new Promise<typeof service>((resolve) => {
    finishLoading = resolve
  })
  const proxy = lazyProxy(() => arrival)
  const names: string[] = []
  proxy.auth.follow((name) => names.push(name))
  const pendingReply = proxy.auth.whoAmI()
  const rows = proxy.from('clubs').eq('open').eq('mine')
  finishLoading(service)
  expect(await pendingReply).toBe('Meera')
  expect(receivedCalls).toEqual(['followed', 'auth asked'])
  expect(await rows).toBe('clubs open mine')
  expect(receivedCalls).toEqual(['followed', 'auth asked', 'asked'])
  expect(names).toEqual(['Meera'])
  expect(await proxy).toBe(service)
  expect(await proxy.fail().catch((error: Error) => error.message)).toBe('refused')
})

test('if the service fails to load, waiting calls reject and the next call loads it again', async () => {
  const { service } = createService()
  let isOnline = false
  const proxy = lazyProxy(async () => {
    if (!isOnline) throw new Error('Failed to fetch')
    return service
  })
  expect(await proxy.auth.whoAmI().catch((error: Error) => error.message)).toBe('Failed to fetch')
  proxy.auth.follow(() => {})
  isOnline = true
  expect(await proxy.auth.whoAmI()).toBe('Meera')
})
