import react from '@vitejs/plugin-react'
import { type Plugin, runnerImport } from 'vite'

type Drawings = typeof import('../../src/cardart/faces/facePrints.tsx')

/** Runs the drawing code of the card faces here, so that the page gets its result instead. */
export function drawnAhead(): Plugin {
  return {
    name: 'drawn-ahead',
    load: {
      filter: { id: /[\\/]cardart[\\/]faces[\\/]facePrints\.tsx$/ },
      async handler(id) {
        const { module, dependencies } = await runnerImport<Drawings>(id, { configFile: false, plugins: [react()] })
        for (const file of dependencies) this.addWatchFile(file)
        return `export const FACE_PRINTS = ${JSON.stringify(module.FACE_PRINTS)}`
      },
    },
  }
}
