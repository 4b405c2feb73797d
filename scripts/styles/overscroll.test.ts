import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import postcss from 'postcss'
import { expect, test } from 'vitest'

/**
 * Swiping sideways on a touch screen must not go back in the browser's history. Chromium ignores the root element's
 * value if a scrolling element below the finger has one of its own.
 */
test('only the root element sets the horizontal `overscroll-behavior`', async () => {
  const found: string[] = []
  for (const sheet of await readdir('src', { recursive: true })) {
    if (!sheet.endsWith('.css')) continue
    postcss.parse(await readFile(join('src', sheet), 'utf8')).walkRules((rule) => {
      rule.walkDecls(/^overscroll-behavior(-x|-inline)?$/, (line) => void found.push(`${rule.selector} { ${line} }`))
    })
  }
  expect(found).toEqual(['html { overscroll-behavior: none }'])
})
