import { useSyncExternalStore } from 'react'
import { notifyListeners } from './notifyListeners'

/** A value that several components and modules share. Listeners are called after each change. */
export type Store<T> = {
  read(): T
  write(next: T): void
  /** Changes some fields of the value. */
  patch(change: Partial<T>): void
  /** Returns a function that removes the listener. */
  subscribe(listener: () => void): () => void
}

/** Use `createLocalRecord` for a value that must survive a reload. */
export function createStore<T>(initial: T): Store<T> {
  const listeners = new Set<() => void>()
  let value = initial
  function write(next: T) {
    if (Object.is(next, value)) return
    value = next
    notifyListeners(listeners)
  }
  return {
    read: () => value,
    write,
    patch: (change) => write({ ...value, ...change }),
    subscribe(listener) {
      listeners.add(listener)
      return () => {
        listeners.delete(listener)
      }
    },
  }
}

export const useStore = <T>({ subscribe, read }: Pick<Store<T>, 'subscribe' | 'read'>): T =>
  useSyncExternalStore(subscribe, read, read)
