import { type ComponentType, type MemoExoticComponent, memo } from 'react'

function isPlain(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false
  return Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype
}

/** Whether two pieces of a view say the same. Functions, elements and instances are compared by identity. */
export function sameContent(first: unknown, second: unknown): boolean {
  if (Object.is(first, second)) return true
  if (!isPlain(first) || !isPlain(second) || Array.isArray(first) !== Array.isArray(second)) return false
  const keys = Object.keys(first)
  return (
    keys.length === Object.keys(second).length &&
    keys.every((key) => key in second && sameContent(first[key], second[key]))
  )
}

/**
 * A piece of the table that is drawn anew only when its inputs say something new. Views are built afresh for every
 * change, so their parts are never the same objects.
 */
export function memoByContent<P extends object>(Piece: ComponentType<P>): MemoExoticComponent<ComponentType<P>> {
  return memo(Piece, sameContent)
}
