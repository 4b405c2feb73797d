import postcss from 'postcss'
import { expect, test } from 'vitest'
import { stillPage } from './stillPage'

const WELCOME = '@media (prefers-reduced-motion: no-preference)'

test.each([
  ['.a { animation: turn 1s; color: red }', `.a { ${WELCOME} { animation: turn 1s } color: red }`],
  ['.a::before { transition: width 1s }', `.a::before { ${WELCOME} { transition: width 1s } }`],
  ['.a { animation: none }', '.a { animation: none }'],
  ['.page .v-spinner { animation: turn 1s }', '.page .v-spinner { animation: turn 1s }'],
  ['.v-spinner b { animation: turn 1s }', `.v-spinner b { ${WELCOME} { animation: turn 1s } }`],
  [
    '@keyframes a { 20% { animation-timing-function: linear; scale: 1 } }',
    '@keyframes a { 20% { animation-timing-function: linear; scale: 1 } }',
  ],
  [
    '@media (prefers-reduced-motion: reduce) { .a { animation: fade 1s } }',
    '@media (prefers-reduced-motion: reduce) { .a { animation: fade 1s } }',
  ],
])('%s', async (written, served) => {
  const { css } = await postcss([stillPage()]).process(written, { from: undefined })
  const plain = (text: string) => text.replace(/[\s;]+/g, ' ').replace(/ ?([{}]) ?/g, '$1')
  expect(plain(css)).toBe(plain(served))
})
