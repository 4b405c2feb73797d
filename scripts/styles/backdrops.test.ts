import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import postcss from 'postcss'
import { expect, test } from 'vitest'

/** Chrome before 122, Firefox before 120 and Safari before 17.4 show no colour there. The dialog element can have it. */
test('no `::backdrop` uses custom properties', async () => {
  const found: string[] = []
  for (const sheet of await readdir('src', { recursive: true })) {
    if (!sheet.endsWith('.css')) continue
    postcss.parse(await readFile(join('src', sheet), 'utf8')).walkRules(/::backdrop/, (rule) => {
      if (String(rule).includes('var(')) found.push(`${sheet}: ${rule.selector}`)
    })
  }
  expect(found).toEqual([])
})
