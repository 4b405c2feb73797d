/**
 * Creates image files of the avatars for sale, so that they can be displayed like photos.
 *   node --import tsx scripts/assets/avatars.tsx
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { renderToStaticMarkup } from 'react-dom/server'
import { Portrait } from '../../src/cardart/portraits/AiPortrait'
import type { PortraitArchetype } from '../../src/cardart/portraits/portraitArchetype'
import { PORTRAIT_TEAM_PALETTES, type PortraitPalette, portraitIds } from '../../src/cardart/portraits/portraitPalettes'
import { portraitStyleFor } from '../../src/cardart/portraits/portraitStyles'

const FOLDER = join(import.meta.dirname, '../../public/avatars')

type Avatar = { archetype: PortraitArchetype; eyeColor: string; palette: Partial<PortraitPalette> }

const GOLD = { trim: '#d4a838', trimShade: '#7a5e18', trimHighlight: '#f6e08a' }

const AVATARS: Record<string, Avatar> = {
  royal: {
    archetype: 'noble',
    eyeColor: '#2c6a48',
    palette: {
      ...GOLD,
      uniform: '#17694a',
      uniformShade: '#073322',
      uniformHighlight: '#3fae7d',
      jewelGlow: '#8ff0bd',
    },
  },
  master: {
    archetype: 'veteran',
    eyeColor: '#5a3f8a',
    palette: {
      ...GOLD,
      uniform: '#4b2a7c',
      uniformShade: '#221040',
      uniformHighlight: '#8a63c4',
      jewelGlow: '#c9a4ff',
    },
  },
  legend: {
    archetype: 'knight',
    eyeColor: '#7a4218',
    palette: {
      uniform: '#b3262f',
      uniformShade: '#4d0a10',
      uniformHighlight: '#f0685f',
      trim: '#e0b040',
      trimShade: '#8a6418',
      trimHighlight: '#fff0b8',
      jewelGlow: '#ff8090',
    },
  },
  season: {
    archetype: 'page',
    eyeColor: '#2a6a78',
    palette: {
      ...GOLD,
      uniform: '#1b6f80',
      uniformShade: '#08303a',
      uniformHighlight: '#56b9c9',
      jewelGlow: '#a8f0ff',
    },
  },
}

mkdirSync(FOLDER, { recursive: true })
for (const [name, { archetype, eyeColor, palette }] of Object.entries(AVATARS)) {
  const drawing = renderToStaticMarkup(
    <svg xmlns="http://www.w3.org/2000/svg" viewBox="5 5 90 90" width="256" height="256">
      <Portrait
        archetype={archetype}
        ids={portraitIds(archetype, 'A')}
        palette={{ ...PORTRAIT_TEAM_PALETTES.A, ...palette }}
        eyeColor={eyeColor}
        style={portraitStyleFor(null)}
      />
    </svg>,
  )
  writeFileSync(join(FOLDER, `${name}.svg`), `${drawing}\n`)
}
