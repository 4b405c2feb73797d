import { expect, it } from 'vitest'
import { PAGE_HIDDEN_CODE } from '../../../src/engine/wire/serverFrames'
import { startTestBackend, type TestBackend } from '../../backend/startTestBackend'
import { openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

type Account = Awaited<ReturnType<TestBackend['newPlayer']>>

async function claimReward({ client }: Account, roomId: string): Promise<string> {
  const { data, error } = await client.rpc('grant_match_reward_v1', {
    p_match_id: roomId,
    p_mode: 'private',
    p_outcome: 'win',
    p_match_type: 'completed',
    p_hands_played: 1,
  })
  return error?.message ?? [data].flat()[0]?.reason_code
}

const isOver = ({ table }: ScriptedPlayer) =>
  table?.phase === 'CLOSED' && Math.min(table.matchScore?.TeamA ?? 10, table.matchScore?.TeamB ?? 10) <= 0

it('players can claim their reward as soon as they see the end, once, and those who left are charged', async () => {
  const backend = await startTestBackend()
  const [first, second, outsider, ...absentPlayers] = await Promise.all(
    ['first', 'second', 'outsider', 'absent', 'asleep'].map(backend.newPlayer),
  )
  const settings = { clockScale: 0.003 }
  await withServer({ settings, backend: backend.backend.forGameServer }, async ({ port }) => {
    const tokens = [first, second, ...absentPlayers].map(({ token }) => token)
    const [host, guest, absentGuest, asleepGuest] = await openTable(port, 4, tokens)
    // The match starts without these players, who never come. One of them was ready, but has been away for two minutes.
    await absentGuest.ask('SET_READY', { ...absentGuest.seatFields, ready: false })
    absentGuest.socket.close(PAGE_HIDDEN_CODE)
    await asleepGuest.leave()
    await host.until(({ players }) => players[2].isReplaceable && players[3].isReplaceable, 'the absences')
    const { roomId } = host
    // The player returns to the seat twice on another device, which invalidates the first device's token. Only the
    // account then gives access to the seat.
    const otherPlayer = await ScriptedPlayer.connect(port)
    const seat = { roomId, playerId: guest.seat, displayName: 'Guest' }
    const { reconnectToken } = await otherPlayer.ask('JOIN_ROOM', {
      roomId,
      displayName: 'Guest',
      accessToken: second.token,
    })
    await otherPlayer.ask('JOIN_ROOM', { ...seat, reconnectToken })
    const comeBack = (accessToken?: string) =>
      guest.errorOrOk(guest.ask('JOIN_ROOM', { ...seat, reconnectToken: guest.token, accessToken }))
    expect([await comeBack(), await comeBack(outsider.token), await comeBack(second.token)]).toEqual([
      'Reconnect token does not match',
      'Reconnect token does not match',
      'OK',
    ])
    await otherPlayer.leave()

    const seenEnd = host.until(() => isOver(host), 'the end of the match').then(() => claimReward(first, roomId))
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await guest.ask('ENTER_LIVE_TABLE', guest.seatFields)
    await guest.leave()
    host.play()
    expect(await seenEnd).toBe('GRANTED')
    expect(await claimReward(first, roomId)).toBe('ALREADY_GRANTED')
    expect(await claimReward(outsider, roomId)).toBe('NOT_IN_MATCH')

    // The player disconnected before the end, but did not leave for good.
    const { data: unclaimedMatches } = await second.client.rpc('get_my_unclaimed_matches_v1')
    expect(unclaimedMatches).toMatchObject([{ match_id: roomId, seat_id: 'P2' }])
    for (const { client } of absentPlayers) expect((await client.rpc('get_my_unclaimed_matches_v1')).data).toEqual([])

    const { data } = await second.client.rpc('apply_private_table_abandon_penalty_v1', {
      p_room_id: roomId,
      p_match_id: roomId,
    })
    expect([data].flat()[0]).toMatchObject({ already_applied: true })

    // A room code is never used for another match.
    expect(await host.errorOrOk(host.ask('CREATE_ROOM', { roomId, displayName: 'Again' }))).toMatch('already')
    const invalidJoin = host.ask('JOIN_ROOM', { roomId, displayName: 'X', accessToken: 'made-up' })
    expect(await host.errorOrOk(invalidJoin)).toBe('Forbidden: access token not accepted')
    await host.leave()
  })
  await backend.close()
})
