type Found = { it: unknown; owner: unknown }

/**
 * Returns a proxy for an object that is still loading. Calls are forwarded in the same order once it has loaded, so
 * only asynchronous methods can be used. Awaiting the proxy returns the object itself.
 *
 * After a failed download all waiting calls reject, and the next call loads the object again.
 */
export const onItsWay = <T extends object>(arrive: () => Promise<T>): T =>
  // The proxy accepts every call that the object accepts.
  standIn(async () => ({ it: await arrive(), owner: undefined })) as T

function standIn(find: () => Promise<Found>): object {
  const answer = () => find().then(({ it }) => it)
  return new Proxy(() => {}, {
    get(_, name) {
      if (name === 'then') return (...on: Parameters<Promise<unknown>['then']>) => answer().then(...on)
      if (name === 'catch') return (...on: Parameters<Promise<unknown>['catch']>) => answer().catch(...on)
      if (name === 'finally') return (...on: Parameters<Promise<unknown>['finally']>) => answer().finally(...on)
      return standIn(async () => {
        const { it } = await find()
        return { it: Reflect.get(Object(it), name), owner: it }
      })
    },
    apply(_, __, args) {
      const called = find().then(({ it, owner }) => {
        if (typeof it !== 'function') throw new TypeError('No such function')
        return { it: Reflect.apply(it, owner, args), owner: undefined }
      })
      // The caller receives the rejection through the returned proxy. This handler only prevents an "unhandled
      // rejection" error.
      called.catch(() => {})
      return standIn(() => called)
    },
  })
}
