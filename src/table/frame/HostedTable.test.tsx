// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { NOOP_TABLE_HANDLERS } from '../../engine/view/tableView'
import { getAudioPrefs } from '../../shell/audio/audioPrefs'
import { isTableCovered } from '../../shell/overlays/coverTable'
import { PHASE_SAMPLE_STATES } from '../samples/phaseSamples'
import { HostedTable } from './HostedTable'
// Loaded beforehand: here it would keep the table waiting.
import '../settings/TableSettings'
import '../../accounts/profile/PlayerProfileSheet'

afterEach(cleanup)

const Path = () => <output data-testid="path">{useLocation().pathname}</output>
const shown = (id: string) => screen.findByTestId(id, {}, { timeout: 5000 })

function open(onOpenSettings?: () => void) {
  const state = PHASE_SAMPLE_STATES.get('PLAYING')
  if (!state) throw new Error('no sample')
  render(
    <MemoryRouter initialEntries={['/game']}>
      <HostedTable state={state} on={{ ...NOOP_TABLE_HANDLERS, onOpenSettings }} matchRecord={null} />
      <Path />
    </MemoryRouter>,
  )
}

it('lets the player change the sound at the table while the match waits, and says what it costs to go on from there', async () => {
  open()
  const gear = await shown('corner-settings')
  fireEvent.click(gear)
  fireEvent.click(await shown('settings-sound-sfx-control'))
  expect([getAudioPrefs().soundOn, isTableCovered()]).toEqual([false, true])
  await waitFor(() => expect(screen.getByTestId('corner-mute').dataset.soundOn).toBe('false'))
  fireEvent.click(screen.getByTestId('table-settings-close'))
  expect(screen.queryByTestId('table-settings')).toBeNull()
  expect([isTableCovered(), screen.getByTestId('path').textContent]).toEqual([false, '/game'])

  fireEvent.click(gear)
  expect((await shown('table-settings-all')).textContent).toContain('Going there ends this match.')
  fireEvent.click(screen.getByTestId('table-settings-all-control'))
  expect(screen.getByTestId('path').textContent).toBe('/settings')
})

it('leaves the gear to a page that answers it', async () => {
  const onOpenSettings = vi.fn()
  open(onOpenSettings)
  fireEvent.click(await shown('corner-settings'))
  expect(onOpenSettings).toHaveBeenCalledOnce()
  expect(screen.queryByTestId('table-settings')).toBeNull()
})
