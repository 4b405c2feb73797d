import react from '@vitejs/plugin-react'
import { type Plugin, runnerImport } from 'vite'
import { assertFound } from './assertFound.ts'

type CardFacesModule = typeof import('../../src/cardart/faces/cardFaceSvgs.tsx')

/** Renders the card faces during the build, so that the page contains only the resulting SVG markup. */
export function prerenderCards(): Plugin {
  let isRendered = false
  return {
    name: 'prerender-cards',
    load: {
      filter: { id: /[\\/]cardart[\\/]faces[\\/]cardFaceSvgs\.tsx$/ },
      async handler(id) {
        const { module, dependencies } = await runnerImport<CardFacesModule>(id, {
          configFile: false,
          plugins: [react()],
        })
        assertFound(module.CARD_FACE_SVGS, 'CARD_FACE_SVGS', 'scripts/site/prerenderCards.ts')
        isRendered = true
        for (const file of dependencies) this.addWatchFile(file)
        return `export const CARD_FACE_SVGS = ${JSON.stringify(module.CARD_FACE_SVGS)}`
      },
    },
    generateBundle() {
      assertFound(isRendered, 'cardart/faces/cardFaceSvgs.tsx', 'scripts/site/prerenderCards.ts')
    },
  }
}
