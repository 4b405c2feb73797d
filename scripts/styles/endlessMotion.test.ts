import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import postcss from 'postcss'
import { expect, test } from 'vitest'

/** These the browser moves by itself; anything else makes it draw the page anew, some sixty times a second. */
const MOVES_BY_ITSELF = ['opacity', 'transform', 'translate', 'rotate', 'scale', 'animation-timing-function']

test('only opacity and places move without end', async () => {
  const moved = new Map<string, string[]>()
  const endless: { sheet: string; animation: string }[] = []
  for (const sheet of await readdir('src', { recursive: true })) {
    if (!sheet.endsWith('.css')) continue
    const rules = postcss.parse(await readFile(join('src', sheet), 'utf8'))
    rules.walkAtRules('keyframes', (keyframes) => {
      const properties: string[] = []
      keyframes.walkDecls(({ prop }) => void properties.push(prop))
      moved.set(keyframes.params, properties)
    })
    rules.walkDecls('animation', ({ value }) => {
      for (const animation of value.split(/,(?![^(]*\))/))
        if (/\binfinite\b/.test(animation)) endless.push({ sheet, animation })
    })
  }
  expect(endless.length).toBeGreaterThan(0)
  const costly = endless.filter(({ animation }) => {
    const name = animation.split(/\s+/).find((word) => moved.has(word)) ?? ''
    return !moved.get(name)?.every((property) => MOVES_BY_ITSELF.includes(property))
  })
  expect(costly).toEqual([])
})
