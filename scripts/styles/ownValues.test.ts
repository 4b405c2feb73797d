import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'

/** Such a name in a sheet that comes later would have the whole page styled anew, while somebody uses it. */
test('a value that is not inherited is named in the first style sheet', async () => {
  const sheets = (await readdir('src', { recursive: true })).filter((file) => file.endsWith('.css'))
  const texts = await Promise.all(sheets.map((sheet) => readFile(join('src', sheet), 'utf8')))
  expect(sheets.filter((_, i) => texts[i].includes('@property'))).toEqual([join('shell', 'styles', 'ownValues.css')])
})
