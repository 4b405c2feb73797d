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
 * Returns the characters that the font contains. To check a character, the font is reduced to this character. If the
 * result is as small as an empty font, the character is missing.
 */
async function supportedCharacters(font: Buffer, characters: string[]) {
  const supported: string[] = []
  const emptyFontSize = (await subsetFont(font, '\u{10FFFF}', { targetFormat: 'truetype' })).length
  for (const character of characters)
    if ((await subsetFont(font, character, { targetFormat: 'truetype' })).length > emptyFontSize)
      supported.push(character)
  return supported
}

const remainingSymbols = new Set(await collectSymbols())
const sheet = ['/* Made by scripts/assets/symbolFont.ts. */']
const createFont = async (source: Source, accepts: (character: string) => boolean) => {
  const font = await readFile(require.resolve(SOURCES[source]))
  const characters = await supportedCharacters(font, [...remainingSymbols].filter(accepts))
  if (characters.length === 0) return
  for (const character of characters) remainingSymbols.delete(character)
  await writeFile(`${FOLDER}/${source}.woff2`, await subsetFont(font, characters.join(''), { targetFormat: 'woff2' }))
  const range = characters.map((character) => `U+${character.codePointAt(0)?.toString(16)}`).join(', ')
  sheet.push(
    `@font-face {\n  font-family: Signs;\n  src: url("./${source}.woff2") format("woff2");\n  font-display: swap;\n  unicode-range: ${range};\n}`,
  )
}

const isPicture = (character: string) => (character.codePointAt(0) ?? 0) >= 0x1f000 || character === '✨'
await createFont('emoji', isPicture)
await createFont('symbols', () => true)
await createFont('more', () => true)
await createFont('arrows', () => true)
await writeFile(`${FOLDER}/signs.css`, `${sheet.join('\n\n')}\n`)
if (remainingSymbols.size > 0) console.log(`No face draws: ${[...remainingSymbols].join(' ')}`)
