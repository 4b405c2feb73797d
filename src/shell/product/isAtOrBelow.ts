/** Whether a path is one of the given ones or lies below one of them. */
export const isAtOrBelow = (path: string, roots: readonly string[]): boolean =>
  roots.some((root) => path === root || path.startsWith(`${root}/`))
