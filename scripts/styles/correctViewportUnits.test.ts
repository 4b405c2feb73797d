import postcss from 'postcss'
import { expect, test } from 'vitest'
import { correctViewportUnits } from './correctViewportUnits'

test.each([
  ['width: 100vw', 'width: calc(100 * var(--vw, 1vw) / var(--grown, 1))'],
  ['top: calc(-5.5vh + 2px)', 'top: calc(calc(-5.5 * var(--svh, 1svh) / var(--grown, 1)) + 2px)'],
  ['width: 9vmin', 'width: calc(9 * var(--svmin, 1svmin) / var(--grown, 1))'],
  ['height: 100dvh', 'height: calc(100 * var(--dvh, 1dvh) / var(--grown, 1))'],
  ['--vw: 1vw', '--vw: 1vw'],
  ['grid-area: a1vh', 'grid-area: a1vh'],
  ['background: url("a-3vw.png")', 'background: url("a-3vw.png")'],
])('%s', async (written, served) => {
  const { css } = await postcss([correctViewportUnits()]).process(`.a { ${written} }`, { from: undefined })
  expect(css).toBe(`.a { ${served} }`)
})
