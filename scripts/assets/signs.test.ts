/*
 * Compares the symbols in source texts with the code points in `signs.css`, and looks for symbols
 * followed by U+FE0F.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { signsInTexts, textsOfCode } from './signsInTexts'

test('every picture in a text has a face that draws it (else run `npx tsx scripts/assets/signs.ts`)', async () => {
  const sheet = await readFile('src/shell/styles/signs/signs.css', 'utf8')
  // Entries must be lower-case hex without padding, as `toString(16)` gives: ✓ becomes `2713`.
  const drawn = new Set(sheet.match(/(?<=U\+)[0-9a-f]+/g))
  const missing = (await signsInTexts()).filter((sign) => !drawn.has(sign.codePointAt(0)?.toString(16) ?? ''))
  expect(missing).toEqual([])
})

test('no picture asks for the coloured one of the device, as some browsers then show it', async () => {
  const asking = (await textsOfCode()).flatMap((text) => text.match(/.\u{fe0f}/gu) ?? [])
  expect(asking).toEqual([])
})
