// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { FELT_WORDS } from '../../cardart/felt/feltLettering'
import { VELMORA304_TABLE_PROFILE } from '../profile/tableRuleProfile'
import { RuleProfileContext } from '../profile/useRuleProfile'
import { PlayTableStage } from './PlayTableStage'
import { artboardScale } from './useArtboardFit'

// Unmounts what a test rendered, so that `getByTestId` in the next test does not find two tables.
afterEach(cleanup)

it('the artboard is scaled to the tighter dimension, and not at all in a hidden box', () => {
  // At 1864 × 430 the width would allow a scale of 2, but the height allows only 1. At 466 the
  // width is the tighter one: 466 / 932 = 0.5. A width of 0 gives null.
  expect([artboardScale(1864, 430), artboardScale(466, 430), artboardScale(0, 430)]).toEqual([1, 0.5, null])
})

it("the deck's colours override those of the table tier; the outer table changes only if the deck has colours for it", () => {
  const { rerender } = render(
    <PlayTableStage reducedMotion={false} tableTier="sapphire_table" deckId="jade_pavilion" />,
  )
  const viewport = screen.getByTestId('game-viewport')
  const artboard = screen.getByTestId('gameplay-table-shell')
  expect(artboard.style.getPropertyValue('--pt-felt-1')).toBe('#2f6e4e')
  // This deck belongs to those with coloured surroundings, so its first felt tone appears on both
  // elements, under different variable names.
  expect(viewport.style.getPropertyValue('--pt-shell-1')).toBe('#2f6e4e')
  rerender(<PlayTableStage reducedMotion={false} tableTier="sapphire_table" deckId="onyx_platinum" />)
  expect(artboard.style.getPropertyValue('--pt-felt-1')).toBe('#26262c')
  // This deck gets only a filter for its surroundings, so the shell colour of the previous deck
  // has to disappear on the rerender.
  expect(viewport.style.getPropertyValue('--pt-shell-1')).toBe('')
  rerender(<PlayTableStage reducedMotion={false} deckId="emerald_gold" />)
  // For this deck there are no inline colours, so the style sheet of the tier applies again. The
  // tier itself is left out here and falls back to `classic_felt`.
  expect(artboard.style.getPropertyValue('--pt-felt-1')).toBe('')
  expect([viewport.dataset.tableTheme, artboard.dataset.tableTheme]).toEqual(['classic_felt', 'classic_felt'])
})

it("elements have the plain classes and those with the game's prefix, and the felt shows its monogram", async () => {
  const monogram = { feltLetter: 'K', feltNumeral: '29' } as const
  const profile = { ...VELMORA304_TABLE_PROFILE, classPrefix: 'k29-pt-', ...monogram }
  render(
    <RuleProfileContext value={profile}>
      <PlayTableStage reducedMotion isSpectator otherSpectatorCount={2} dealerXY={{ x: 94, y: 201 }} />
    </RuleProfileContext>,
  )
  const artboard = screen.getByTestId('gameplay-table-shell')
  expect(artboard.className).toBe('pt-artboard k29-pt-artboard')
  // The game's prefix replaces `pt-` after the two dashes, and the number 94 becomes a length in
  // pixels.
  expect(artboard.style.getPropertyValue('--k29-pt-deal-x')).toBe('94px')
  for (const text of Object.values(monogram)) expect(artboard.innerHTML).toContain(FELT_WORDS[text])
  // The pill is loaded lazily, so the test has to wait for it. Its label counts the two others and
  // the viewer, and its class names are not passed through `cx`.
  expect((await screen.findByRole('status', { name: 'Spectator mode · 3 watching' })).className).not.toContain('k29-')
})
