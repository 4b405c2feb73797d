import react from '@vitejs/plugin-react'
import { type Plugin, runnerImport } from 'vite'
import { demandFound } from './namedFiles.ts'

type Drawings = typeof import('../../src/cardart/faces/facePrints.tsx')

/** Renders the card faces during the build, so that the page contains only the resulting SVG markup. */
export function drawnAhead(): Plugin {
  let isDrawn = false
  return {
    name: 'drawn-ahead',
    load: {
      filter: { id: /[\\/]cardart[\\/]faces[\\/]facePrints\.tsx$/ },
      async handler(id) {
        const { module, dependencies } = await runnerImport<Drawings>(id, { configFile: false, plugins: [react()] })
        demandFound(module.FACE_PRINTS, 'FACE_PRINTS', 'scripts/site/prerenderCards.ts')
        isDrawn = true
        for (const file of dependencies) this.addWatchFile(file)
        return `export const FACE_PRINTS = ${JSON.stringify(module.FACE_PRINTS)}`
      },
    },
    generateBundle() {
      demandFound(isDrawn, 'cardart/faces/facePrints.tsx', 'scripts/site/prerenderCards.ts')
    },
  }
}
