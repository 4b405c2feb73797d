import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'

/** A sheet stays when its page has gone. With `~ *` in one, each note that comes to a table has all of the table matched anew. */
test('no style sheet asks for any sibling whatsoever', async () => {
  const sheets = (await readdir('src', { recursive: true })).filter((file) => file.endsWith('.css'))
  const texts = await Promise.all(sheets.map((sheet) => readFile(join('src', sheet), 'utf8')))
  expect(sheets.filter((_, i) => /[~+] \*(?=[\s,:{])/.test(texts[i]))).toEqual([])
})
