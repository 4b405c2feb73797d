// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { trackFriendInvite } from '../../shell/analytics/marketingEvents'
import { copyText } from '../../shell/device/copyText'
import { AppInviteShareRow } from './AppInviteShareRow'

// Vitest lifts these mocks above the imports, so the component gets the fakes as well: no event is
// sent and no clipboard is touched.
vi.mock('../../shell/analytics/marketingEvents', () => ({ trackFriendInvite: vi.fn() }))
vi.mock('../../shell/device/copyText', () => ({ copyText: vi.fn() }))
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  // Empties the call lists of the module mocks; otherwise the clicks of the first test would show
  // up in the exact list of channels that the second one compares.
  vi.clearAllMocks()
})

/**
 * The async act lets the promises started by a click settle, so the state set after copying is
 * rendered before the next assertion.
 */
const press = (part: string) =>
  act(async () => void fireEvent.click(screen.getByTestId(`app-invite-share-row-${part}`)))

test('"Copied" is shown only after a successful copy, for each button', async () => {
  // With no native share function, the native button has to fall back to copying, which the second
  // press relies on.
  Object.assign(navigator, { share: undefined })
  render(<AppInviteShareRow />)
  const copy = screen.getByTestId('app-invite-share-row-copy')
  vi.mocked(copyText).mockResolvedValue(false)
  await press('copy')
  expect(copy.dataset.copied).toBe('false')
  vi.mocked(copyText).mockResolvedValue(true)
  await press('native')
  expect([copy.dataset.copied, copy.getAttribute('aria-label')]).toEqual(['true', 'Invite link copied'])
})

test('each messenger link contains the advertised game, and each click is counted', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  render(<AppInviteShareRow gameId="kestani29" heading="" />)
  for (const messenger of ['whatsapp', 'telegram', 'facebook']) await press(messenger)
  expect(open.mock.calls.map(([link]) => decodeURIComponent(String(link)))).toEqual([
    expect.stringContaining('Kestani 29'),
    expect.stringContaining('Kestani 29'),
    expect.stringContaining('kestani'),
  ])
  // Telegram is counted under 'share_sheet', the same channel as the native button.
  expect(vi.mocked(trackFriendInvite).mock.calls).toEqual([['whatsapp'], ['share_sheet'], ['facebook']])
  expect(screen.queryByTestId('app-invite-share-row-heading')).toBeNull()
  expect(screen.queryByRole('button', { name: /Velmora/ })).toBeNull()
})
