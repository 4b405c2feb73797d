import postcss from 'postcss'
import { expect, test } from 'vitest'
import { colorMixFallback } from './colorMixFallback'

test.each([
  ['color-mix(in srgb, var(--gold) 30%, transparent)', 'rgb(255 255 255 / 30%)'],
  ['color-mix(in srgb, var(--ground) 85%, transparent)', 'var(--ground)'],
  ['color-mix(in srgb, var(--metal), #40104a 35%)', 'var(--metal)'],
  ['linear-gradient(#fff, color-mix(in srgb, red 20%, rgb(3 12 8 / 80%)))', 'linear-gradient(#fff, rgb(3 12 8 / 80%))'],
])('browsers without `color-mix` get a similar colour for %s', async (value, similar) => {
  const styles = `.a { color: red; background: ${value} }`
  const { root } = await postcss([colorMixFallback()]).process(styles, { from: undefined })
  const [rule, fallback] = root.nodes
  expect(String(rule)).toBe(styles)
  expect(String(fallback)).toBe(`@supports not (color: color-mix(in srgb, red, red)) {.a { background: ${similar} } }`)
})

test('the fallback of a border keeps its width', async () => {
  const styles = '.a { border: solid color-mix(in srgb, red 80%, blue); color: red; border-width: 1px 0 }'
  const { css } = await postcss([colorMixFallback()]).process(styles, { from: undefined })
  expect(css).toContain('{.a { border: solid red; border-width: 1px 0 } }')
})
