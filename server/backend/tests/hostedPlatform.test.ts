/*
 * Applies the schema to a database set up like a hosted project, with the rights of a deploying
 * role instead of a superuser. One database serves the whole run: `beforeAll` brings it up to
 * date, and the tests call `update` again after changing files or data. Tests of a migration
 * recreate the data of an earlier version, delete the record of that migration and update, so that
 * it runs once more. They remove their accounts at the end, except for one that the last tests use
 * to show that updates keep data.
 */
import type { PGlite } from '@electric-sql/pglite'
import { beforeAll, expect, it } from 'vitest'
import { applySchema, readSchemaFiles } from '../schema/applySchema'
import { LIVE_MESSAGES, openNewProject } from './hostedProject'
import { openTestDatabase } from './testDatabase'

/** Lists the rights of clients and services on each column and function in `public`. */
const RIGHTS = `
  select role, a.attrelid::regclass || '.' || a.attname as name, string_agg(verb, ' ' order by verb) as rights
  from unnest(array['anon', 'authenticated', 'service_role']) role
    cross join unnest(array['select', 'insert', 'update']) verb
    cross join pg_attribute a join pg_class c on c.oid = a.attrelid and c.relkind in ('r', 'v')
  where c.relnamespace = 'public'::regnamespace and a.attnum > 0 and has_column_privilege(role, c.oid, a.attnum, verb)
  group by 1, 2
  union all
  select role, p.proname || '(' || oidvectortypes(p.proargtypes) || ')', 'execute'
  from unnest(array['anon', 'authenticated', 'service_role']) role cross join pg_proc p
  where p.pronamespace = 'public'::regnamespace
    and has_function_privilege(role, p.oid, 'execute')
  order by 1, 2`

let hosted: PGlite
/**
 * Each update runs in one transaction, so a failing file leaves the database as it was. The
 * default refers to a constant declared below, which works because it is evaluated only when the
 * function is called. The result lists the names of the files that were applied.
 */
const update = (files = schemaFiles) => hosted.transaction((tx) => applySchema(tx, files))
const schemaFiles = await readSchemaFiles()

beforeAll(async () => {
  hosted = await openNewProject()
  // The role is set for the session, so later statements and updates run as `deployer` too, unless
  // a transaction switches roles for itself.
  await hosted.exec([...LIVE_MESSAGES, 'set role deployer'].join(';'))
  await update()
})

it('can be deployed without superuser rights, and gives clients the same rights as a local backend', async () => {
  const { rows } = await hosted.query(RIGHTS)
  // Two empty lists would be equal as well, so this makes sure that the query finds rights at all.
  expect(rows.length).toBeGreaterThan(500)
  expect(rows).toEqual(await (await openTestDatabase()).asOwner(RIGHTS))
  // A second update without changed files must apply nothing.
  expect(await update()).toEqual([])
})

it('shows players of earlier versions as guests, unless they have chosen their name', async () => {
  // The names are in alphabetical order because the query below sorts by email, the column in
  // which each name is stored. `newName` leaves out the four digits that generated names end with.
  // A name from the sign-in provider alone does not count as chosen, but one that was also saved
  // as `display_name` does. "Player 0042" is treated as generated although it is stored as
  // `chosen_name`.
  const accounts = [
    { provider: 'google', data: { name: 'Asha Rao', full_name: 'Asha Rao' }, name: 'Asha Rao', newName: 'Guest' },
    { provider: 'google', data: { name: 'Ben', display_name: 'Ben' }, name: 'Ben', newName: 'Ben' },
    { provider: 'google', data: { name: 'Cem Fox', chosen_name: 'Cem' }, name: 'Cem', newName: 'Cem' },
    { provider: 'email', data: {}, name: 'Dana', newName: 'Guest' },
    { provider: 'phone', data: { chosen_name: 'Player 0042' }, name: 'Player 0042', newName: 'Player' },
    { provider: 'email', data: { name: 'Queen' }, name: 'Queen', newName: 'Queen' },
  ]
  await hosted.query(
    `insert into auth.users (email, phone, raw_app_meta_data, raw_user_meta_data)
    select name, case provider when 'phone' then '1' end, jsonb_build_object('providers', array[provider]), data
    from jsonb_to_recordset($1) as account (provider text, data jsonb, name text)`,
    [accounts],
  )
  // Gives profiles the names that earlier versions showed, then forgets the migration so that the
  // next update applies it to them.
  await hosted.exec(`
    update profiles set display_name = email from auth.users u where u.id = auth_user_id;
    delete from internal.migrations where name = '1030_names_of_earlier_accounts.sql'`)
  await update()
  const { rows } = await hosted.query(`
    select email as name, regexp_replace(display_name, ' \\d{4}$', '') as "newName",
      raw_user_meta_data ->> 'chosen_name' is not null as "isChosen"
    from profiles join auth.users u on u.id = auth_user_id order by email`)
  // Deleting the accounts before the comparison keeps a failure here from disturbing the tests
  // that follow.
  await hosted.exec('delete from auth.users')
  // `isChosen` must be true exactly where the name was kept. For "Player 0042" this means that the
  // migration also removes the stored `chosen_name`.
  expect(rows).toEqual(accounts.map(({ name, newName }) => ({ name, newName, isChosen: name === newName })))
})

it('stores names of earlier versions in the encoding in which players search them', async () => {
  // The two names change in opposite directions. The Bengali letter U+09DF is split into U+09AF
  // and U+09BC, while "e" and the accent U+0301 are joined to U+00E9. Both results are the
  // normalization form NFC, which never uses U+09DF. The triggers are off while the old name is
  // written, so that none of them can act on it.
  await hosted.exec(`
    insert into auth.users (email) values ('joy@example.com');
    alter table profiles disable trigger user;
    update profiles set display_name = U&'\\099C\\09DF';
    alter table profiles enable trigger user;
    insert into clubs (slug, name, emblem_seed, language_code, join_policy, owner_auth_user_id)
    select 'cafe', U&'Cafe\\0301', 'cafe', 'en', 'open', id from auth.users;
    delete from internal.migrations where name = '1060_one_encoding_of_names.sql'`)
  await update()
  // There is one profile and one club, so joining them without a condition gives a single row.
  const { rows } = await hosted.query('select display_name, name from profiles, clubs')
  await hosted.exec('delete from auth.users; delete from clubs')
  expect(rows).toEqual([{ display_name: '\u099c\u09af\u09bc', name: 'Caf\u00e9' }])
})

it('lowers ratings of 29 that earlier versions raised with every match', async () => {
  // The first three players have the same inflated rating and differ only in their wins, so their
  // new ratings must come from the share of wins. The other two have hardly played and must keep
  // their values.
  await hosted.exec(`
    insert into auth.users (email) select 'player' || n from generate_series(1, 5) n;
    insert into kestani29_user_stats (user_id, total_matches, total_wins, rating_mu, rating_sigma)
    select id, matches, wins, mu, sigma from auth.users join (values
      ('player1', 1000, 350, 50, 1), ('player2', 1000, 500, 50, 1), ('player3', 1000, 650, 50, 1),
      ('player4', 1, 0, 23.75, 7.9), ('player5', 0, 0, 25, 8.3)) as played (name, matches, wins, mu, sigma) on name = email;
    delete from internal.migrations where name = '1080_kestani_ratings.sql'`)
  await update()
  const { rows } = await hosted.query<{ mu: number }>(
    'select rating_mu as mu from kestani29_user_stats join auth.users on id = user_id order by email',
  )
  await hosted.exec('delete from auth.users')
  // Winning half of the matches gives the starting value of 25, and 35 and 65 percent lie equally
  // far below and above it. The fourth value is still 23.75, shown as 23.8.
  expect(rows.map(({ mu }) => Math.round(mu * 10) / 10)).toEqual([14.6, 25, 35.4, 23.8, 25])
})

it('corrects the ratings of 29 that earlier versions raised after defeats', async () => {
  // The stored uncertainty shrinks by five percent with each match but not below 1. With 90,000
  // matches the power is practically zero, so the last player tests that limit.
  await hosted.exec(`
    insert into auth.users (email) select 'player' || n from generate_series(1, 4) n;
    insert into kestani29_user_stats (user_id, total_matches, total_wins, rating_mu, rating_sigma)
    select id, matches, wins, mu, greatest(1, 25.0 / 3 * power(0.95, matches)) from auth.users join (values
      ('player1', 40, 0, 8.6), ('player2', 40, 20, 25), ('player3', 10, 5, 25), ('player4', 90000, 45000, 25)
    ) as played (name, matches, wins, mu) on name = email;
    delete from internal.migrations where name = '1090_kestani_rating_sigma.sql'`)
  // A rating is the mean less three times the uncertainty, but at least 0. After 40 matches the
  // uncertainty is about 1.07, so a mean of 8.6 gives 8.6 - 3.2, or about 5. After 10 matches it
  // is about 5, and a mean of 25 gives 10.
  const ratings = async () => {
    const { rows } = await hosted.query<{ rating: number }>(`
      select greatest(0, rating_mu - 3 * rating_sigma) as rating
      from kestani29_user_stats join auth.users on id = user_id order by email`)
    return rows.map(({ rating }) => Math.round(rating))
  }
  expect(await ratings()).toEqual([5, 22, 10, 22])
  await update()
  // Only the player who lost all 40 matches is lowered. Players who won half of theirs keep their
  // rating, however many matches they played.
  expect(await ratings()).toEqual([0, 22, 10, 22])
  await hosted.exec('delete from auth.users')
})

it('keeps photos of earlier versions where they were visible, until they are reviewed', async () => {
  // The table of reviews is dropped because the first of the two migrations has to create it
  // again. Emails double as labels here, and "approved" is also used as the status of that photo.
  await hosted.exec(`
    insert into auth.users (email) values ('approved'), ('pending'), ('rude');
    drop table photo_reviews;
    alter table profiles disable trigger user;
    update profiles set avatar_url = 'https://x.example/avatars/' || auth_user_id || '/a.jpg?v=1',
      avatar_moderation_status = case email when 'approved' then email else 'pending' end
    from auth.users u where u.id = auth_user_id;
    alter table profiles enable trigger user;
    delete from internal.migrations where name in ('1070_photo_reviews.sql', '1100_approved_photos.sql')`)
  await update()
  const playersWithPhoto = async () => {
    const { rows } = await hosted.query<{ email: string }>(
      'select email from profiles join auth.users u on u.id = auth_user_id where avatar_url is not null order by email',
    )
    return rows.map(({ email }) => email)
  }
  // Updating must not hide a photo that was visible, even if its review is still pending.
  expect(await playersWithPhoto()).toEqual(['approved', 'pending', 'rude'])
  // Stores the files that the reviews refer to, and then decides the pending reviews. Only the
  // rejection may remove a photo from a profile.
  await hosted.exec(`
    insert into storage.objects (bucket_id, name) select 'avatars', approved_file from photo_reviews;
    update photo_reviews set status = case email when 'rude' then 'rejected' else 'approved' end
    from auth.users u where u.id = user_id and status = 'pending'`)
  expect(await playersWithPhoto()).toEqual(['approved', 'pending'])
  await hosted.exec('delete from auth.users')
})

it('lets players upload and replace 20 photos, but not create signed upload links, which have no limit', async () => {
  const { rows } = await hosted.query<{ id: string }>("insert into auth.users (email) values ('ann') returning id")
  const id = rows[0]?.id
  // Acts as the storage service does for a signed-in player. The settings are local to the
  // transaction, so they must be made in the same one as the insert, and the session is `deployer`
  // again afterwards. The upsert needs the right to insert as well as the right to replace a file.
  const store = (operation: string, file: string) =>
    hosted.transaction(async (tx) => {
      await tx.query(
        `select set_config('role', 'authenticated', true), set_config('storage.operation', $1, true),
          set_config('request.jwt.claims', json_build_object('sub', $2::text)::text, true)`,
        [operation, id],
      )
      const upsert = `insert into storage.objects (bucket_id, name) values ('avatars', $1)
        on conflict (bucket_id, name) do update set name = excluded.name`
      await tx.query(upsert, [`${id}/${file}`])
    })
  const uploads = ['storage.object.upload', 'object.upload', 'storage.tus.upload.create', 'storage.object.copy']
  // All four operations write the same file, so the first creates it, the others replace it, and
  // only one of 20 places is used.
  for (const operation of uploads) await store(operation, 'a.jpg')
  // Signing is refused for an existing file as well as for a new one, while there is still room
  // for 19 more. The refusal therefore depends on the operation and not on the number of files.
  for (const operation of ['storage.object.sign_upload_url', 'object.sign_upload_url'])
    for (const file of ['a.jpg', 'new.jpg'])
      await expect(store(operation, file), `${operation} ${file}`).rejects.toThrow('row-level security')
  // Adds 19 files to "a.jpg", which makes exactly 20. The next new name must then be refused for
  // each way of uploading.
  for (let n = 1; n < 20; n += 1) await store('storage.object.upload', `${n}.jpg`)
  for (const operation of uploads)
    await expect(store(operation, 'new.jpg'), operation).rejects.toThrow('row-level security')
  await hosted.exec('delete from storage.objects; delete from auth.users')
})

/** Returns which of the functions exist. */
async function existingFunctions(...names: string[]) {
  const { rows } = await hosted.query<{ name: string }>(
    'select proname as name from pg_proc where proname = any ($1) order by 1',
    [names],
  )
  return rows.map(({ name }) => name)
}

it('replaces changed procedures completely, and keeps the data and what the operator has added', async () => {
  // The function stands for something an operator created. It is in none of the schema files, and
  // updates must leave it alone.
  await hosted.exec(`
    insert into auth.users (email, raw_user_meta_data) values ('ann@example.com', '{"chosen_name": "Ann"}');
    create function public.count_players() returns bigint language sql as 'select count(*) from profiles'`)
  // Adds one procedure file to the current schema without changing the shared `schemaFiles`, so a
  // plain `update()` later sees the procedure as removed.
  const updateWith = (type: string, body: string) => {
    const sql = `create function public.club_age_v1() returns ${type} language sql as 'select ${body}'`
    return update({ ...schemaFiles, procedures: [...schemaFiles.procedures, { name: 'ages.sql', sql }] })
  }
  await updateWith('integer', '1')
  // PostgreSQL cannot change the return type of an existing function by replacing it, so this
  // works only if the old one is dropped first.
  await updateWith('boolean', 'true')
  const { rows } = await hosted.query(
    "select public.club_age_v1() as age, has_function_privilege('anon', 'public.club_age_v1()', 'execute') as is_open",
  )
  // PostgreSQL lets everyone execute a new function by default. The update has to withdraw this,
  // or each new procedure would be open to signed-out visitors.
  expect(rows).toEqual([{ age: true, is_open: false }])
  // The error must name the procedure. The transaction is rolled back, so the version that returns
  // a boolean is still there for the next update to remove.
  await expect(updateWith('integer', 'age from missing')).rejects.toThrow('club_age_v1(): relation "missing"')

  await update()
  expect(await existingFunctions('club_age_v1', 'count_players')).toEqual(['count_players'])
  expect((await hosted.query('select display_name from profiles')).rows).toEqual([{ display_name: 'Ann' }])
})

it('names the migration that failed, also if the client rejects all sent statements at once', async () => {
  const migrations = [
    ...schemaFiles.migrations,
    { name: '9998_broken.sql', sql: 'select missing' },
    { name: '9999_fine.sql', sql: 'select 1' },
  ]
  // Imitates a client that sends statements without waiting for answers. Once the broken one is
  // seen, each later `exec` is rejected with the same error, including that of the migration after
  // it. The message must still blame the first file that failed.
  const result = hosted.transaction((tx) => {
    let error: Error | undefined
    const exec = (sql: string) => {
      if (sql.includes('select missing')) error = new Error('no such column')
      return error ? Promise.reject(error) : tx.exec(sql)
    }
    return applySchema({ exec, query: (text, values) => tx.query(text, values) }, { ...schemaFiles, migrations })
  })
  await expect(result).rejects.toThrow('9998_broken.sql: no such column')
})

it('continues with a database to which all earlier migrations were applied, and rejects an older one', async () => {
  await update()
  // Contains only the first migration but all procedures, as if no other migration had been
  // written yet.
  const baseline = { ...schemaFiles, migrations: schemaFiles.migrations.slice(0, 1) }
  // Operators applied the earlier migrations by hand, without a record of them.
  const forget = `drop schema internal cascade;
    create function private.remove_photos() returns trigger language plpgsql as 'begin return null; end';
    create trigger remove_photos after delete on auth.users for each row execute function private.remove_photos()`
  await hosted.exec('create function public.news_v1() returns int language sql return 1')
  await hosted.exec(forget)
  // The rights are read after the record of migrations is gone but before the update, so they
  // include those on `news_v1`.
  const { rows } = await hosted.query(RIGHTS)
  // The first migration is missing from the result, so it was taken as applied instead of being
  // run on existing tables. All procedures are created again.
  expect(await update(baseline)).toEqual(schemaFiles.procedures.map(({ name }) => name))
  // The old trigger function is removed, while the function in `public` that no file defines is
  // kept.
  expect(await existingFunctions('remove_photos', 'news_v1')).toEqual(['news_v1'])
  expect((await hosted.query(RIGHTS)).rows).toEqual(rows)

  // The trigger function can be created again only because the last update removed it. Without
  // this index the database does not match the first migration and must be refused.
  await hosted.exec(`${forget}; drop index tournament_event_matches_p2_partner_user_id_idx`)
  await expect(update(baseline)).rejects.toThrow('older than')
  // Ann's account comes from the test of replaced procedures, so that test has to run first. The
  // refused update must not have touched it.
  expect((await hosted.query('select display_name from profiles')).rows).toEqual([{ display_name: 'Ann' }])
})
