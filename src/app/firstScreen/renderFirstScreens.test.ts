import { expect, test } from 'vitest'
import { renderFirstScreens } from './renderFirstScreens'

const groupsOf = (text: string, pattern: RegExp) => Array.from(text.matchAll(pattern), ([, group]) => group)

test.each(Object.entries(renderFirstScreens()))(
  '%s contains its own gradients, with other ids than those of the application',
  (_, markup) => {
    const definedIds = groupsOf(markup, /<defs>(.*?)<\/defs>/gs).flatMap((defs) => groupsOf(defs, / id="([^"]+)"/g))
    expect(definedIds.filter((id) => !id.startsWith('first-'))).toEqual([])
    const usedIds = groupsOf(markup, /url\(#([^)]+)\)/g)
    expect(usedIds.filter((id) => !markup.includes(` id="${id}"`))).toEqual([])
  },
)

test.each(Object.entries(renderFirstScreens()))(
  'every control of %s has an id of its own, by which it is found on the real page',
  (_, markup) => {
    const controls = groupsOf(markup, /(<(?:a|button) [^>]*>|<[^>]* class="[^"]*mode-tile[ "][^>]*>)/g)
    const ids = controls.map((control) => / data-control="([^"]+)"/.exec(control)?.[1] ?? control)
    expect(ids.filter((id, index) => id.startsWith('<') || ids.indexOf(id) !== index)).toEqual([])
  },
)
