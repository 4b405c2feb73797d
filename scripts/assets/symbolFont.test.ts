/*
 * Checks the texts against the generated stylesheet, not the font files: a symbol counts as drawn
 * once a `unicode-range` in `signs.css` lists it.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { collectSymbols, textsOfCode } from './collectSymbols'

test('the symbol font contains every symbol in a text (otherwise run `npx tsx scripts/assets/symbolFont.ts`)', async () => {
  const sheet = await readFile('src/shell/styles/signs/signs.css', 'utf8')
  const drawn = new Set(sheet.match(/(?<=U\+)[0-9a-f]+/g))
  const missingSymbols = (await collectSymbols()).filter((sign) => !drawn.has(sign.codePointAt(0)?.toString(16) ?? ''))
  expect(missingSymbols).toEqual([])
})

test('no symbol has an emoji variation selector, which would make some browsers show the coloured emoji', async () => {
  // The `u` flag lets `.` take a whole code point, so a failure shows the symbol together with its
  // selector.
  const emojiRequests = (await textsOfCode()).flatMap((text) => text.match(/.\u{fe0f}/gu) ?? [])
  expect(emojiRequests).toEqual([])
})
