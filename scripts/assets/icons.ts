/**
 * Makes the pictures of the application from drawings in code: app icons, favicons, the notification badge, the share card.
 *   node --import tsx scripts/assets/icons.ts        (Chromium from CHROMIUM, or the one Playwright has)
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { chromium } from '@playwright/test'
import { felt, flatLetter, fullMark, letterAlone, letterAndSpade, roundedFelt, svg } from './mark'
import { shareCard } from './shareCard'

const ROOT = join(import.meta.dirname, '../..')
const ICON_SIZES = [48, 72, 96, 128, 192, 256, 512]

type Picture = { file: string; width: number; height: number; drawing: string; formats: ('png' | 'webp')[] }

const square = (file: string, size: number, drawing: string, formats: Picture['formats'] = ['png']): Picture => ({
  file,
  width: size,
  height: size,
  drawing: svg(size, size, drawing),
  formats,
})

const pictures: Picture[] = [
  ...ICON_SIZES.map((size) =>
    square(`icons/icon-${size}`, size, felt + (size < 128 ? letterAndSpade : fullMark), ['png', 'webp']),
  ),
  square('icons/favicon-16', 16, roundedFelt + letterAlone),
  square('icons/favicon-32', 32, roundedFelt + letterAlone),
  square('icons/touch-icon-180', 180, felt + fullMark),
  square('icons/badge-72', 72, flatLetter),
  square('favicon', 512, fullMark),
  { file: 'share-card', width: 1200, height: 630, drawing: shareCard, formats: ['png'] },
]

const font = (weight: number) => {
  const file = join(ROOT, `node_modules/@fontsource/cinzel/files/cinzel-latin-${weight}-normal.woff2`)
  return `@font-face{font-family:Cinzel;font-weight:${weight};src:url(data:font/woff2;base64,${readFileSync(file, 'base64')})}`
}

const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
const page = await browser.newPage()
for (const { file, width, height, drawing, formats } of pictures) {
  await page.setViewportSize({ width, height })
  await page.setContent(`<style>${font(600)}${font(900)}body{margin:0}svg{display:block}</style>${drawing}`)
  await page.evaluate(() => document.fonts.ready)
  const png = await page.screenshot({ omitBackground: true })
  for (const format of formats) {
    const path = join(ROOT, 'public', `${file}.${format}`)
    mkdirSync(dirname(path), { recursive: true })
    const bytes = format === 'png' ? png : await toWebp(png)
    writeFileSync(path, bytes)
    console.log(`${path} ${bytes.length}`)
  }
}
await browser.close()

async function toWebp(png: Buffer): Promise<Buffer> {
  const url = await page.evaluate(
    async (source) => {
      const image = new Image()
      image.src = source
      await image.decode()
      const canvas = document.createElement('canvas')
      canvas.width = image.naturalWidth
      canvas.height = image.naturalHeight
      canvas.getContext('2d')?.drawImage(image, 0, 0)
      return canvas.toDataURL('image/webp', 0.92)
    },
    `data:image/png;base64,${png.toString('base64')}`,
  )
  return Buffer.from(url.slice(url.indexOf(',') + 1), 'base64')
}
