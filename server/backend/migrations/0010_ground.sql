-- What every later migration stands on: who may call what, who is calling, and which time it is.

-- Internal functions live here; no client role can name anything in this schema.
create schema private;
revoke all on schema private from public;

-- Postgres lets everybody run a new function, and the platform hands new tables to its client roles.
-- Here everything starts closed, and each migration grants what a client needs.
alter default privileges revoke execute on functions from public;
alter default privileges in schema public revoke all on functions from anon, authenticated;
alter default privileges in schema public revoke all on tables from anon, authenticated;
alter default privileges in schema public revoke all on sequences from anon, authenticated;
alter default privileges in schema public grant all on functions to service_role;
alter default privileges in schema public grant all on tables to service_role;
alter default privileges in schema public grant all on sequences to service_role;

-- A development platform brings a clock that can be set; elsewhere it is the present time.
do $$
begin
  if to_regprocedure('public.app_now()') is null then
    create function public.app_now() returns timestamptz language sql stable as 'select now()';
  end if;
end
$$;
grant execute on function public.app_now() to anon, authenticated, service_role;

create function private.utc_day(p_at timestamptz) returns date
language sql immutable as $$ select (p_at at time zone 'UTC')::date $$;

create function private.utc_midnight(p_day date) returns timestamptz
language sql immutable as $$ select p_day::timestamp at time zone 'UTC' $$;

create function private.today() returns date
language sql stable as $$ select private.utc_day(public.app_now()) $$;

-- The caller's user id. A session outlives a deleted account, so the account is looked up too.
create function private.signed_in_user() returns uuid
language sql stable as $$ select id from auth.users where id = auth.uid() $$;

create function private.require_user() returns uuid
language plpgsql stable as $$
declare
  v_user uuid := (select id from auth.users where id = auth.uid());
begin
  if v_user is null then
    raise exception 'not authenticated' using errcode = '42501';
  end if;
  return v_user;
end
$$;

create function private.uuid_or_null(p_text text) returns uuid
language sql immutable as $$
  select case
    when p_text ~* '^\s*[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}\s*$' then trim(p_text)::uuid
  end
$$;
