// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { unlockAchievement } from '../../accounts/career/achievements'
import { CAREER_STATS } from '../../accounts/career/careerStats'
import { kestaniPrefs, readKestaniPrefs } from '../../game29/prefs/kestaniPrefs'
import { getAudioPrefs } from '../../shell/audio/audioPrefs'
import { motionPreference } from '../../shell/motion/motionPreference'
import { getMusicPrefs } from '../../shell/music/musicPrefs'
import { KESTANI_RULE_CHAPTERS } from '../rules/kestaniRuleChapters'
import { KestaniDecksPage } from './KestaniDecksPage'
import { KestaniProfilePage } from './KestaniProfilePage'
import { KestaniRulesPage } from './KestaniRulesPage'
import { KestaniSettingsPage } from './KestaniSettingsPage'
import { KestaniTrophiesPage } from './KestaniTrophiesPage'

// The tests write settings, statistics and trophies, so each one starts with empty storage.
beforeEach(() => localStorage.clear())
// Removes the rendered page. Otherwise `getByTestId` could find the same id twice in a later test,
// and it throws on more than one match.
afterEach(cleanup)

/**
 * Throws if the element is absent. A test that expects absence therefore has to use
 * `queryByTestId`, which returns `null`.
 */
const at = (name: string) => screen.getByTestId(`kestani29-${name}`)
const textOf = (name: string) => at(name).textContent

/**
 * The router keeps its location in memory, so links and navigation hooks work without the address
 * of the test window.
 */
const open = (Page: () => React.ReactNode) =>
  render(
    <MemoryRouter>
      <Page />
    </MemoryRouter>,
  )

test('settings are saved; a reset affects only Kestani 29 and keeps the sound settings', () => {
  const page = open(KestaniSettingsPage)
  for (const [row, value] of [
    ['pacing', 'swift'],
    ['cardback', 'noir'],
    ['language', 'bn'],
  ])
    fireEvent.change(at(`select-${row}-control`), { target: { value } })
  // Each switch is clicked once and so leaves its default: reduced motion goes on, while sound and
  // music go off.
  for (const row of ['reduce-motion', 'sound', 'music']) fireEvent.click(at(`toggle-${row}-control`))
  const chosenSettings = { reduceMotion: true, pacing: 'swift', cardBack: 'noir', language: 'bn' }
  // `toEqual` also fails on extra keys, so this proves that sound and music are not part of this
  // record.
  expect(JSON.parse(localStorage.getItem('kestani29.prefs.v1') ?? '')).toEqual(chosenSettings)

  // Mounting the page anew discards its component state, so the values checked next must come from
  // outside it.
  page.unmount()
  open(KestaniSettingsPage)
  expect(at('select-pacing-control')).toHaveProperty('value', 'swift')
  expect(at('toggle-reduce-motion-control').getAttribute('aria-checked')).toBe('true')

  fireEvent.click(at('action-reset-control'))
  expect(readKestaniPrefs()).toEqual({ reduceMotion: false, pacing: 'balanced', cardBack: 'jade', language: 'en' })
  expect(at('select-pacing-control')).toHaveProperty('value', 'balanced')
  // Sound is still off and music still muted from the clicks above, although the reset has
  // restored the four game settings.
  expect([getAudioPrefs().soundOn, getMusicPrefs().muted]).toEqual([false, true])
})

test('reduced motion can be switched off here, also if the setting of the application reduces it', () => {
  // Only the application's setting is on here. The switch must show it all the same, and one click
  // must leave both settings off.
  motionPreference.write({ reduced: true })
  open(KestaniSettingsPage)
  const control = at('toggle-reduce-motion-control')
  expect(control.getAttribute('aria-checked')).toBe('true')
  fireEvent.click(control)
  expect(control.getAttribute('aria-checked')).toBe('false')
  expect([motionPreference.read().reduced, readKestaniPrefs().reduceMotion]).toEqual([false, false])
})

test('one invalid setting does not affect the others', () => {
  // Has one case for each kind of damage: `"yes"` is not a boolean, `Noir` differs from `noir` in
  // its capital, `language` is missing and `more` is unknown. Only `leisurely` is valid and
  // survives.
  localStorage.setItem('kestani29.prefs.v1', '{"reduceMotion":"yes","pacing":"leisurely","cardBack":"Noir","more":1}')
  // Browsers send `storage` events only to other documents, not to the one that wrote the value,
  // so the test sends the event itself.
  window.dispatchEvent(new StorageEvent('storage', { key: 'kestani29.prefs.v1' }))
  expect(kestaniPrefs.read()).toEqual({ reduceMotion: false, pacing: 'leisurely', cardBack: 'jade', language: 'en' })
})

test('the profile shows the statistics of the matches played', () => {
  const page = open(KestaniProfilePage)
  expect(textOf('profile-level')).toBe('Level 1 · 0%')
  expect(at('profile-stats-empty')).toBeTruthy()
  page.unmount()

  // Gives 50·3 + 100·2 + 7·30 = 560 points. The first four steps cost 100 + 115 + 132 + 152 = 499,
  // which makes level 5, and the remaining 61 of 175 points are 35 %. Bids and tricks add no
  // points.
  CAREER_STATS.kestani29.update((stats) => ({
    ...stats,
    matchesPlayed: 3,
    matchesWon: 2,
    handsPlayed: 30,
    perfectBids: 1,
    tricksWon: 1234,
  }))
  open(KestaniProfilePage)
  expect(textOf('profile-level')).toBe('Level 5 · 35%')
  expect(textOf('profile-stats-grid')).toMatch(/2of 3 played.*67%.*1,234/)
  expect(screen.queryByTestId('kestani29-profile-stats-empty')).toBeNull()
})

test('each chapter of the rule book opens with its own text and returns to the ten cards', async () => {
  open(KestaniRulesPage)
  const texts: string[] = []
  for (const [place, { id }] of KESTANI_RULE_CHAPTERS.entries()) {
    // Checked at the start of each round, so from the second round on it also proves that the back
    // button returned to the grid.
    expect(within(at('rules-grid')).getAllByRole('button')).toHaveLength(10)
    fireEvent.click(at(`rules-chapter-${id}`))
    const chapter = at(`rules-detail-${id}`)
    expect(chapter.textContent).toContain(`Chapter ${place + 1} of 10`)
    // The section may appear only after the chapter is opened, so the test waits for it, for at
    // most ten seconds.
    await vi.waitFor(() => expect(chapter.querySelector('section')).toBeTruthy(), 10_000)
    texts.push(chapter.querySelector('section')?.textContent ?? '')
    fireEvent.click(at('rules-back'))
  }
  expect(new Set(texts).size).toBe(10)
  // Ten different texts could still include an empty or very short one, which the check of the set
  // would not notice.
  expect(Math.min(...texts.map((text) => text.length))).toBeGreaterThan(100)
})

test('an earned trophy is not listed as locked under another name', () => {
  unlockAchievement('ach_first_win', 'kestani29')
  open(KestaniTrophiesPage)
  // The goals of the profile page call this achievement `First Win`, but the unlocked trophy is
  // named `First Victory`. Only the second name may appear, while `First Hand`, which is not
  // unlocked here, stays listed.
  expect(screen.getByText('First Victory')).toBeTruthy()
  expect(screen.queryByText('First Win')).toBeNull()
  expect(screen.getByText('First Hand')).toBeTruthy()
})

test('the default deck is described by its felt on the Kestani 29 table', () => {
  open(KestaniDecksPage)
  expect(textOf('dk-card-emerald_gold')).toContain('The original Kestani 29 felt')
})
