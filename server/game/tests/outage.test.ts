import { expect, it, vi } from 'vitest'
import { createRecords } from '../records/records'
import { openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

it('reports a room and its accounts to the backend that were added while it was down', async () => {
  const calls: [string, unknown][] = []
  let isAway = false
  const backend = {
    async userIdOf(token: string) {
      if (isAway) throw new Error('away')
      return token
    },
    async call(name: string, args: Record<string, unknown>) {
      if (isAway) throw new Error('away')
      calls.push([name, args])
      return { ok: true }
    },
  }
  await withServer({ backend }, async ({ port }) => {
    isAway = true
    const [host, guest] = await openTable(port, 2, ['user-1', 'user-2'])
    expect(await host.errorOrOk(host.ask('START_MATCH_WITH_BOTS', host.seatFields))).toBe('OK')
    isAway = false
    const calledProcedures = () => calls.map(([name]) => name).slice(1, 4)
    const names = ['server_room_open_v1', 'server_match_start_v1', 'server_match_phase_v1']
    await expect.poll(calledProcedures).toEqual(names)
    const [{ user_id: first }, { user_id: second }] = Object(calls[2]?.[1]).p_seats
    expect([first, second]).toEqual(['user-1', 'user-2'])
    await host.leave()
    await guest.leave()
  })
})

it('never rejects a player for good because the backend cannot check the account at the moment', async () => {
  let isAway = false
  const backend = {
    async userIdOf(token: string) {
      if (isAway) throw new Error('away')
      return token
    },
    call: async () => ({ ok: true }),
  }
  await withServer({ backend }, async ({ port }) => {
    const [host, guest] = await openTable(port, 2, ['user-1', 'user-2'])
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    const { roomId } = host
    const page = await ScriptedPlayer.connect(port)
    const seat = { roomId, displayName: 'Guest', accessToken: 'user-2' }
    const comeBack = async () => [
      await page.errorOrOk(page.ask('JOIN_ROOM', seat)),
      await page.errorOrOk(page.ask('JOIN_ROOM', { ...seat, reconnectToken: 'of another device' })),
    ]
    isAway = true
    expect(await comeBack()).toEqual(['Server is busy', 'Server is busy'])
    isAway = false
    expect(await comeBack()).toEqual(['OK', 'OK'])
    for (const person of [host, guest, page]) await person.leave()
  })
})

it('reports a result after an outage of days, and logs the outage, its end and which reports are given up', async () => {
  const errorLog = vi.spyOn(console, 'error').mockImplementation(() => {})
  const log = vi.spyOn(console, 'log').mockImplementation(() => {})
  const startedAtMs = performance.now()
  const clock = vi.spyOn(performance, 'now').mockReturnValue(startedAtMs)
  const calls: string[] = []
  let isAway = false
  const records = createRecords({
    userIdOf: async (token) => token,
    async call(name) {
      if (isAway) throw new Error('away')
      calls.push(name)
      return name === 'server_room_close_v1' ? { ok: false, reason: 'not_found' } : { ok: true }
    },
  })
  const openRecord = async (code: string) => {
    const opening = await records.open(code, null)
    if (opening.kind !== 'open') throw new Error('The room is taken')
    return opening.record
  }
  const record = await openRecord('ABC234')
  const otherRecord = await openRecord('DEF567')
  isAway = true
  const lifelines = { lifelines_a: 4, lifelines_b: 0 }
  void record.matchEnded({ abandoned: false, hands_played: 3, winner_team: 'A', stayed: ['P1'], ...lifelines })
  otherRecord.seatAbandoned('user-2')
  clock.mockReturnValue(startedAtMs + 3 * 24 * 60 * 60_000)
  await vi.waitFor(() => expect(errorLog).toHaveBeenCalled(), 5000)
  expect(record.pendingCalls()).toHaveLength(1)
  isAway = false
  await vi.waitFor(() => expect(log.mock.lastCall?.join()).toMatch(/the backend works again/), 10_000)
  expect([record, otherRecord].flatMap((room) => room.pendingCalls())).toEqual([])
  expect(calls).toContain('server_match_end_v1')
  // Both rooms have failed for the same reason.
  expect(errorLog).toHaveBeenCalledOnce()
  expect(log).toHaveBeenCalledOnce()

  // The backend has forgotten the room, and later goes down until the server stops.
  errorLog.mockClear()
  record.roomClosed()
  await vi.waitFor(() => expect(errorLog.mock.lastCall?.join()).toMatch(/server_room_close_v1.* room ABC234/))
  isAway = true
  record.seatAbandoned('user-1')
  await records.close({ saved: [], lost: ['ABC234'] })
  expect(errorLog.mock.lastCall?.join()).toMatch(/server_seat_abandoned_v1 of room ABC234 is given up/)
  for (const mock of [clock, errorLog, log]) mock.mockRestore()
})
