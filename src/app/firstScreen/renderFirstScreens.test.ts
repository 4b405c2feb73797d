import { expect, test } from 'vitest'
import { renderFirstScreens } from './renderFirstScreens'

test('prerendered screens contain their own gradients, with other ids than those of the application', () => {
  for (const [name, markup] of Object.entries(renderFirstScreens())) {
    const usedIds = Array.from(markup.matchAll(/url\(#([^)]+)\)/g), ([, id]) => id)
    const foreignIds = usedIds.filter((id) => !id.startsWith('first-') || !markup.includes(` id="${id}"`))
    expect(foreignIds, name).toEqual([])
  }
})
