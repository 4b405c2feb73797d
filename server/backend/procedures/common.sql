-- Functions for the other files. This file is applied first.

-- Without these statements, everybody could call every new function. A file therefore grants what clients need.
alter default privileges revoke execute on functions from public;
alter default privileges in schema public revoke all on functions from anon, authenticated;
alter default privileges in schema public grant all on functions to service_role;

create function private.utc_day(p_at timestamptz) returns date
language sql immutable as $$ select (p_at at time zone 'UTC')::date $$;

create function private.utc_midnight(p_day date) returns timestamptz
language sql immutable as $$ select p_day::timestamp at time zone 'UTC' $$;

create function private.today() returns date
language sql stable as $$ select private.utc_day(public.app_now()) $$;

-- The caller's user id, or null. A session can still exist after its account was deleted. The function is written in
-- PL/pgSQL, because the planner reads SQL functions before a request waits for a locked table. If a schema update
-- replaced the function in the meantime, the request would fail.
create function private.signed_in_user() returns uuid
language plpgsql stable as $$ begin return (select id from auth.users where id = auth.uid()); end $$;

-- The caller's user id. Visitors get an error.
create function private.require_user() returns uuid
language plpgsql stable as $$
declare
  v_user uuid := private.signed_in_user();
begin
  if v_user is null then
    raise exception 'not authenticated' using errcode = '42501';
  end if;
  return v_user;
end
$$;

create function private.my_profile() returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select id from profiles where auth_user_id = auth.uid()
$$;
grant execute on function private.my_profile to authenticated;

create function private.uuid_or_null(p_text text) returns uuid
language sql immutable as $$
  select case
    when p_text ~* '^\s*[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}\s*$' then trim(p_text)::uuid
  end
$$;

-- A number in [0, 1) that nobody can predict, unlike those of random().
create function private.secure_random() returns double precision
language sql as $$
  select ('x' || left(gen_random_uuid()::text, 8))::bit(32)::bigint / 4294967296.0::double precision
$$;

-- Removes characters that are invisible or change the direction of the text, so that no two names look the same.
-- Joiners are kept where Sinhala letters and emoji need them. All kinds of white space become normal spaces. At most
-- four accents per letter remain, because more would cover the lines above and below. Letters with two encodings, such as
-- some in Bengali and Hindi, get the encoding that searches use. Only the first 1,000 characters are read, because a very
-- long text would block other requests.
create function private.visible_text(p_text text) returns text
language sql immutable as $$
  select normalize(trim(regexp_replace(
    regexp_replace(
      regexp_replace(
        regexp_replace(
          regexp_replace(left(p_text, 1000), '[\u0009-\u000D\u0020\u0085\u00A0\u1680\u2000-\u200A\u2028\u2029\u202F\u205F\u3000]+', ' ', 'g'),
          '[\u0001-\u001F\u007F-\u009F\u00AD\u034F\u061C\u115F\u1160\u17B4\u17B5\u180B-\u180F\u200B\u200E\u200F\u202A-\u202E\u2060-\u206F\u2800\u3164\uFE00-\uFE0E\uFEFF\uFFA0\uFFF0-\uFFFB\U000E0000-\U000E0FFF]',
          '', 'g'),
        '(^|[\u0001-\u024F])[\u200C\u200D\uFE0F]+', '\1', 'g'),
      '([\u0300-\u036F\u1AB0-\u1AFF\u1DC0-\u1DFF\u20D0-\u20FF]{4})[\u0300-\u036F\u1AB0-\u1AFF\u1DC0-\u1DFF\u20D0-\u20FF]+', '\1', 'g'),
    ' +', ' ', 'g')), NFC)
$$;

-- Fails if the amount is missing, instead of paying nothing.
create function private.amount(p_name text) returns bigint
language plpgsql stable as $$
declare
  v_amount bigint;
begin
  select amount into strict v_amount from private.amounts where name = p_name;
  return v_amount;
end
$$;

create function private.team_of(p_seat_id text) returns text
language sql immutable as $$ select case when p_seat_id in ('P1', 'P3') then 'A' else 'B' end $$;

create function private.limit_daily_rows() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_rows integer;
begin
  execute format(
    'select count(*) from public.%I where user_id = $1 and created_at > app_now() - interval ''1 day''', tg_table_name)
  into v_rows using new.user_id;
  if v_rows >= 300 then
    raise exception 'That is enough for one day.' using errcode = '23514';
  end if;
  return new;
end
$$;

-- The default limit is enough for a few hundred players. Operators can set reports_an_hour to a higher one.
create function private.limit_reports() returns trigger
language plpgsql security definer set search_path = public, pg_temp set TimeZone = 'UTC' as $$
begin
  if octet_length(new.metadata::text) > 2048 then
    new.metadata := '{}';
  end if;
  if coalesce((select value::integer from private.settings where name = 'reports_an_hour'), 2000) <= (
    select reports from private.report_counts
    where table_name = tg_table_name and hour = date_trunc('hour', app_now()))
  then
    return null;
  end if;
  return new;
end
$$;

-- Runs once per request, and deletes old reports once per hour.
create function private.count_reports() returns trigger
language plpgsql security definer set search_path = public, pg_temp set TimeZone = 'UTC' as $$
declare
  v_added integer := (select count(*) from added);
  v_reports integer;
begin
  if v_added = 0 then
    return null;
  end if;
  insert into private.report_counts as c (table_name, hour, reports)
  values (tg_table_name, date_trunc('hour', app_now()), v_added)
  on conflict (table_name) do update set
    reports = excluded.reports + case when c.hour = excluded.hour then c.reports else 0 end,
    hour = excluded.hour
  returning reports into v_reports;
  if v_reports = v_added then
    execute format('delete from public.%I where created_at < app_now() - interval ''90 days''', tg_table_name);
  end if;
  return null;
end
$$;
