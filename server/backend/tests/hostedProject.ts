import { PGlite } from '@electric-sql/pglite'
import { emptyDatabaseImage, extensions } from '../openDatabase'

/**
 * A new project on a hosted platform: the deploying role is no superuser, and clients may use everything new in `public`.
 */
const NEW_PROJECT = `
  create role platform;
  create role deployer createrole bypassrls;
  grant create on database template1 to deployer;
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
    encrypted_password varchar(255), email_confirmed_at timestamptz,
    last_sign_in_at timestamptz, raw_app_meta_data jsonb, raw_user_meta_data jsonb);
  grant all on auth.users to deployer;
  create function auth.jwt() returns jsonb language sql stable as
    $$ select nullif(current_setting('request.jwt.claims', true), '')::jsonb $$;
  create function auth.uid() returns uuid language sql stable as $$ select (auth.jwt() ->> 'sub')::uuid $$;

  create table storage.buckets (
    id text primary key, name text, public boolean, file_size_limit bigint, allowed_mime_types text[]);
  create table storage.objects (
    id uuid primary key default gen_random_uuid(), bucket_id text, name text, created_at timestamptz default now(),
    unique (bucket_id, name));
  alter table storage.objects enable row level security;
  grant all on storage.objects to anon, authenticated, service_role;
  alter table storage.buckets owner to platform;
  alter table storage.objects owner to platform;
  -- Stands for the right to write row rules there.
  grant platform to deployer;
  create publication supabase_realtime;
  alter publication supabase_realtime owner to deployer`

/**
 * Opens the database of a new project. The cached image also contains an empty database, `template1`, and the roles of
 * clients. Creating them takes twice as long.
 */
export async function openNewProject(): Promise<PGlite> {
  const pg = await PGlite.create({ extensions, loadDataDir: await emptyDatabaseImage(), database: 'template1' })
  await pg.exec(NEW_PROJECT)
  return pg
}

/** The steps in which the service for live messages adds its table, when the first client joins a channel. */
export const LIVE_MESSAGES = [
  `create table realtime.messages (topic text, extension text, event text, payload jsonb);
  create function realtime.topic() returns text language sql stable as $$ select 'none' $$;
  create function realtime.send(jsonb, text, text, boolean) returns void language sql as ''`,
  `drop table realtime.messages;
  create table realtime.messages (topic text, extension text, event text, payload jsonb, inserted_at timestamptz)
    partition by range (inserted_at);
  alter table realtime.messages owner to platform`,
  "create table realtime.messages_today partition of realtime.messages for values from ('2026-01-01') to ('2026-01-02')",
]
