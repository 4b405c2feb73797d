import type { ComponentType } from 'react'

/** A page or a part of one whose code is loaded on demand. */
export type LazyComponent<Props> = {
  load: () => Promise<ComponentType<Props>>
  /** The component, once it has been loaded. It then renders immediately, without a loading indicator. */
  loaded?: ComponentType<Props>
}

/** Declares a component that is loaded on demand. */
export function lazyComponent<Props>(fetch: () => Promise<ComponentType<Props>>): LazyComponent<Props> {
  /** All callers share one import, because a second one would not wait for the component's style sheets. */
  let pendingImport: Promise<ComponentType<Props>> | undefined
  const code: LazyComponent<Props> = {
    load() {
      pendingImport ??= fetch().then(
        (component) => {
          code.loaded = component
          return component
        },
        (error) => {
          pendingImport = undefined
          throw error
        },
      )
      return pendingImport
    },
  }
  return code
}

const componentsToPreload: (() => Promise<unknown>)[] = []

/**
 * Declares a component that is loaded in advance, after the page that contains it. It then opens without a delay, also
 * if the connection is lost or a new release replaces its files.
 */
export function preloadedComponent<Props>(fetch: () => Promise<ComponentType<Props>>): LazyComponent<Props> {
  const code = lazyComponent(fetch)
  componentsToPreload.push(code.load)
  return code
}

/** Loads the preloaded components of all pages that have been loaded so far. */
export function preloadComponents(): void {
  for (const load of componentsToPreload) load().catch(() => {})
}
