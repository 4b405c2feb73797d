import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'

/**
 * Style sheets stay loaded after their page has closed. A selector such as `~ *` then makes the browser match all
 * elements of the table again whenever a message appears there.
 */
test('no style sheet uses the selectors `~ *` and `+ *`', async () => {
  const sheets = (await readdir('src', { recursive: true })).filter((file) => file.endsWith('.css'))
  const texts = await Promise.all(sheets.map((sheet) => readFile(join('src', sheet), 'utf8')))
  expect(sheets.filter((_, i) => /[~+] \*(?=[\s,:{])/.test(texts[i]))).toEqual([])
})
