// Cuts the face of Sarvel's Persian words down to the letters that its pages write.
// Run `npx tsx scripts/assets/persianLetters.ts` after a text has got a new one.
import { readFile, writeFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import subsetFont from 'subset-font'

const LETTERS = 'حکما'
const SOURCE = '@fontsource/noto-nastaliq-urdu/files/noto-nastaliq-urdu-arabic-700-normal.woff2'

const font = await readFile(createRequire(import.meta.url).resolve(SOURCE))
await writeFile('src/zoze/brand/persian.woff2', await subsetFont(font, LETTERS, { targetFormat: 'woff2' }))
