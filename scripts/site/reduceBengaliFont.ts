import { mkdir, readdir, readFile, rename, writeFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { join } from 'node:path'
import subsetFont from 'subset-font'
import type { Plugin } from 'vite'
import { assertFound } from './assertFound.ts'

const BENGALI_FONT = '@fontsource/hind-siliguri/files/hind-siliguri-bengali-600-normal.woff'
const THIS_FILE = 'scripts/site/reduceBengaliFont.ts'
const CACHE = 'node_modules/.cache/bengali'

/** Returns all Bengali characters in the application's texts. */
async function lettersInTexts(folder: string): Promise<string> {
  const files = await readdir(folder, { recursive: true })
  const texts = await Promise.all(
    files
      .filter((name) => /\.tsx?$/.test(name) && !/\.test\./.test(name))
      .map((name) => readFile(join(folder, name), 'utf8')),
  )
  const letters = (texts.join('').match(/[\u0964\u0965\u0980-\u09ff]/g) ?? []).join('')
  // Some Bengali vowel signs consist of two parts, which the font contains separately.
  return [...new Set(letters + letters.normalize('NFD'))].sort().join('')
}

/** Reduces the Bengali font to the letters in use, together with their ligatures. */
export function reduceBengaliFont(): Plugin {
  let root = ''
  let isMade = false
  return {
    name: 'bengali-face',
    apply: 'build',
    enforce: 'pre',
    configResolved(config) {
      root = config.root
    },
    transform: {
      filter: { id: /[\\/]bengaliFace\.css$/ },
      async handler(code) {
        assertFound(code.includes(BENGALI_FONT), BENGALI_FONT, THIS_FILE)
        isMade = true
        const completeFont = await readFile(createRequire(import.meta.url).resolve(BENGALI_FONT))
        const reducedFont = await subsetFont(completeFont, await lettersInTexts(join(root, 'src')), {
          targetFormat: 'woff2',
        })
        await mkdir(join(root, CACHE), { recursive: true })
        // The font is written to a temporary file and then renamed, because two builds may run at the same time.
        const temporaryFile = join(root, CACHE, `${process.pid}.woff2`)
        await writeFile(temporaryFile, reducedFont)
        await rename(temporaryFile, join(root, CACHE, 'bengali.woff2'))
        return code.replace(BENGALI_FONT, `/${CACHE}/bengali.woff2`).replace('format("woff")', 'format("woff2")')
      },
    },
    generateBundle() {
      assertFound(isMade, 'bengaliFace.css', THIS_FILE)
    },
  }
}
