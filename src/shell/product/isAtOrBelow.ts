/** Whether `path` is one of `roots` or a subpath of one. */
export const isAtOrBelow = (path: string, roots: readonly string[]): boolean =>
  roots.some((root) => path === root || path.startsWith(`${root}/`))
