import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { chromium, type Page } from '@playwright/test'

const ROOT = join(import.meta.dirname, '../..')

/** Pictures for links stay far below 300 KB; some messengers show no larger ones. */
const JPEG_QUALITY = 88

export type Picture = {
  /** Path below `public`, without the extension. */
  file: string
  width: number
  height: number
  /** Markup of an `svg` element. */
  drawing: string
  formats: ('png' | 'webp' | 'jpg')[]
}

const FONTS = [
  ['Cinzel', 600, 'cinzel/files/cinzel-latin-600-normal'],
  ['Cinzel', 900, 'cinzel/files/cinzel-latin-900-normal'],
  ['Cinzel Decorative', 900, 'cinzel-decorative/files/cinzel-decorative-latin-900-normal'],
  ['Hind Siliguri', 600, 'hind-siliguri/files/hind-siliguri-bengali-600-normal'],
] as const

const fontFaces = FONTS.map(([family, weight, file]) => {
  const bytes = readFileSync(join(ROOT, `node_modules/@fontsource/${file}.woff2`), 'base64')
  return `@font-face{font-family:${family};font-weight:${weight};src:url(data:font/woff2;base64,${bytes})}`
}).join('')

/**
 * Renders the pictures in a browser and saves them below `public`. Uses Chromium from CHROMIUM, or Playwright's own.
 */
export async function makePictures(pictures: readonly Picture[]): Promise<void> {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  const page = await browser.newPage()
  for (const { file, width, height, drawing, formats } of pictures) {
    await page.setViewportSize({ width, height })
    await page.setContent(`<style>${fontFaces}body{margin:0}svg{display:block}</style>${drawing}`)
    await page.evaluate(() => document.fonts.ready)
    const png = await page.screenshot({ omitBackground: true })
    for (const format of formats) {
      const path = join(ROOT, 'public', `${file}.${format}`)
      mkdirSync(dirname(path), { recursive: true })
      const bytes = await convert(page, png, format, width)
      writeFileSync(path, bytes)
      console.log(`${path} ${bytes.length}`)
    }
  }
  await browser.close()
}

function convert(page: Page, png: Buffer, format: Picture['formats'][number], width: number): Buffer | Promise<Buffer> {
  if (format === 'png') return png
  return format === 'jpg'
    ? page.screenshot({ type: 'jpeg', quality: JPEG_QUALITY })
    : toWebp(page, png, { width, quality: 0.92 })
}

/** Converts a PNG or JPEG file to WebP. */
export async function toWebp(page: Page, picture: Buffer, size: { width: number; quality: number }): Promise<Buffer> {
  const url = await page.evaluate(
    async ({ source, width, quality }) => {
      const image = new Image()
      image.src = source
      await image.decode()
      const canvas = document.createElement('canvas')
      canvas.width = width
      canvas.height = Math.round((width * image.naturalHeight) / image.naturalWidth)
      const context = canvas.getContext('2d')
      if (context) context.imageSmoothingQuality = 'high'
      context?.drawImage(image, 0, 0, canvas.width, canvas.height)
      return canvas.toDataURL('image/webp', quality)
    },
    // Browsers detect the format from the data, so `image/png` works for JPEG files, too.
    { source: `data:image/png;base64,${picture.toString('base64')}`, ...size },
  )
  return Buffer.from(url.slice(url.indexOf(',') + 1), 'base64')
}
