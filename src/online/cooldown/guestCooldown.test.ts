/*
 * Checks the guest cooldown from the backend's reply to the text on the page. Stub clients stand
 * in for the backend, so each reply or failure can be set per call. The main rule is that only a
 * readable row with `blocked: true` blocks a guest; whatever else comes back lets the player in.
 */
import { expect, it, vi } from 'vitest'
import {
  checkGuestDeviceCooldown,
  cooldownTier,
  formatCooldownRemaining,
  type GuestCooldownRow,
  isGuestCooldownBlocked,
} from './guestCooldown'

const clientAnswering = (data: unknown, error: unknown = null) => ({ rpc: vi.fn(async () => ({ data, error })) })
const row: GuestCooldownRow = { blocked: true, cooldown_label: 'cooldown_1h', unlock_at: null }

it('only guests are blocked, and never by an invalid result', async () => {
  const client = clientAnswering([row])
  const result = await checkGuestDeviceCooldown({ client })
  expect(client.rpc).toHaveBeenCalledWith('check_guest_device_cooldown_v1', { p_device_id: result.deviceId })
  expect(isGuestCooldownBlocked({ isAuthenticated: false, result })).toBe(true)
  expect(isGuestCooldownBlocked({ isAuthenticated: true, result })).toBe(false)
  // The string 'true' is refused by the schema, which accepts only a boolean, so it does not
  // block.
  for (const odd of [{ ...row, blocked: 'true' }, { ...row, blocked: false }, [], null]) {
    const result = await checkGuestDeviceCooldown({ client: clientAnswering(odd) })
    expect(isGuestCooldownBlocked({ isAuthenticated: false, result })).toBe(false)
  }
  const failingClient = { rpc: () => Promise.reject(new Error('x'.repeat(300))) }
  expect(await checkGuestDeviceCooldown({ client: failingClient })).toMatchObject({ errorMessage: 'x'.repeat(240) })
  // An empty message would leave nothing to report, so the fallback text takes its place.
  expect(await checkGuestDeviceCooldown({ client: clientAnswering(null, { message: '' }) })).toMatchObject({
    errorMessage: 'RPC error',
  })
})

// Rounding happens in steps: 59.6 min become 60 and so 1 hour, 150 min are 2.5 hours and become 3,
// and 23.5 hours become 24 and so 1 day.
it.each([
  [-5, 'in under a minute'],
  [0.5, 'in under a minute'],
  [59, 'in 59 min'],
  [59.6, 'in 1 hour'],
  [89, 'in 1 hour'],
  [150, 'in 3 hours'],
  [23.5 * 60, 'in 1 day'],
  [48 * 60, 'in 2 days'],
])('%s minutes left read "%s"', (minutes, text) => expect(formatCooldownRemaining(minutes * 60_000, 0)).toBe(text))

it('reads the length of the cooldown from the backend’s label', () => {
  // Only the prefix `expired_` is removed; the rest must match exactly, including case, or the
  // shortest tier applies.
  const labels = ['expired_cooldown_1h', 'cooldown_24h', 'cooldown_2h', 'COOLDOWN_1H', null]
  expect(labels.map(cooldownTier)).toEqual(['cooldown_1h', 'cooldown_24h', 'cooldown_5m', 'cooldown_5m', 'cooldown_5m'])
})
