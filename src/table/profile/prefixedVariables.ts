import type { CSSProperties } from 'react'

/**
 * Returns the custom properties named "--pt-…", and a copy of each with the game's own prefix. `useCx` does the same
 * for classes.
 */
export function prefixedVariables(
  prefix: string,
  variables: Readonly<Record<`--pt-${string}`, string>>,
): CSSProperties {
  if (prefix === 'pt-') return variables
  const prefixed = Object.entries(variables).map(([name, value]) => [name.replace('--pt-', `--${prefix}`), value])
  return { ...variables, ...Object.fromEntries(prefixed) }
}
