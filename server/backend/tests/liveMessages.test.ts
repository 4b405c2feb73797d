import { beforeAll, expect, it } from 'vitest'
import { openTestDatabase, type TestDatabase } from './testDatabase'

let world: TestDatabase

beforeAll(async () => {
  world = await openTestDatabase()
})

it('adds the real sender to an invite and hides the invite from other players', async () => {
  const ann = await world.newPlayer('ann')
  const bob = await world.newPlayer('bob')
  const send = () =>
    world.call(
      ann,
      'send_invite_message_v1',
      bob.id,
      'invite',
      JSON.stringify({ roomCode: 'ABC123', sender_id: bob.id }),
    )
  for (let n = 0; n < 10; n += 1) expect(await send()).toEqual({ ok: true })
  expect(await send()).toEqual({ ok: false, reason: 'rate_limited' })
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
