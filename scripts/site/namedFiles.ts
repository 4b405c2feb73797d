import { readdirSync } from 'node:fs'
import { join, sep } from 'node:path'

const SOURCE = join(import.meta.dirname, '../../src')

/** Stops the build if a file that a build script names does not exist, for example after it was renamed. */
export function demandFound(isFound: unknown, name: string, by: string): asserts isFound {
  if (!isFound)
    throw new Error(`${by} names ${name}, and the build has nothing of that name. Was it renamed or removed?`)
}

let files: string[] | undefined

/**
 * Returns a pattern that matches the modules whose paths in `src/` start with one of `places`, but not with one of
 * `others`. Throws if a path does not exist.
 */
export function modulesOf(places: readonly string[], others: readonly string[] = []): RegExp {
  files ??= readdirSync(SOURCE, { recursive: true, encoding: 'utf8' }).map((file) => file.replaceAll(sep, '/'))
  for (const place of [...places, ...others])
    demandFound(
      files.some((file) => file.startsWith(place)),
      `src/${place}`,
      'scripts/site/codeSplitting.ts',
    )
  const anyOf = (list: readonly string[]) =>
    list.map((place) => place.replaceAll('.', '\\.').replaceAll('/', '[\\\\/]')).join('|')
  const but = others.length > 0 ? `(?!${anyOf(others)})` : ''
  return new RegExp(`[\\\\/]src[\\\\/]${but}(?:${anyOf(places)})`)
}
