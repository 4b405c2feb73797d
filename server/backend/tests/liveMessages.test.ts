import { beforeAll, beforeEach, expect, it } from 'vitest'
import { openTestDatabase, type TestDatabase } from './testDatabase'

let world: TestDatabase

beforeAll(async () => {
  world = await openTestDatabase()
})
beforeEach(() => world.empty())

type Player = Awaited<ReturnType<TestDatabase['newPlayer']>>

const send = (from: Player, to: Player, event: string, payload: object) =>
  world.call(from, 'send_invite_message_v1', to.id, event, JSON.stringify(payload))
/** Invites a friend to a table. The invitation has the id of the table. */
const invite = (from: Player, to: Player, roomId: string) => send(from, to, 'invite', { inviteId: roomId, roomId })
const answer = (from: Player, to: Player, roomId: string, decision = 'accepted') =>
  send(from, to, 'invite_response', { inviteId: roomId, decision })
const newPlayers = (...names: string[]) => Promise.all(names.map((name) => world.newPlayer(name)))

it('adds the real sender to an invite and hides the invite from other players', async () => {
  const [ann, bob] = await newPlayers('ann', 'bob')
  const sendForged = () => send(ann, bob, 'invite', { roomCode: 'ABC123', sender_id: bob.id })
  for (let n = 0; n < 10; n += 1) expect(await sendForged()).toEqual({ ok: true })
  expect(await sendForged()).toEqual({ ok: false, reason: 'rate_limited' })
  const topic = `v304-inv-${bob.id}`
  const [message] = await world.asOwner('select topic, payload from realtime.messages limit 1')
  expect(message).toEqual({ topic, payload: { roomCode: 'ABC123', sender_id: ann.id } })

  await world.asOwner("select set_config('realtime.topic', $1, false)", [topic])
  const readableMessageCount = async (player: typeof ann) =>
    (await world.sql(player, 'select from realtime.messages')).length
  expect([await readableMessageCount(ann), await readableMessageCount(bob)]).toEqual([0, 10])
  const insertMessage = "insert into realtime.messages (topic, extension) values ('', 'broadcast')"
  for (const player of [ann, bob])
    await expect(world.sql(player, insertMessage)).rejects.toMatchObject({ code: '42501' })
})

it('returns the invites that a disconnected page has missed, as long as they can be accepted', async () => {
  const [ann, bob] = await newPlayers('ann', 'bob')
  const start = Date.parse('2026-03-02T10:00:00Z')
  await world.setNow(new Date(start).toISOString())
  const openInvites = async () =>
    (await world.sql(bob, "select invite ->> 'inviteId' as id, seconds_left from get_open_invites_v1()")).map(
      ({ id, seconds_left }) => [id, Math.round(Number(seconds_left))],
    )
  for (const room of ['OLD234', 'NEW234', 'NEW567', 'NEW789']) {
    if (room === 'NEW234') await world.setNow(new Date(start + 40_000).toISOString())
    await world.call({ kind: 'service' }, 'server_room_open_v1', room, ann.id)
    await invite(ann, bob, room)
  }
  expect(await openInvites()).toEqual([
    ['OLD234', 20],
    ['NEW234', 60],
    ['NEW567', 60],
    ['NEW789', 60],
  ])
  await world.setNow(new Date(start + 65_000).toISOString())
  await answer(bob, ann, 'NEW234', 'declined')
  await world.call({ kind: 'service' }, 'server_room_close_v1', 'NEW567')
  expect(await openInvites()).toEqual([['NEW789', 35]])
  const withdrawn = await world.asOwner("select topic, payload from realtime.messages where event = 'invite_withdrawn'")
  expect(withdrawn).toEqual([{ topic: `v304-inv-${bob.id}`, payload: { inviteId: 'NEW567', sender_id: ann.id } }])
  await send(ann, bob, 'invite', { inviteId: 'again', roomId: 'NEW789' })
  expect(await openInvites()).toEqual([['again', 60]])
  await answer(bob, ann, 'again', 'declined')
  expect(await openInvites()).toEqual([])
})
