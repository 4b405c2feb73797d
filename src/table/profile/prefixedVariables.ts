import type { CSSProperties } from 'react'

/**
 * Returns the given CSS variables, whose names start with "--pt-", and a copy of each with the game's own prefix.
 * `useCx` does the same for class names.
 */
export function prefixedVariables(
  prefix: string,
  variables: Readonly<Record<`--pt-${string}`, string>>,
): CSSProperties {
  if (prefix === 'pt-') return variables
  const prefixed = Object.entries(variables).map(([name, value]) => [name.replace('--pt-', `--${prefix}`), value])
  return { ...variables, ...Object.fromEntries(prefixed) }
}
