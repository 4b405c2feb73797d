import type { Plugin } from 'vite'
import { assertFound } from './assertFound.ts'

/** Vite's module that handles every `import()` in a build. */
const LOADER = '\0vite/preload-helper.js'
const OWN_LOADER = '\0own-loader.js'

/**
 * Makes builds fetch lazy-loaded chunks before importing them. Most browsers never retry a failed `import()`, but they
 * do retry a fetch.
 */
export function fetchLazyChunks(): Plugin {
  let isUsed = false
  return {
    name: 'fetched-parts',
    apply: 'build',
    enforce: 'pre',
    config: () => ({
      build: {
        modulePreload: {
          // For a chunk without dependencies, Vite lists no files to load. The chunk itself is therefore added.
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
          import { fetchBeforeImport } from '/src/shell/controls/fetchBeforeImport.ts'
          export const __vitePreload = fetchBeforeImport(loadPart)`
      },
    },
    generateBundle() {
      assertFound(isUsed, 'the loader of Vite', 'scripts/site/fetchLazyChunks.ts')
    },
  }
}
