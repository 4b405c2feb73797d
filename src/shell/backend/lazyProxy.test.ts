import { expect, test } from 'vitest'
import { lazyProxy } from './lazyProxy'

/**
 * A service like the backend client: queries are sent only when they are awaited, and nested objects have methods of
 * their own.
 */
function createService() {
  const received: string[] = []
  const service = {
    auth: {
      name: 'auth',
      async whoAmI() {
        received.push(`${this.name} asked`)
        return 'Meera'
      },
      follow: (listener: (name: string) => void) => {
        received.push('followed')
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
          received.push('asked')
          resolve([table, ...filters].join(' '))
        },
      }
      return question
    },
    fail: async () => Promise.reject(new Error('refused')),
  }
  return { service, heard: received }
}

test('calls wait for the service, keep their order, and are sent once', async () => {
  const { service, heard: received } = createService()
  let arrive = (_: typeof service) => {}
  const arrival = new Promise<typeof service>((resolve) => {
    arrive = resolve
  })
  const early = lazyProxy(() => arrival)
  const names: string[] = []
  early.auth.follow((name) => names.push(name))
  const who = early.auth.whoAmI()
  const rows = early.from('clubs').eq('open').eq('mine')
  arrive(service)
  expect(await who).toBe('Meera')
  expect(received).toEqual(['followed', 'auth asked'])
  expect(await rows).toBe('clubs open mine')
  expect(received).toEqual(['followed', 'auth asked', 'asked'])
  expect(names).toEqual(['Meera'])
  expect(await early).toBe(service)
  expect(await early.fail().catch((error: Error) => error.message)).toBe('refused')
})

test('if the service fails to load, waiting calls reject and the next call loads it again', async () => {
  const { service } = createService()
  let isOnline = false
  const early = lazyProxy(async () => {
    if (!isOnline) throw new Error('Failed to fetch')
    return service
  })
  expect(await early.auth.whoAmI().catch((error: Error) => error.message)).toBe('Failed to fetch')
  early.auth.follow(() => {})
  isOnline = true
  expect(await early.auth.whoAmI()).toBe('Meera')
})
