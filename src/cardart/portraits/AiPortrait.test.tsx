/*
 * Renders portraits to static markup and checks the resulting strings, so no DOM is needed. The
 * checks cover the choice of archetype by name, the definitions and team colours in the SVG, and
 * the differences between bots.
 */
import { renderToStaticMarkup } from 'react-dom/server'
import { describe, expect, test } from 'vitest'
import { BOT_NAMES_BY_TIER } from '../../engine/rules/botNames'
import { AiPortrait } from './AiPortrait'
import { PORTRAIT_ARCHETYPES, portraitArchetypeFor } from './portraitArchetype'

const draw = (name: string, team: 'A' | 'B', className?: string) =>
  renderToStaticMarkup(<AiPortrait name={name} team={team} className={className} />)

/**
 * A bot name for each archetype. The archetype depends on a hash of the name, so suitable names are found by trying.
 */
const NAMES = PORTRAIT_ARCHETYPES.map((archetype) => {
  const name = Array.from({ length: 50 }, (_, i) => `Bot ${i}`).find((n) => portraitArchetypeFor(n) === archetype)
  // If none of the 50 names fits, the empty name stands in. It gives a noble, so the check of the
  // archetype below fails for the other archetypes instead of passing unnoticed.
  return { archetype, name: name ?? '' }
})

describe('portraits of bots', () => {
  test.each([
    ['', 'noble'],
    [undefined, 'noble'],
    ['abc', 'veteran'],
    ['abcdef', 'page'],
  ])('the name %j gives a %s', (name, archetype) => {
    expect(portraitArchetypeFor(name)).toBe(archetype)
  })

  test.each(NAMES)(
    'a $archetype has the colours of its team and contains all definitions that it uses',
    ({ archetype, name }) => {
      for (const team of ['A', 'B'] as const) {
        const markup = draw(name, team)
        expect(markup).toContain(`data-ai-archetype="${archetype}"`)
        const ids = [...markup.matchAll(/ id="([^"]+)"/g)].map((match) => match[1])
        // The comparison includes the order, so it must match the order of the elements in
        // PortraitDefs. A noble of team A starts with `aip-frame-noble-A`. An id added elsewhere
        // in a portrait also fails here.
        expect(ids).toEqual(
          ['frame', 'inner', 'uni', 'helm', 'brass', 'skin', 'jewel', 'clip'].map(
            (p) => `aip-${p}-${archetype}-${team}`,
          ),
        )
        for (const [, used] of markup.matchAll(/url\(#([^)]+)\)/g)) expect(ids).toContain(used)
        expect(markup.includes('#9c1e2e')).toBe(team === 'A')
        expect(markup.includes('#1d3a78')).toBe(team === 'B')
      }
    },
  )

  test.each(Object.entries(BOT_NAMES_BY_TIER))('all %s bots look different', (_, names) => {
    // All are drawn for the same team, so only the name can make a difference. Two bots with equal
    // markup collapse into one entry of the set and make it too small.
    expect(new Set(names.map((name) => draw(name, 'A'))).size).toBe(names.length)
  })

  test("the caller's class name is appended", () => {
    expect(draw('', 'A')).toContain('class="pt-ai-portrait"')
    expect(draw('', 'A', 'big')).toContain('class="pt-ai-portrait big"')
  })
})
