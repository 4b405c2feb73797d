-- Visitors report without an account, under ids that their devices make up. So what they can fill is limited as a whole:
-- by the hour, by the size of a report, and by the 90 days that the operators' figures reach back.

create table private.report_counts (
  table_name text primary key,
  hour timestamptz not null,
  reports integer not null
);
alter table private.report_counts enable row level security;

create function private.limit_reports() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if octet_length(new.metadata::text) > 2048 then
    new.metadata := '{}';
  end if;
  if 2000 <= (
    select reports from private.report_counts
    where table_name = tg_table_name and hour = date_trunc('hour', app_now()))
  then
    return null;
  end if;
  return new;
end
$$;

-- Counts once for each request, and clears out once an hour.
create function private.count_reports() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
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

-- Comes after the limit of each session, which still stops a page caught in a loop.
create trigger limit_reports before insert on public.client_quality_events
  for each row execute function private.limit_reports();
create trigger count_reports after insert on public.client_quality_events
  referencing new table as added for each statement execute function private.count_reports();

-- Paid views are the server's own word and always kept.
create trigger limit_reports before insert on public.ad_funnel_events
  for each row when (new.event_kind <> 'reward_granted') execute function private.limit_reports();
create trigger count_reports after insert on public.ad_funnel_events
  referencing new table as added for each statement execute function private.count_reports();

-- A guest's device names itself, too: no table has been left by more of them than people sat at it.
create or replace function public.log_guest_device_abandon_v1(
  p_device_id text, p_room_id text, p_match_id text default null, p_ua_hash text default null
) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_device text := trim(p_device_id);
  v_room text := upper(trim(p_room_id));
begin
  if length(v_device) between 16 and 128 and private.leaving_counts(v_room)
    and (select count(*) from guest_abandons where room_id = v_room)
      < (select count(*) from room_match_seats where room_id = v_room and not is_bot)
  then
    insert into guest_abandons (device_id, room_id) values (v_device, v_room) on conflict do nothing;
  end if;
end
$$;
