import { readFile } from 'node:fs/promises'
import { beforeAll, expect, it } from 'vitest'
import { openTestDatabase, type TestDatabase } from './testDatabase'

let world: TestDatabase

/** The parts of a hosted platform that live messages need. */
const PLATFORM = `
  create table realtime.messages (topic text, extension text, event text, payload jsonb);
  alter table realtime.messages enable row level security;
  grant usage on schema realtime to authenticated;
  grant select, insert on realtime.messages to authenticated;
  create function realtime.topic() returns text language sql stable as $$ select current_setting('realtime.topic', true) $$;
  grant execute on function realtime.topic() to authenticated;
  create function realtime.send(payload jsonb, event text, topic text, private boolean) returns void language sql as
    $$ insert into realtime.messages values (topic, 'broadcast', event, payload) $$;
  create table private.invite_messages (user_id uuid, sent_at timestamptz)`

beforeAll(async () => {
  world = await openTestDatabase()
  for (const statement of PLATFORM.split(/;\n/)) await world.asOwner(statement)
  await world.asOwner(await readFile(new URL('../procedures/liveMessages.sql', import.meta.url), 'utf8'))
})

it('adds the real sender to an invite on a hosted backend, and hides the invite from other players', async () => {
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
  const insertMessage = "insert into realtime.messages values ('', 'broadcast', 'invite', '{}')"
  for (const player of [ann, bob])
    await expect(world.sql(player, insertMessage)).rejects.toMatchObject({ code: '42501' })
})
