import postcss from 'postcss'
import { expect, test } from 'vitest'
import { reducedMotionPlugin } from './reducedMotionPlugin'

const MOTION_ALLOWED = '@media (prefers-reduced-motion: no-preference)'

test.each([
  ['.a { animation: turn 1s; color: red }', `.a { ${MOTION_ALLOWED} { animation: turn 1s } color: red }`],
  ['.a::before { transition: width 1s }', `.a::before { ${MOTION_ALLOWED} { transition: width 1s } }`],
  ['.a { animation: none }', '.a { animation: none }'],
  ['.page .v-spinner { animation: turn 1s }', '.page .v-spinner { animation: turn 1s }'],
  ['.v-spinner b { animation: turn 1s }', `.v-spinner b { ${MOTION_ALLOWED} { animation: turn 1s } }`],
  [
    '@keyframes a { 20% { animation-timing-function: linear; scale: 1 } }',
    '@keyframes a { 20% { animation-timing-function: linear; scale: 1 } }',
  ],
  [
    '@media (prefers-reduced-motion: reduce) { .a { animation: fade 1s } }',
    '@media (prefers-reduced-motion: reduce) { .a { animation: fade 1s } }',
  ],
])('%s', async (written, served) => {
  const { css } = await postcss([reducedMotionPlugin()]).process(written, { from: undefined })
  const withoutFormatting = (text: string) => text.replace(/[\s;]+/g, ' ').replace(/ ?([{}]) ?/g, '$1')
  expect(withoutFormatting(css)).toBe(withoutFormatting(served))
})
