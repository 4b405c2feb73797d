import { readdirSync } from 'node:fs'
import { join, sep } from 'node:path'

const SOURCE = join(import.meta.dirname, '../../src')

/** Stops the build if a file that a build script names does not exist, for example after it was renamed. */
export function assertFound(isFound: unknown, name: string, buildScript: string): asserts isFound {
  if (!isFound)
    throw new Error(`${buildScript} names ${name}, and the build has nothing of that name. Was it renamed or removed?`)
}

let files: string[] | undefined

/**
 * Returns a pattern that matches the modules whose paths in `src/` start with one of `includedPaths`, but not with one
 * of `excludedPaths`. Throws if a path does not exist.
 */
export function modulesOf(includedPaths: readonly string[], excludedPaths: readonly string[] = []): RegExp {
  files ??= readdirSync(SOURCE, { recursive: true, encoding: 'utf8' }).map((file) => file.replaceAll(sep, '/'))
  for (const path of [...includedPaths, ...excludedPaths])
    assertFound(
      files.some((file) => file.startsWith(path)),
      `src/${path}`,
      'scripts/site/codeSplitting.ts',
    )
  const anyOf = (paths: readonly string[]) =>
    paths.map((path) => path.replaceAll('.', '\\.').replaceAll('/', '[\\\\/]')).join('|')
  const exclusion = excludedPaths.length > 0 ? `(?!${anyOf(excludedPaths)})` : ''
  return new RegExp(`[\\\\/]src[\\\\/]${exclusion}(?:${anyOf(includedPaths)})`)
}
