import { readdirSync } from 'node:fs'
import { join, sep } from 'node:path'

const SOURCE = join(import.meta.dirname, '../../src')

/** Stops a build that looks for something in vain. A file was renamed, and nothing else would say so. */
export function demandFound(isFound: unknown, name: string, by: string): asserts isFound {
  if (!isFound)
    throw new Error(`${by} names ${name}, and the build has nothing of that name. Was it renamed or removed?`)
}

let files: string[] | undefined

/** Fits the modules of these files and folders of src/, by the beginnings of their paths. Each has to be there. */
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
