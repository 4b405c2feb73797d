import postcss from 'postcss'
import { expect, test } from 'vitest'
import { motionSwitch } from './motionSwitch'

const STILL = ':where(:root[data-reduced-motion="1"])'
const MOVING = ':where(:root:not([data-reduced-motion="1"]))'

test.each([
  [
    'what a still page wears holds for the system and for the switch',
    '@media (prefers-reduced-motion: reduce) { .a { animation: none } }',
    `@media (prefers-reduced-motion: reduce) { .a { animation: none } } @media (min-width: 0) { ${STILL} { .a { animation: none } } }`,
  ],
  [
    'other questions beside it still count',
    '@media (hover: hover) and (prefers-reduced-motion:reduce) { .a { top: 0 } }',
    `@media (hover: hover) and (prefers-reduced-motion:reduce) { .a { top: 0 } } @media (hover: hover) and (min-width: 0) { ${STILL} { .a { top: 0 } } }`,
  ],
  [
    'what only a moving page wears goes with the switch',
    '@media (prefers-reduced-motion: no-preference) { .a { animation: b 1s } }',
    `@media (prefers-reduced-motion: no-preference) { ${MOVING} { .a { animation: b 1s } } }`,
  ],
  [
    'a question inside a rule is about that rule',
    '.a { @media (prefers-reduced-motion: reduce) { top: 0 } }',
    `.a { @media (prefers-reduced-motion: reduce) { top: 0 } @media (min-width: 0) { ${STILL} & { top: 0 } } }`,
  ],
  [
    'other questions are left alone',
    '@media (hover: hover) { .a { top: 0 } }',
    '@media (hover: hover) { .a { top: 0 } }',
  ],
])('%s', async (_name, sheet, expected) => {
  const { css } = await postcss([motionSwitch()]).process(sheet, { from: undefined })
  const plain = (text: string) => text.replace(/\s+/g, ' ').replace(/;? ?} ?/g, '}')
  expect(plain(css)).toBe(plain(expected))
})
