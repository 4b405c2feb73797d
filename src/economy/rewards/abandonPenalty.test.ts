import { expect, test, vi } from 'vitest'
import { ABANDON_PENALTY_COINS } from '../catalogues/prices'
import { applyPrivateTableAbandonPenalty } from './abandonPenalty'
import { isLeavePenaltyActive } from './leaveGuard'

const row = (fields: object) => ({
  data: [{ configured_penalty_coins: ABANDON_PENALTY_COINS, ...fields }],
  error: null,
})
const failure = (message: string, code = 'XX000') => ({ data: null, error: { code, message } })

test.each([
  ['pays', 'ana', 2, row({ deducted_coins: 1500 }), { status: 'applied', deductedCoins: 1500 }],
  ['has paid before', 'ana', 2, row({ already_applied: true }), { status: 'already-applied', deductedCoins: 0 }],
  ['sat with computers only', 'ana', 1, row({}), { status: 'no-charge-bot-room' }],
  ['is a guest', null, 2, row({}), { status: 'no-charge-guest' }],
  ['is a guest nobody can note', null, 2, failure('down'), { status: 'no-charge-guest' }],
  [
    'would pay another amount',
    'ana',
    2,
    row({ configured_penalty_coins: ABANDON_PENALTY_COINS + 1 }),
    { status: 'error', errorMessage: 'Penalty amount mismatch' },
  ],
  ['gets no answer', 'ana', 2, { data: [], error: null }, { status: 'error', errorMessage: 'Empty penalty response' }],
  ['meets an old server', 'ana', 2, failure('Could not find the function x'), { status: 'rpc-unavailable' }],
  ['meets a broken server', 'ana', 2, failure('x'.repeat(250)), { status: 'error', errorMessage: 'x'.repeat(200) }],
])('leaving a private match: the player %s', async (_, userId, humanSeatCount, answer, expected) => {
  const rpc = vi.fn(async (_name: string) => answer)
  const leaving = { userId, roomId: 'ROOM42', matchId: 'ROOM42', humanSeatCount, client: { rpc } }
  expect(await applyPrivateTableAbandonPenalty(leaving)).toMatchObject(expected)
  const expectedCall = userId ? 'apply_private_table_abandon_penalty_v1' : 'log_guest_device_abandon_v1'
  expect(rpc.mock.calls.map(([name]) => name)).toEqual(humanSeatCount < 2 ? [] : [expectedCall])
})

test.each([
  ['PLAYING', 2, false, true],
  ['LOBBY', 4, false, false],
  ['PLAYING', 1, false, false],
  ['PLAYING', 4, true, false],
  [undefined, Number.NaN, false, false],
])('the way out is guarded in phase %s with %s people, ended %s: %s', (phase, humanSeatCount, matchEnded, active) => {
  expect(isLeavePenaltyActive({ phase, humanSeatCount, matchEnded })).toBe(active)
})
