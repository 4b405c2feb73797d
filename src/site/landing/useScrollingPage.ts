import { useLayoutEffect } from 'react'

/** Lifts the lock to one screen, under which every page but a landing page stands. */
export function useScrollingPage() {
  useLayoutEffect(() => {
    const elements = [document.documentElement, document.body]
    for (const { classList } of elements) classList.add('is-landing')
    return () => {
      for (const { classList } of elements) classList.remove('is-landing')
    }
  }, [])
}
