import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'

/** An `@property` rule in a style sheet that loads later makes the browser recalculate the styles of the whole page. */
test('`@property` is used in the first style sheet only', async () => {
  const sheets = (await readdir('src', { recursive: true })).filter((file) => file.endsWith('.css'))
  const texts = await Promise.all(sheets.map((sheet) => readFile(join('src', sheet), 'utf8')))
  expect(sheets.filter((_, i) => texts[i].includes('@property'))).toEqual([join('shell', 'styles', 'ownValues.css')])
})
