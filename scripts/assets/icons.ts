/**
 * Creates the application's icons: app icons, favicons, the notification badge, and the share card of the press kit.
 *   node --import tsx scripts/assets/icons.ts        (uses Chromium from CHROMIUM, or Playwright's own)
 */

import { felt, flatLetter, fullLogo, letterAlone, letterAndSpade, roundedFelt, svg } from './logo'
import { makePictures, type Picture } from './makePictures'
import { shareCard } from './shareCard'

const ICON_SIZES = [48, 72, 96, 128, 192, 256, 512]

const square = (file: string, size: number, drawing: string, formats: Picture['formats'] = ['png']): Picture => ({
  file,
  width: size,
  height: size,
  drawing: svg(size, size, drawing),
  formats,
})

const pictures: Picture[] = [
  ...ICON_SIZES.map((size) =>
    square(`icons/icon-${size}`, size, felt + (size < 128 ? letterAndSpade : fullLogo), ['png', 'webp']),
  ),
  square('icons/favicon-16', 16, roundedFelt + letterAlone),
  square('icons/favicon-32', 32, roundedFelt + letterAlone),
  square('icons/touch-icon-180', 180, felt + fullLogo),
  square('icons/badge-72', 72, flatLetter),
  square('favicon', 512, fullLogo),
  { file: 'og-card', width: 1200, height: 630, drawing: shareCard, formats: ['png'] },
]

await makePictures(pictures)
