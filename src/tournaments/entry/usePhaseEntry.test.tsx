// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import type { PlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { findCalendarEvent } from '../calendar/eventCalendar'
import type { OwnEntryState } from './ownCups'
import { usePhaseEntry } from './usePhaseEntry'

/** A fake server that completes the entry, but its response is lost. */
const server = vi.hoisted(() => ({ hasEntry: false }))
// Replaces only the function that supplies the client and keeps the module's other exports. Vitest
// moves this call above the imports, which is why the server state is created with vi.hoisted.
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    async rpc() {
      // The entry is recorded before the error is thrown, so the server has it while the client
      // sees only a lost connection.
      server.hasEntry = true
      throw new TypeError('Failed to fetch')
    },
  }),
}))

const ENTERED: OwnEntryState = {
  kind: 'entered',
  isRefunded: false,
  isSeeded: false,
  match: null,
  finalRank: null,
  partner: null,
  prizeCoins: 0,
}

/**
 * Plays the part of the page around the hook. Entry and coins are React state that changes only
 * through reload and retry, so the hook must ask for fresh data to learn of the entry.
 */
function EntryPage() {
  const event = findCalendarEvent('grand-opening')
  const [entry, setEntry] = useState<OwnEntryState>({ kind: 'absent' })
  const [coins, setCoins] = useState(3000)
  const wallet = {
    identity: { kind: 'member', userId: 'ana' },
    wallet: { coins },
    durability: 'signed-server',
    updatedAtMs: 1,
    // Reads the server's state at the time of the call: 3,000 coins before the entry and 500 after
    // it.
    retry: () => setCoins(server.hasEntry ? 500 : 3000),
  } as PlayerWallet
  const { requestEntry, dialogs } = usePhaseEntry(event, new Date().toISOString(), wallet, {
    entryStateIn: () => entry,
    isReading: false,
    reload: () => setEntry(server.hasEntry ? ENTERED : { kind: 'absent' }),
  })
  return (
    <>
      <button type="button" onClick={() => event && requestEntry(event.phases[0])}>
        Enter
      </button>
      {dialogs}
    </>
  )
}

afterEach(() => void vi.useRealTimers())

test('an entry whose response was lost is shown as an entry, not as an error', async () => {
  // Only Date is faked. The timers stay real, because findByTestId needs them to wait.
  vi.useFakeTimers({ now: Date.parse('2026-06-14T12:00:00Z'), toFake: ['Date'] })
  render(<EntryPage />, { wrapper: MemoryRouter })
  fireEvent.click(screen.getByText('Enter'))
  fireEvent.click(screen.getByTestId('entry-confirm-submit'))
  // The notice appears only after the request has failed and the entry has been reloaded, so the
  // test must wait for it.
  expect((await screen.findByTestId('entry-confirm-notice')).textContent).toContain('already entered')
  // The dialog gives its error text the role alert, so this proves that no error is shown beside
  // the notice.
  expect(screen.queryByRole('alert')).toBeNull()
})
