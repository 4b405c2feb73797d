// Creates the `Signs` fonts, which contain the symbols used in texts (a bell, a coin, a crown), so that these look the
// same on every device. Run it again after a text contains a new symbol.
//   npx tsx scripts/assets/symbolFont.ts
import { readFile, writeFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import subsetFont from 'subset-font'
import { collectSymbols } from './collectSymbols'

const require = createRequire(import.meta.url)
const FOLDER = 'src/shell/styles/signs'
const SOURCES = {
  emoji: '@fontsource/noto-emoji/files/noto-emoji-emoji-400-normal.woff2',
  symbols: '@fontsource/noto-sans-symbols-2/files/noto-sans-symbols-2-symbols-400-normal.woff2',
  more: '@fontsource/noto-sans-symbols/files/noto-sans-symbols-symbols-400-normal.woff2',
  arrows: '@fontsource/noto-sans-math/files/noto-sans-math-latin-400-normal.woff2',
}
type Source = keyof typeof SOURCES

/**
 * Returns the characters that the font contains. A character is missing if a font reduced to it is as small as an empty
 * font.
 */
async function supportedCharacters(font: Buffer, signs: string[]) {
  const supported: string[] = []
  const emptyFontSize = (await subsetFont(font, '\u{10FFFF}', { targetFormat: 'truetype' })).length
  for (const sign of signs)
    if ((await subsetFont(font, sign, { targetFormat: 'truetype' })).length > emptyFontSize) supported.push(sign)
  return supported
}

const left = new Set(await collectSymbols())
const sheet = ['/* Made by scripts/assets/symbolFont.ts. */']
const pick = async (source: Source, accepts: (sign: string) => boolean) => {
  const font = await readFile(require.resolve(SOURCES[source]))
  const signs = await supportedCharacters(font, [...left].filter(accepts))
  if (signs.length === 0) return
  for (const sign of signs) left.delete(sign)
  await writeFile(`${FOLDER}/${source}.woff2`, await subsetFont(font, signs.join(''), { targetFormat: 'woff2' }))
  const range = signs.map((sign) => `U+${sign.codePointAt(0)?.toString(16)}`).join(', ')
  sheet.push(
    `@font-face {\n  font-family: Signs;\n  src: url("./${source}.woff2") format("woff2");\n  font-display: swap;\n  unicode-range: ${range};\n}`,
  )
}

const isPicture = (sign: string) => (sign.codePointAt(0) ?? 0) >= 0x1f000 || sign === '✨'
await pick('emoji', isPicture)
await pick('symbols', () => true)
await pick('more', () => true)
await pick('arrows', () => true)
await writeFile(`${FOLDER}/signs.css`, `${sheet.join('\n\n')}\n`)
if (left.size > 0) console.log(`No face draws: ${[...left].join(' ')}`)
