import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import postcss from 'postcss'
import { expect, test } from 'vitest'

/** Browsers animate these properties without repainting. All others cause a repaint for every frame. */
const CHEAP_PROPERTIES = ['opacity', 'transform', 'translate', 'rotate', 'scale', 'animation-timing-function']

test('endless animations use only opacity and transforms', async () => {
  const moved = new Map<string, string[]>()
  const endlessAnimations: { sheet: string; animation: string }[] = []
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
        if (/\binfinite\b/.test(animation)) endlessAnimations.push({ sheet, animation })
    })
  }
  expect(endlessAnimations.length).toBeGreaterThan(0)
  const costly = endlessAnimations.filter(({ animation }) => {
    const name = animation.split(/\s+/).find((word) => moved.has(word)) ?? ''
    return !moved.get(name)?.every((property) => CHEAP_PROPERTIES.includes(property))
  })
  expect(costly).toEqual([])
})
