/*
 * Checks the fallback order of `translate` (selected language, English, the key itself) and the
 * filling of placeholders. The `toString` case makes sure that a key named like an inherited
 * property is not found in a table.
 */
import { expect, test } from 'vitest'
import { STRINGS, translate } from './strings'

test.each([
  ['a text in the selected language', ['bid', 'si'], 'ලංසුව'],
  ['English if the language has no text', ['lobby_quick_play', 'hi'], 'Quick Play'],
  ['the key if there is no text', ['toString', 'ta'], 'toString'],
  ['a placeholder without a value', ['outbid_x_then_trump', 'en', {}], 'Outbid {x} (then pick trump):'],
  ['a placeholder with a value', ['outbid_x_then_trump', 'en', { x: 120 }], 'Outbid 120 (then pick trump):'],
] as [string, Parameters<typeof translate>, string][])('%s', (_name, question, text) => {
  expect(translate(...question)).toBe(text)
})

test('translations keep the placeholders of the English text', () => {
  // Gives the placeholders in text order, or null if there are none, so a translation must also
  // keep their order.
  const placeholders = (text = '') => text.match(/\{\w+\}/g)
  for (const [locale, table] of Object.entries(STRINGS))
    for (const [key, text] of Object.entries(table))
      expect(placeholders(text), `${locale} ${key}`).toEqual(placeholders(translate(key)))
})
