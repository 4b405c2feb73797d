type ClassName = string | false | null | undefined
export type JoinClassNames = (...names: readonly ClassName[]) => string

/**
 * Returns a function that joins class names. For each "pt-" class it adds the same class with the game's own prefix, so
 * that all games share the "pt-" style sheets.
 */
export function classNamesFor(prefix: string): JoinClassNames {
  return (...names) => {
    const classNames = names.filter(Boolean).join(' ')
    if (prefix === 'pt-') return classNames
    return classNames.replace(/(?:^|\s)pt-(\S+)/g, (name, className) => `${name} ${prefix}${className}`)
  }
}
