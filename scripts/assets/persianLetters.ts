// Reduces the Persian font of Zoze to the letters that its pages use. Run it again after a text contains a new letter.
//   npx tsx scripts/assets/persianLetters.ts
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { join } from 'node:path'
import subsetFont from 'subset-font'

const PAGES = 'src/zoze'
const SOURCE = '@fontsource/noto-nastaliq-urdu/files/noto-nastaliq-urdu-arabic-700-normal.woff2'

const files = (await readdir(PAGES, { recursive: true })).filter((name) => /\.tsx?$/.test(name))
const texts = await Promise.all(files.map((name) => readFile(join(PAGES, name), 'utf8')))
const letters = [...new Set(texts.join('').match(/[\u0600-\u06ff]/g))].join('')

const font = await readFile(createRequire(import.meta.url).resolve(SOURCE))
await writeFile('src/zoze/brand/persian.woff2', await subsetFont(font, letters, { targetFormat: 'woff2' }))
