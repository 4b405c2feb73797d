/*
 * Checks that the felt colours in the catalogue of table tiers match those in the style sheets.
 * The CSS is read as plain text, without a browser.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { TIER_FELTS } from '../../economy/catalogues/tableSkins'

const readStyles = (path: string) => readFileSync(new URL(path, import.meta.url), 'utf8')
/**
 * Matches only declarations with one space after the colon and a semicolon at the end.
 */
const values = (rule: string) =>
  Object.fromEntries([...rule.matchAll(/(--[\w-]+): ([^;]+);/g)].map(([, ...pair]) => pair))

test.each(Object.entries(TIER_FELTS))(
  'the preview of %s has the colours of the table',
  (tier, { felt1, felt2, felt3 }) => {
    const [, tierRule = ''] = readStyles('tableThemes.css').split(`[data-table-theme="${tier}"] {`)
    // Later entries win, as in the cascade: theme, then table, then tier.
    const variables = {
      ...values(readStyles('../../shell/styles/themes.css').split('}')[0] ?? ''),
      ...values(readStyles('../table.css')),
      ...values(tierRule.split('}')[0] ?? ''),
    }
    // Follows references from variable to variable until a plain value remains; a missing variable
    // gives an empty string.
    const resolve = (value = ''): string => value.replace(/^var\((.+)\)$/, (_, name) => resolve(variables[name]))
    const felt = [1, 2, 3].map((tone) => resolve(variables[`--pt-felt-${tone}`]))
    expect(felt).toEqual([felt1, felt2, felt3])
  },
)
