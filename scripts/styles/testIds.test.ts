import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'

test('no style sheet selects elements by test id', async () => {
  const sheets = (await readdir('src', { recursive: true })).filter((file) => file.endsWith('.css'))
  const texts = await Promise.all(sheets.map((sheet) => readFile(join('src', sheet), 'utf8')))
  expect(sheets.filter((_, i) => texts[i].includes('data-testid'))).toEqual([])
})
