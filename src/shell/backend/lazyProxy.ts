import { withTimeout } from './withTimeout'

type ResolvedMember = { value: unknown; owner: unknown }

/**
 * Returns a proxy for an object that is still loading. Calls are forwarded in the same order once it has loaded, so
 * only asynchronous methods can be used. Awaiting the proxy returns the object itself.
 *
 * After a failed download all waiting calls reject, and the next call loads the object again.
 */
export const lazyProxy = <T extends object>(load: () => Promise<T>): T =>
  // The type assertion is safe for asynchronous methods, because the proxy forwards every call to the object.
  createProxy(async () => ({ value: await load(), owner: undefined })) as T

const LOAD_TIMEOUT_MS = 15_000

/**
 * Returns the loaded object of a proxy; other objects are returned as they are. Use this before a request that must not be
 * sent any more after the player has read that it failed.
 */
export const whenLoaded = <T extends object>(proxy: T): Promise<Awaited<T>> =>
  withTimeout(LOAD_TIMEOUT_MS, Promise.resolve(proxy))

function createProxy(resolveMember: () => Promise<ResolvedMember>): object {
  const result = () => resolveMember().then(({ value }) => value)
  return new Proxy(() => {}, {
    get(_, name) {
      if (name === 'then') return (...handlers: Parameters<Promise<unknown>['then']>) => result().then(...handlers)
      if (name === 'catch') return (...handlers: Parameters<Promise<unknown>['catch']>) => result().catch(...handlers)
      if (name === 'finally')
        return (...handlers: Parameters<Promise<unknown>['finally']>) => result().finally(...handlers)
      return createProxy(async () => {
        const { value } = await resolveMember()
        return { value: Reflect.get(Object(value), name), owner: value }
      })
    },
    apply(_, __, args) {
      const callResult = resolveMember().then(({ value, owner }) => {
        if (typeof value !== 'function') throw new TypeError('No such function')
        return { value: Reflect.apply(value, owner, args), owner: undefined }
      })
      // The caller receives the rejection through the returned proxy. This handler only prevents an "unhandled
      // rejection" error.
      callResult.catch(() => {})
      return createProxy(() => callResult)
    },
  })
}
