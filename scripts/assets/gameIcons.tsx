/**
 * Creates the icons of Kestani 29 and Zoze; `icons.ts` creates those of Velmora 304. The names are the same in all three
 * folders, because the build changes only the folder in the HTML pages of the two games.
 *   node --import tsx scripts/assets/gameIcons.tsx        (uses Chromium from CHROMIUM, or Playwright's own)
 */
import type { ReactElement, ReactNode } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { Shamsa } from '../../src/zoze/brand/Shamsa'
import { KestaniIcon } from './kestani/pressArt'
import { makePictures } from './makePictures'
import { ZOZE_COLOURS } from './zozeColours'

const GOLD = (
  <linearGradient id="coin" x2="0" y2="1">
    <stop stopColor="#fff3c0" />
    <stop offset=".5" stopColor="#e5b95a" />
    <stop offset="1" stopColor="#9a6d1c" />
  </linearGradient>
)

const Art = ({ children }: { children: ReactNode }) => (
  <svg xmlns="http://www.w3.org/2000/svg" width={512} height={512} viewBox="-256 -256 512 512">
    {GOLD}
    {children}
  </svg>
)

const LETTER = { fontFamily: 'Cinzel', fontWeight: 900, textAnchor: 'middle', fill: '#2d0c14' } as const

const ZozeIcon = () => (
  <Art>
    <radialGradient id="felt" cx=".5" cy=".35" r=".8">
      <stop stopColor="#96343a" />
      <stop offset=".55" stopColor="#4a1520" />
      <stop offset="1" stopColor="#1d0a13" />
    </radialGradient>
    <rect x={-256} y={-256} width={512} height={512} fill="url(#felt)" />
    <g style={ZOZE_COLOURS}>
      <Shamsa />
    </g>
    <circle r={84} fill="url(#coin)" stroke="#7d5512" strokeWidth={1.5} />
    <text {...LETTER} y={47} fontSize={136}>
      S
    </text>
  </Art>
)

/** A gold coin with one or two characters, which are legible in the smallest sizes. */
const Favicon = ({ text, rim }: { text: string; rim: string }) => (
  <Art>
    <circle r={256} fill={rim} />
    <circle r={226} fill="url(#coin)" />
    <text {...LETTER} y={text.length > 1 ? 96 : 132} fontSize={text.length > 1 ? 276 : 380}>
      {text}
    </text>
  </Art>
)

const ICONS: Readonly<Record<'kestani29' | 'zoze', { app: ReactElement; favicon: ReactElement }>> = {
  kestani29: { app: <KestaniIcon />, favicon: <Favicon text="29" rim="#5a2a10" /> },
  zoze: { app: <ZozeIcon />, favicon: <Favicon text="S" rim="#842e34" /> },
}

const SIZES = [
  ['favicon-16', 16],
  ['favicon-32', 32],
  ['touch-icon-180', 180],
  ['icon-192', 192],
  ['icon-512', 512],
] as const

await makePictures(
  Object.entries(ICONS).flatMap(([game, { app, favicon }]) =>
    SIZES.map(([name, size]) => {
      const drawing = renderToStaticMarkup(size < 100 ? favicon : app)
      const scaledDrawing = drawing.replace('width="512" height="512"', `width="${size}" height="${size}"`)
      return { file: `icons/${game}/${name}`, width: size, height: size, drawing: scaledDrawing, formats: ['png'] }
    }),
  ),
)
