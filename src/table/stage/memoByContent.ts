import { type ComponentType, type MemoExoticComponent, memo } from 'react'

function isPlainObject(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false
  return Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype
}

/**
 * Returns whether two props have the same content. Functions, React elements and class instances are compared by
 * identity.
 */
export function sameContent(first: unknown, second: unknown): boolean {
  if (Object.is(first, second)) return true
  if (!isPlainObject(first) || !isPlainObject(second) || Array.isArray(first) !== Array.isArray(second)) return false
  const keys = Object.keys(first)
  return (
    keys.length === Object.keys(second).length &&
    keys.every((key) => key in second && sameContent(first[key], second[key]))
  )
}

/**
 * Like `memo`, but compares the content of the props. Each change of the match creates new objects, so `memo` would
 * always render again.
 */
export function memoByContent<P extends object>(Component: ComponentType<P>): MemoExoticComponent<ComponentType<P>> {
  return memo(Component, sameContent)
}
