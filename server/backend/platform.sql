-- What the application's own schema stands on: the callers' roles, accounts, files and row changes.

create role anon nologin;
create role authenticated nologin;
create role service_role nologin bypassrls;

create schema auth;
create schema storage;
create schema realtime;

grant usage on schema public, auth to anon, authenticated, service_role;
grant usage on schema storage to anon, authenticated, service_role;

alter default privileges revoke execute on functions from public;

-- The one clock. `app.clock_offset_ms` moves it, so that a dated event can be played on any day.
create function public.app_now() returns timestamptz language sql stable as $$
  select now() + coalesce(nullif(current_setting('app.clock_offset_ms', true), ''), '0')::double precision
    * interval '1 millisecond'
$$;

create function auth.jwt() returns jsonb language sql stable as $$
  select nullif(current_setting('request.jwt.claims', true), '')::jsonb
$$;

create function auth.uid() returns uuid language sql stable as $$
  select (nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'sub')::uuid
$$;

create function auth.role() returns text language sql stable as $$
  select nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'role'
$$;

grant execute on function public.app_now(), auth.jwt(), auth.uid(), auth.role() to anon, authenticated, service_role;

-- A change that must touch exactly one row takes itself back when it touches none or several.
create function auth.demand_one_row(row_count bigint) returns void language plpgsql as $$
begin
  if row_count <> 1 then
    raise exception 'JSON object requested, multiple (or no) rows returned'
      using errcode = 'PT406', detail = format('The result contains %s rows', row_count);
  end if;
end
$$;
grant execute on function auth.demand_one_row(bigint) to anon, authenticated, service_role;

-- Accounts -----------------------------------------------------------------------------------------------------------

create table auth.users (
  id uuid primary key default gen_random_uuid(),
  email text unique check (email = lower(email)),
  phone text unique,
  encrypted_password text,
  email_confirmed_at timestamptz,
  phone_confirmed_at timestamptz,
  last_sign_in_at timestamptz,
  raw_app_meta_data jsonb not null default '{}',
  raw_user_meta_data jsonb not null default '{}',
  created_at timestamptz not null default public.app_now(),
  updated_at timestamptz not null default public.app_now()
);

create table auth.identities (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  provider text not null,
  provider_id text not null,
  identity_data jsonb not null default '{}',
  created_at timestamptz not null default public.app_now(),
  updated_at timestamptz not null default public.app_now(),
  unique (provider, provider_id)
);
create index on auth.identities (user_id);

create table auth.sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  method text not null,
  created_at timestamptz not null default public.app_now()
);
create index on auth.sessions (user_id);

-- Tokens and codes are kept as hashes only.
create table auth.refresh_tokens (
  token_hash text primary key,
  session_id uuid not null references auth.sessions on delete cascade,
  parent_hash text,
  expires_at timestamptz not null,
  used_at timestamptz
);
create index on auth.refresh_tokens (session_id);
create index on auth.refresh_tokens (parent_hash);

create table auth.one_time_codes (
  id uuid primary key default gen_random_uuid(),
  code_hash text not null,
  kind text not null check (kind in ('oauth', 'confirmation', 'recovery', 'phone')),
  user_id uuid references auth.users on delete cascade,
  phone text,
  code_challenge text,
  wrong_tries integer not null default 0,
  expires_at timestamptz not null
);
create unique index on auth.one_time_codes (phone) where kind = 'phone';
create index on auth.one_time_codes (code_hash);

-- Files --------------------------------------------------------------------------------------------------------------

create table storage.buckets (
  id text primary key,
  name text not null unique,
  public boolean not null default false,
  file_size_limit bigint,
  allowed_mime_types text[]
);

create table storage.objects (
  id uuid primary key default gen_random_uuid(),
  bucket_id text not null references storage.buckets,
  name text not null,
  owner uuid references auth.users on delete set null,
  file_id uuid not null,
  size bigint not null,
  mime_type text not null,
  cache_control text not null,
  created_at timestamptz not null default public.app_now(),
  updated_at timestamptz not null default public.app_now(),
  unique (bucket_id, name)
);

alter table storage.buckets enable row level security;
alter table storage.objects enable row level security;
grant select on storage.buckets to anon, authenticated;
grant select on storage.objects to anon, authenticated;
grant insert, update, delete on storage.objects to authenticated;
grant all on all tables in schema storage to service_role;

create policy "everyone sees the public buckets" on storage.buckets for select using (public);

-- Row changes --------------------------------------------------------------------------------------------------------

-- Tables join this publication to have their changes sent to the pages that follow them.
create publication supabase_realtime;

create table realtime.changes (
  id bigint generated always as identity primary key,
  schema_name text not null,
  table_name text not null,
  kind text not null,
  record jsonb,
  old_record jsonb,
  committed_at timestamptz not null default public.app_now()
);

create function realtime.record_change() returns trigger language plpgsql security definer set search_path = '' as $$
begin
  insert into realtime.changes (schema_name, table_name, kind, record, old_record)
  values (tg_table_schema, tg_table_name, tg_op,
    case when tg_op <> 'DELETE' then to_jsonb(new) end, case when tg_op <> 'INSERT' then to_jsonb(old) end);
  perform pg_notify('row_changes', '');
  return null;
end
$$;

-- There is no replication here: triggers write down what a published table goes through.
create function realtime.watch_published_tables() returns void language plpgsql as $$
declare
  target regclass;
begin
  for target in
    select format('%I.%I', schemaname, tablename)::regclass from pg_publication_tables where pubname = 'supabase_realtime'
  loop
    execute format('create or replace trigger record_change after insert or update or delete on %s
      for each row execute function realtime.record_change()', target);
  end loop;
end
$$;
