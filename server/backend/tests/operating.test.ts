/*
 * Runs the SQL from the operators' guide against a test database, so that the guide and the schema
 * cannot drift apart unnoticed. It prepares an account with an approved photo and a club, takes
 * the statements out of the Markdown, fills in their placeholders and compares what is visible
 * before and after.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { openTestDatabase } from './testDatabase'

it('the statements for operators find an account, take away its name and photo, and rename a club', async () => {
  const database = await openTestDatabase()
  const zoe = await database.newPlayer('zoë')
  // The account itself has no name: players may also change only their profile.
  await database.asOwner("update auth.users set raw_user_meta_data = '{}'")
  await database.sql(zoe, "update profiles set display_name = 'Zoë' where auth_user_id = $1", [zoe.id])
  const url = `http://cards.example/avatars/${zoe.id}/face.png`
  await database.sql(zoe, 'update profiles set avatar_url = $1 where auth_user_id = $2', [url, zoe.id])
  // The approved copy has to be in storage before the status changes, because an approval without
  // it is refused.
  await database.asOwner(`
    insert into storage.objects (bucket_id, name, file_id, size, mime_type, cache_control)
    select 'avatars', approved_file, id, 1, 'image/jpeg', '' from photo_reviews`)
  await database.asOwner("update photo_reviews set status = 'approved'")
  await database.call(zoe, 'create_club_v1', 'Rude café', 'Rude motto', 'seed', 'en', 'open')
  const others = () =>
    database.asOwner(
      'select display_name, avatar_url, name, motto from profiles join clubs on owner_auth_user_id = auth_user_id',
    )
  expect(await others()).toEqual([
    { display_name: 'Zoë', avatar_url: expect.any(String), name: 'Rude café', motto: 'Rude motto' },
  ])

  // The path is relative, so the tests must be started from the directory that contains docs.
  const guide = readFileSync('docs/operating.md', 'utf8')
  const statements = [...guide.matchAll(/```sql\n([^`]+)```/g)].map(([, sql = '']) => sql)
  // The first block finds the account, and the next three change it. Their order in the guide
  // therefore matters.
  const [find = '', ...changes] = statements.slice(0, 4)
  // Some keyboards type accents as separate characters.
  expect(await database.asOwner(find.replace('part of the name', 'zoe\u0308'))).toMatchObject([{ id: zoe.id }])
  // A block can hold several statements, which are run one by one. The split needs a character
  // after the line break, so the end of a block gives no empty statement.
  for (const change of changes.flatMap((text) => text.split(/;\n(?=.)/)))
    await database.asOwner(change.replace('<id>', zoe.id).replace('<name of the club>', 'Rude cafe\u0301'))
  expect(await others()).toEqual([{ display_name: 'Player', avatar_url: null, name: 'Card club', motto: null }])
})
