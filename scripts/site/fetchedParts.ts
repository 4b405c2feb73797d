import type { Plugin } from 'vite'
import { demandFound } from './namedFiles.ts'

/** The module through which a build sends each `import()`. */
const LOADER = '\0vite/preload-helper.js'
const OWN_LOADER = '\0own-loader.js'

/** A built page fetches what it imports later, so that a lost part can be requested again in every browser. */
export function fetchedParts(): Plugin {
  let isUsed = false
  return {
    name: 'fetched-parts',
    apply: 'build',
    enforce: 'pre',
    config: () => ({
      build: {
        modulePreload: {
          // A part of a single file is not listed otherwise.
          resolveDependencies: (file, files, { hostType }) => (hostType === 'js' && !files.length ? [file] : files),
        },
      },
    }),
    resolveId: {
      filter: { id: /preload-helper/ },
      handler: (id, importer) => (id === LOADER && importer !== OWN_LOADER ? OWN_LOADER : undefined),
    },
    load: {
      filter: { id: /own-loader/ },
      handler() {
        isUsed = true
        return `import { __vitePreload as loadPart } from ${JSON.stringify(LOADER)}
          import { fetchFirst } from '/src/shell/controls/fetchFirst.ts'
          export const __vitePreload = fetchFirst(loadPart)`
      },
    },
    generateBundle() {
      demandFound(isUsed, 'the loader of Vite', 'scripts/site/fetchedParts.ts')
    },
  }
}
