// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import type { ReactElement } from 'react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { ActionRow } from './ActionRow'
import { BuildInfoCard } from './BuildInfoCard'
import { SelectRow } from './SelectRow'
import { SettingsIdentityCard } from './SettingsIdentityCard'
import { SliderRow } from './SliderRow'
import { ToggleRow } from './ToggleRow'

// Unmounts what the test drew and restores the global `navigator`, which the last test replaces.
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

/**
 * The rows and cards can contain router links, which need a router around them.
 */
const draw = (element: ReactElement) => render(element, { wrapper: MemoryRouter })

test('a switch requests the other state and is controlled by its parent; a planned one does nothing', () => {
  // Both switches share this mock, so its calls also show that the planned one reported nothing.
  const onChange = vi.fn()
  draw(
    <>
      <ToggleRow name="Music" checked={false} onChange={onChange} testId="music" />
      <ToggleRow name={<b>Later</b>} checked comingSoon onChange={onChange} />
    </>,
  )
  fireEvent.click(screen.getByRole('switch', { name: 'Music' }))
  // This row has no `testId`, so its control is named after the `controlTestId` of `ToggleRow`.
  fireEvent.click(screen.getByTestId('settings-toggle-control'))
  expect(onChange.mock.calls).toEqual([[true]])
  // The click was reported, but the parent still passes `checked={false}`, so the switch must not
  // move by itself.
  expect(screen.getByTestId('music-control').getAttribute('aria-checked')).toBe('false')
  // This name is an element, not a string, so the switch is labelled by the id of the name's span.
  // The "Soon" label is outside that span and does not become part of the name.
  expect(screen.getByRole('switch', { name: 'Later' }).getAttribute('aria-checked')).toBe('true')
  expect(screen.getByTestId('settings-toggle-row').dataset.disabled).toBe('true')
})

test('a select and a slider report the chosen value with its type', () => {
  const onChange = vi.fn()
  draw(
    <>
      <SelectRow
        name="Pace"
        value="a"
        options={[
          { value: 'a', label: 'A' },
          { value: 'b', label: 'B' },
        ]}
        onChange={onChange}
      />
      <SliderRow name="Volume" value={70} onChange={onChange} />
    </>,
  )
  // Without `formatValue`, the slider shows its value as a percentage.
  expect(screen.getByText('70%')).toBeTruthy()
  fireEvent.change(screen.getByLabelText('Pace'), { target: { value: 'b' } })
  fireEvent.change(screen.getByLabelText('Volume'), { target: { value: '35' } })
  // The slider must report the number 35, not the string "35" that the input event carries.
  expect(onChange.mock.calls).toEqual([['b'], [35]])
})

// The first case sets both `to` and `href` to show that `to` wins. Only the external page may open
// a new tab, and the disabled link must have no `href` at all.
test.each([
  ['an internal page', { to: '/lobby', href: '/data-deletion.html' }, { href: '/lobby', target: null }],
  ['an e-mail', { href: 'mailto:us@example.com' }, { href: 'mailto:us@example.com', target: null }],
  ['an external page', { href: '/data-deletion.html' }, { href: '/data-deletion.html', target: '_blank' }],
  ['nowhere while it is disabled', { to: '/lobby', disabled: true }, { href: null, target: null }],
])('an action links to %s', (_where, way, expected) => {
  draw(<ActionRow name="Go" actionLabel="Go" {...way} />)
  const link = screen.getByTestId('settings-action-control')
  expect({ href: link.getAttribute('href'), target: link.getAttribute('target') }).toEqual(expected)
  expect(link.getAttribute('aria-disabled')).toBe('disabled' in way ? 'true' : null)
})

// The two cases cover both kinds of control: `to` draws a link, and `onAction` draws a button.
test.each([{ to: '/decks' }, { onAction: () => {} }])('an action has an accessible name and description: %o', (way) => {
  draw(<ActionRow name="All settings" actionLabel="Leave the table" {...way} />)
  const action = screen.getByRole('to' in way ? 'link' : 'button', { name: 'Leave the table' })
  // `aria-describedby` holds the id of the span with the row's name. The action keeps its own
  // label as its name, and the row's name becomes the description.
  expect(document.getElementById(action.getAttribute('aria-describedby') ?? '')?.textContent).toBe('All settings')
})

test('a busy action cannot be triggered again', () => {
  const onAction = vi.fn()
  draw(<ActionRow name="Sign out" actionLabel="Sign Out" busy onAction={onAction} />)
  // "Working…" is the default busy label, which replaces "Sign Out". The row itself is not
  // disabled, so the button's `busy` state has to stop the click.
  fireEvent.click(screen.getByText('Working…'))
  expect(onAction).not.toHaveBeenCalled()
})

test('the identity card has a link only if a target is set', () => {
  const card = {
    status: 'guest',
    headline: 'Ann',
    sub: '',
    avatarUrl: null,
    avatarInitial: 'A',
    ctaLabel: 'Edit',
  } as const
  // A label alone is not enough: without `onCtaClick` or `ctaTo` the card draws no action.
  const { rerender } = draw(<SettingsIdentityCard {...card} />)
  expect(screen.queryByText('Edit')).toBeNull()
  rerender(<SettingsIdentityCard {...card} ctaTo="/profile" />)
  expect(screen.getByText('Edit').getAttribute('href')).toBe('/profile')
})

test('the build card shows "Copied" only after the text was copied', async () => {
  // The first copy is refused and the later ones succeed, so one button goes through both results.
  const writeText = vi.fn().mockRejectedValueOnce(new Error('refused')).mockResolvedValue(undefined)
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  // Lets the older copy command fail too, so that the first click cannot count as copied.
  document.execCommand = () => false
  draw(<BuildInfoCard entries={[{ label: 'Build', value: 'x1' }]} copyText="build x1" />)
  const button = screen.getByTestId('settings-build-info-card-copy')
  fireEvent.click(button)
  await waitFor(() => expect(button.textContent).toBe("Couldn't copy"))
  // React writes a `false` data attribute as the text "false" instead of leaving it out.
  expect(button.dataset.copied).toBe('false')
  fireEvent.click(button)
  // The failure message may still be active at this point, but "Copied" has priority over it.
  await waitFor(() => expect(button.textContent).toBe('✓ Copied'))
  expect(writeText).toHaveBeenLastCalledWith('build x1')
})
