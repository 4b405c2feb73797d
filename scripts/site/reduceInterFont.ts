import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { join } from 'node:path'
import subsetFont from 'subset-font'
import type { Plugin } from 'vite'
import { assertFound } from './assertFound.ts'

const INTER_FONT = '@fontsource-variable/inter/files/inter-latin-wght-normal.woff2'
const THIS_FILE = 'scripts/site/reduceInterFont.ts'
const CACHE = join(import.meta.dirname, '../../node_modules/.cache/inter')
const REDUCED_FILE = 'inter-latin-wght-reduced.woff2'

/** The weights and characters that `shell/styles/fonts.css` declares. */
const WEIGHTS = { min: 400, max: 700 }
const CHARACTER_RANGES = [
  [0x20, 0xff],
  [0x2000, 0x206f],
]
const OTHER_CHARACTERS = 'ıŒœʻʼˆ˚˜€™↑↓−∕\u0304\u0308\u0329\ufeff\ufffd'

/** Kerning, accents, and digits of equal width. The font's other features are alternative letters, which no page uses. */
const FEATURES = ['kern', 'mark', 'mkmk', 'ccmp', 'locl', 'calt', 'liga', 'lnum', 'tnum']

const characters = () =>
  CHARACTER_RANGES.flatMap(([first, last]) =>
    Array.from({ length: last - first + 1 }, (_, index) => String.fromCodePoint(first + index)),
  ).join('') + OTHER_CHARACTERS

/** Removes what no page uses from the text font, which is half of the file. Every page loads it. */
export function reduceInterFont(): Plugin {
  return {
    name: 'inter-face',
    apply: 'build',
    async config() {
      const completeFont = await readFile(createRequire(import.meta.url).resolve(INTER_FONT))
      const reducedFont = await subsetFont(completeFont, characters(), {
        targetFormat: 'woff2',
        variationAxes: { wght: WEIGHTS },
        keepFeatures: FEATURES,
      })
      await mkdir(CACHE, { recursive: true })
      // The font is written to a temporary file and then renamed, because two builds may run at the same time.
      const temporaryFile = join(CACHE, `${process.pid}.woff2`)
      await writeFile(temporaryFile, reducedFont)
      await rename(temporaryFile, join(CACHE, REDUCED_FILE))
      return { resolve: { alias: { [INTER_FONT]: join(CACHE, REDUCED_FILE) } } }
    },
    generateBundle(_, bundle) {
      const isUsed = Object.keys(bundle).some((file) => file.includes('inter-latin-wght-reduced'))
      assertFound(isUsed, INTER_FONT, THIS_FILE)
    },
  }
}
