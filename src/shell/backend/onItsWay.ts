type Found = { it: unknown; owner: unknown }

/**
 * Stands in for a thing whose code is still under way. Whatever is asked of it is asked of the thing itself when that is
 * here, in the same order; `await` gives the thing. So only what answers with a promise can be used through it.
 *
 * `arrive` is called for each first question; a rejection reaches everybody who waits.
 */
export const onItsWay = <T extends object>(arrive: () => Promise<T>): T =>
  // The stand-in takes every question that the thing takes.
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
      // Whoever waits for the answer hears of the failure.
      called.catch(() => {})
      return standIn(() => called)
    },
  })
}
