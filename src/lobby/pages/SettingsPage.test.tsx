// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { MemoryRouter, Route, Routes } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { guestIdentityRecord } from '../../accounts/guest/guestIdentity'
import { getAudioPrefs } from '../../shell/audio/audioPrefs'
import { voicePrefs } from '../../shell/audio/voicePrefs'
import { motionPreference } from '../../shell/motion/motionPreference'
import { getMusicPrefs } from '../../shell/music/musicPrefs'
import { readPlayerCountry } from '../country/playerCountry'
import { DEFAULT_NOTIFICATION_PREFS } from '../notifications/notificationPrefsStore'
import { NotificationSettings } from '../settingsPage/NotificationSettings'
import { tableHintSettings } from '../tableHintSettings'
import { SettingsPage } from './SettingsPage'

// Settings, names and countries are kept in local storage, so a value saved by one test would
// otherwise be the starting state of the next.
beforeEach(() => localStorage.clear())
// Removes the rendered page. A second page left in the document would make the lookups by test id
// ambiguous.
afterEach(cleanup)

/**
 * `getByTestId` throws unless exactly one element matches, so each use of `at` also checks that
 * the element exists.
 */
const at = (testId: string) => screen.getByTestId(testId)

/**
 * Starts the page at /settings in a memory router. Any other path renders "elsewhere", which makes
 * leaving the settings visible to a test. With `card`, the matching hub card is clicked as well.
 */
function open(card?: string) {
  render(
    <MemoryRouter initialEntries={['/settings']}>
      <Routes>
        <Route path="/settings" element={<SettingsPage />} />
        <Route path="*" element={<p>elsewhere</p>} />
      </Routes>
    </MemoryRouter>,
  )
  if (card) fireEvent.click(at(`settings-hub-card-${card}`))
}

test('each card opens its own page and returns to the hub; planned features open nothing', () => {
  open()
  expect(within(at('settings-hub-grid')).getAllByRole('listitem')).toHaveLength(13)
  expect(screen.getByRole('button', { name: /^Account —/ })).toBe(at('settings-hub-card-account'))
  // This click has no assertion of its own. If the card opened something, the hub would be
  // replaced and the first lookup in the loop would throw.
  fireEvent.click(at('settings-hub-card-rate'))
  // Maps the id of a card to the id of its page. They differ for 'controls', which opens the
  // 'display' page.
  const pages = { account: 'account', controls: 'display', privacy: 'privacy', actions: 'actions', invite: 'invite' }
  for (const [card, page] of Object.entries(pages)) {
    fireEvent.click(at(`settings-hub-card-${card}`))
    // The pages stay mounted side by side in the track, and the hidden ones are marked `inert`.
    // Comparing the whole list proves that exactly one page is reachable, not just that the right
    // one is.
    const visiblePages = [...at('lp-track').children].filter((child) => !child.hasAttribute('inert'))
    expect(visiblePages).toEqual([at(`settings-page-${page}`)])
    fireEvent.click(at('settings-detail-back'))
    // Going back must put the focus on the card that was opened, so that keyboard users keep their
    // place.
    expect(document.activeElement).toBe(at(`settings-hub-card-${card}`))
  }
})

test('every switch changes its own setting, and keeps its state', () => {
  const press = (row: string) => fireEvent.click(at(`${row}-control`))
  const isOn = (row: string) => at(`${row}-control`).getAttribute('aria-checked')
  // Each row is paired with a function instead of a value, because the setting is read again after
  // the press. Music stores `muted`, so its reader inverts the value to match a switch that is on.
  const switches = [
    ['settings-sound-sfx', () => getAudioPrefs().soundOn],
    ['settings-sound-voices', () => voicePrefs.read().voicesOn],
    ['settings-sound-haptics', () => getAudioPrefs().hapticsOn],
    ['music-toggle', () => !getMusicPrefs().muted],
    ['settings-sound-reduced-motion', () => motionPreference.read().reduced],
    ['settings-gameplay-legal', () => tableHintSettings.read().legalHighlight],
    ['settings-gameplay-hint', () => tableHintSettings.read().cardHint],
  ] as const
  open('sound')
  for (const [row, value] of switches) {
    const before = value()
    // The row id is part of both arrays so that a failure names the switch. `aria-checked` is
    // text, hence the `String` call.
    expect([row, isOn(row)]).toEqual([row, String(before)])
    press(row)
    expect([row, value()]).toEqual([row, !before])
  }
  // Mounting the page again makes the switches take their state from the saved settings instead of
  // from the component that was clicked.
  cleanup()
  open('sound')
  for (const [row, value] of switches) expect([row, isOn(row)]).toEqual([row, String(value())])
  // The control counts in percent and the setting in fractions, so '35' is stored as 0.35.
  fireEvent.change(at('settings-sound-volume-control'), { target: { value: '35' } })
  expect(getAudioPrefs().soundVolume).toBe(0.35)
})

test('the name of a guest is saved on blur, and an invalid one shows an error', async () => {
  open('account')
  const field = at('settings-display-name-control')
  // Saving happens on blur, not on change. The async `act` lets the updates that follow the blur
  // finish before the assertions run.
  const write = async (name: string) => {
    fireEvent.change(field, { target: { value: name } })
    await act(async () => fireEvent.blur(field))
  }
  // The spaces around the name are trimmed, both in the stored record and in the heading of the
  // card.
  await write('  Nila ')
  expect(guestIdentityRecord.read().displayName).toBe('Nila')
  expect(within(at('settings-identity-card')).getByRole('heading').textContent).toBe('Nila')
  // A rejected name leaves the earlier one stored, as the last assertion shows.
  await write('<b>x</b>')
  expect(at('settings-display-name-note').textContent).toBe('Display name contains disallowed HTML characters')
  expect(guestIdentityRecord.read().displayName).toBe('Nila')
})

test('a country is stored until the player removes it', () => {
  // Written before the page opens, in lower case, to show that the stored code is matched to the
  // option 'LK'.
  localStorage.setItem('velmora304.profile.countryCode.v1', 'lk')
  open('account')
  const list = at('settings-country-select')
  expect(list).toHaveProperty('value', 'LK')
  fireEvent.change(list, { target: { value: 'IN' } })
  expect(readPlayerCountry()?.name).toBe('India')
  // Choosing no country deletes the key: `getItem` gives null only when the key is missing.
  fireEvent.change(list, { target: { value: '' } })
  expect(localStorage.getItem('velmora304.profile.countryCode.v1')).toBeNull()
})

// The test sets up no push support and relies on the DOM environment having none.
test('a browser without push support shows a note instead of the switch', () => {
  open('notifications')
  expect(at('settings-notif-enable-control')).toHaveProperty('disabled', true)
  expect(at('settings-notif-enable').textContent).toContain('Not available yet')
  expect(at('settings-notif-quiet-hours').textContent).toContain('23:00 – 07:00')
})

test('notifications can be turned off in the settings, which show the state', () => {
  const setOn = vi.fn()
  const preferences = { ...DEFAULT_NOTIFICATION_PREFS, masterEnabled: true }
  // Rendered without the page, so that the test can set `access` and `preferences` itself. The
  // router wrapper supplies the context that the page would normally have.
  render(<NotificationSettings access="on" preferences={preferences} enable={vi.fn()} setOn={setOn} />, {
    wrapper: MemoryRouter,
  })
  expect(at('settings-notif-enable-control')).toMatchObject({ disabled: true, textContent: 'Enabled' })
  fireEvent.click(at('settings-notif-master-control'))
  // The master switch starts as on, so one click has to ask for false.
  expect(setOn).toHaveBeenCalledWith(false)
})

test('signing out as a guest opens the sign-in page', async () => {
  open('actions')
  await act(async () => fireEvent.click(screen.getByText('Back to sign-in')))
  // The catch-all route stands in for the sign-in page, so this proves that the player has left
  // /settings.
  expect(screen.getByText('elsewhere')).toBeTruthy()
})
