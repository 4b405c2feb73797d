import { readdir, readFile } from 'node:fs/promises'
import { PGlite } from '@electric-sql/pglite'
import { expect, it } from 'vitest'
import { openTestDatabase } from './testDatabase'

/**
 * The roles of a hosted platform: the deploying role is no superuser, and clients may use everything new in `public`.
 */
const PLATFORM = `
  create role anon;
  create role authenticated;
  create role service_role bypassrls;
  create role platform;
  create role deployer createrole bypassrls;
  grant create on database postgres to deployer;
  alter schema public owner to deployer;
  create schema auth authorization platform;
  create schema storage authorization platform;
  create schema realtime authorization platform;
  grant usage on schema public, auth, storage, realtime to deployer, anon, authenticated, service_role;
  alter default privileges for role deployer in schema public
    grant all on tables to anon, authenticated, service_role;
  alter default privileges for role deployer in schema public
    grant all on functions to anon, authenticated, service_role;

  create table auth.users (
    id uuid primary key default gen_random_uuid(), email varchar(255), phone text, created_at timestamptz,
    raw_app_meta_data jsonb, raw_user_meta_data jsonb);
  grant all on auth.users to deployer;
  create function auth.jwt() returns jsonb language sql stable as
    $$ select nullif(current_setting('request.jwt.claims', true), '')::jsonb $$;
  create function auth.uid() returns uuid language sql stable as $$ select (auth.jwt() ->> 'sub')::uuid $$;

  create table storage.buckets (
    id text primary key, name text, public boolean, file_size_limit bigint, allowed_mime_types text[]);
  create table storage.objects (id uuid primary key default gen_random_uuid(), bucket_id text, name text);
  create table realtime.messages (topic text, extension text, event text, payload jsonb);
  create function realtime.topic() returns text language sql stable as $$ select 'none' $$;
  create function realtime.send(jsonb, text, text, boolean) returns void language sql as '';
  alter table storage.buckets owner to platform;
  alter table storage.objects owner to platform;
  alter table realtime.messages owner to platform;
  -- Stands for the right to write row rules there.
  grant platform to deployer;
  create publication supabase_realtime;
  alter publication supabase_realtime owner to deployer`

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
  where p.pronamespace = 'public'::regnamespace and p.proname <> 'send_invite_message_v1'
    and has_function_privilege(role, p.oid, 'execute')
  order by 1, 2`

it('can be deployed without superuser rights, and gives clients the same rights as a local backend', async () => {
  const hosted = await PGlite.create()
  await hosted.exec(PLATFORM)
  await hosted.exec('set role deployer')
  const folder = new URL('../migrations/', import.meta.url)
  for (const name of (await readdir(folder)).sort()) {
    const migration = hosted.exec(await readFile(new URL(name, folder), 'utf8'))
    await migration.catch((cause) => expect.unreachable(`${name}: ${cause}`))
  }
  const { rows } = await hosted.query(RIGHTS)
  await hosted.close()
  expect(rows.length).toBeGreaterThan(500)
  expect(rows).toEqual(await (await openTestDatabase()).asOwner(RIGHTS))
}, 60_000)
