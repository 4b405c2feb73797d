type ClassName = string | false | null | undefined
export type Cx = (...names: readonly ClassName[]) => string

/**
 * Joins class names and sets beside each "pt-" class the same one with the game's own prefix, so that one set of style
 * sheets, written for "pt-", serves every game.
 */
export function classNamesFor(prefix: string): Cx {
  return (...names) => {
    const plain = names.filter(Boolean).join(' ')
    if (prefix === 'pt-') return plain
    return plain.replace(/(?<!\S)pt-(\S+)/g, (name, rest) => `${name} ${prefix}${rest}`)
  }
}
