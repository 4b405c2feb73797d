/*
 * Renders court cards to static markup and inspects the resulting strings, so no browser is
 * needed. The checks cover the ids of SVG definitions, the ink of each suit, the frame, the accent
 * colour and ranks without a figure. They depend on exact colour codes and id prefixes, so
 * changing either in the drawings means changing them here.
 */
import type { ReactNode } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { describe, expect, test } from 'vitest'
import type { SuitLetter } from '../suitLetters'
import { CourtCardArt } from './CourtCardArt'
import { CourtFigure } from './CourtFigure'

const SUITS: SuitLetter[] = ['S', 'H', 'D', 'C']
const COURT_CARDS = ['K', 'Q', 'J'].flatMap((rank) => SUITS.map((suit) => ({ rank, suit })))

const inSvg = (art: ReactNode) => renderToStaticMarkup(<svg>{art}</svg>)

const draw = (rank: string, suit: SuitLetter, accent = 'gold') =>
  inSvg(<CourtCardArt rank={rank} suit={suit} accent={accent} />)

/**
 * Returns the first capture group of each match, so a pattern needs the g flag and one group.
 */
const allMatches = (markup: string, pattern: RegExp) => [...markup.matchAll(pattern)].map((match) => match[1])

describe('court cards', () => {
  test('are twelve different drawings', () => {
    expect(new Set(COURT_CARDS.map(({ rank, suit }) => draw(rank, suit))).size).toBe(12)
  })

  test.each(COURT_CARDS)('$rank of $suit contains every definition that it uses, once', ({ rank, suit }) => {
    const markup = draw(rank, suit)
    const ids = allMatches(markup, / id="([^"]+)"/g)
    expect(ids).toEqual(expect.arrayContaining(['trim', 'jewel', 'bg', 'damask'].map((p) => `cc-${rank}-${suit}-${p}`)))
    expect(new Set(ids).size).toBe(ids.length)
    // Lists references whose target is not in the same markup; such a fill would depend on another
    // drawing being on the page.
    expect(allMatches(markup, /url\(#([^)]+)\)/g).filter((id) => !ids.includes(id))).toEqual([])
    // Catches coordinates or names that were computed from a missing value.
    expect(markup).not.toMatch(/NaN|undefined/)
  })

  test.each([
    ['H', '#A22A2A', '#1A1410'],
    ['D', '#A22A2A', '#1A1410'],
    ['S', '#1A1410', '#A22A2A'],
    ['C', '#1A1410', '#A22A2A'],
  ] as const)('figures of %s are inked in %s alone', (suit, ink, otherInk) => {
    for (const rank of ['K', 'Q', 'J']) {
      const figureMarkup = inSvg(<CourtFigure rank={rank} suit={suit} />)
      expect(figureMarkup).toContain(ink)
      expect(figureMarkup).not.toContain(otherInk)
    }
  })

  test('only spades have a silver frame', () => {
    expect(SUITS.filter((suit) => draw('K', suit).includes('#c8c8d8'))).toEqual(['S'])
  })

  test('the accent colour is used for a single ellipse', () => {
    const plainDrawing = draw('Q', 'D', '#123456')
    expect(plainDrawing.match(/#123456/g)).toHaveLength(1)
    // With a string pattern, replace changes only the first occurrence. Equality thus shows that
    // nothing else in the drawing depends on the accent.
    expect(draw('Q', 'D', 'url(#tc7-gold)')).toBe(plainDrawing.replace('#123456', 'url(#tc7-gold)'))
  })

  test('the panel is empty for other ranks', () => {
    // The figure shrinks to an empty group, while the full card still has its trim definition.
    expect(inSvg(<CourtFigure rank="7" suit="H" />)).toMatch(/^<svg><g[^>]*><\/g><\/svg>$/)
    expect(draw('7', 'H')).toContain('cc-7-H-trim')
  })
})
