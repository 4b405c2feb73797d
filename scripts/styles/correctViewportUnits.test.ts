import postcss from 'postcss'
import { expect, test } from 'vitest'
import { correctViewportUnits } from './correctViewportUnits'

test.each([
  ['width: 100vw', 'width: calc(100vw / var(--grown, 1))'],
  ['top: calc(-5.5vh + 2px)', 'top: calc(calc(-5.5svh / var(--grown, 1)) + 2px)'],
  ['width: 9vmin', 'width: calc(9svmin / var(--grown, 1))'],
  ['height: 100dvh', 'height: calc(100dvh / var(--grown, 1))'],
  ['grid-area: a1vh', 'grid-area: a1vh'],
  ['background: url("a-3vw.png")', 'background: url("a-3vw.png")'],
])('%s', async (written, served) => {
  const { css } = await postcss([correctViewportUnits()]).process(`.a { ${written} }`, { from: undefined })
  expect(css).toBe(`.a { ${served} }`)
})
