import type { CSSProperties } from 'react'

/** Custom properties named "--pt-…", and beside them the same ones with the game's own prefix, as `useCx` does. */
export function ownVariables(prefix: string, variables: Readonly<Record<`--pt-${string}`, string>>): CSSProperties {
  if (prefix === 'pt-') return variables
  const own = Object.entries(variables).map(([name, value]) => [name.replace('--pt-', `--${prefix}`), value])
  return { ...variables, ...Object.fromEntries(own) }
}
