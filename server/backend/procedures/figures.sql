-- Ignores the reports of a page that reports errors in a loop.
create function private.limit_quality_events() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if 600 <= (
    select count(*) from client_quality_events
    where session_id = new.session_id and created_at > app_now() - interval '1 hour'
  ) then
    return null;
  end if;
  return new;
end
$$;

create trigger limit_quality_events before insert on public.client_quality_events
  for each row execute function private.limit_quality_events();

create function private.limit_quality_batch() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_reports integer := 0;
begin
  if tg_level = 'ROW' then
    v_reports := current_setting('app.reports_in_batch')::integer + 1;
    if v_reports > 32 then
      raise exception 'One request takes 32 reports.' using errcode = '23514';
    end if;
  end if;
  perform set_config('app.reports_in_batch', v_reports::text, true);
  return new;
end
$$;

create trigger begin_quality_batch before insert on public.client_quality_events
  for each statement execute function private.limit_quality_batch();

-- Triggers run in the order of their names. This one runs before the other triggers of the table.
create trigger a_quality_batch before insert on public.client_quality_events
  for each row execute function private.limit_quality_batch();

create function private.percent(p_part numeric, p_whole numeric) returns numeric
language sql immutable as $$ select case when p_whole > 0 then round(100 * p_part / p_whole, 2) else 0 end $$;

create function private.per(p_amount numeric, p_count numeric) returns numeric
language sql immutable as $$ select case when p_count > 0 then round(p_amount / p_count, 2) else 0 end $$;

-- Counts crashes and lost connections per device. The first report of a newcomer is sent before the consent to analytics
-- and therefore has no device (`user_id`), but later reports of the same session do. Without consent, each session
-- counts as a device. Visitors can send any text as the signature of a crash, so only signatures in the format of the
-- pages are shown.
create function private.quality_figures(p_start timestamptz) returns jsonb
-- With the usual memory limit, the database would group the sessions through an index, which takes much longer.
language sql stable set work_mem = '64MB' as $$
  -- Without "not materialized", the database first writes a copy of millions of rows.
  with events as not materialized (
    select * from public.client_quality_events where created_at >= p_start
  ), sessions as (
    select coalesce(max(user_id), session_id) as device, bool_or(event_kind = 'uncaught_error') as has_crashed
    from events group by session_id
  ), devices as (
    select bool_or(has_crashed) as has_crashed from sessions group by device
  ), crash as (
    select error_signature, count(*) as times from events
    where event_kind = 'uncaught_error' and error_signature ~ '^[0-9a-f]{8}$'
    group by 1 order by 2 desc, 1 limit 1
  )
  select jsonb_build_object(
    'quality_telemetry_active', exists (select from public.client_quality_events),
    'quality_events_count', count(*),
    'quality_devices_count', (select count(*) from devices),
    'cold_start_p95_ms', coalesce(round(
      percentile_cont(0.95) within group (order by latency_ms) filter (where event_kind = 'cold_start')), 0),
    'top_crash_signature', (select error_signature from crash),
    'top_crash_count', coalesce((select times from crash), 0),
    'crash_free_users_pct', (
      select 100 - private.percent(count(*) filter (where has_crashed), count(*)) from devices),
    -- Another report follows 'ws_onerror' if the connection is lost.
    'network_error_rate_pct', private.percent(
      count(*) filter (where event_kind = 'network_error'
        or event_kind = 'ws_drop' and error_message is distinct from 'ws_onerror'),
      (select count(*) from devices)))
  from events
$$;

-- Operators and participants of the closed test. All figures about accounts exclude them.
create function private.testers() returns setof uuid
language sql stable as $$
  select user_id from public.internal_testers union select user_id from public.closed_testers
$$;

-- Reads the players in the order of an index, which is several times faster than grouping them in memory.
create function private.count_active_players(p_start timestamptz) returns bigint
language plpgsql stable set enable_hashagg = off as $$
begin
  return (
    select count(*) from (select user_id from public.user_activity where last_at >= p_start group by user_id) players
    where user_id not in (select private.testers()));
end
$$;

create function private.count_founder_figures(p_days integer) returns jsonb
language plpgsql stable set search_path = public, pg_temp as $$
declare
  v_now timestamptz := app_now();
  v_start timestamptz := v_now - p_days * interval '1 day';
  v_today date := private.today();
  v_active bigint := private.count_active_players(v_start);
  v_matches bigint;
  v_signups bigint;
  v_signups_active bigint;
  v_cohort bigint;
  v_retained bigint;
  v_ads bigint;
  v_ad_coins bigint;
  v_coins_in bigint;
  v_coins_out bigint;
begin
  -- Results of the same private match are counted once.
  select coalesce(sum(case when room is null then results else 1 end), 0) into v_matches
  from (
    select case when mode = 'private' then match_id end as room, count(*) as results
    from match_results where awarded_at >= v_start and user_id not in (select private.testers()) group by 1) matches;
  -- The retention only includes players whose next day is over. Accounts whose address was never confirmed have never
  -- signed in.
  select count(*), count(*) filter (where played), count(*) filter (where next_day < v_today),
    count(*) filter (where next_day < v_today and exists (
      select from user_activity a where a.user_id = u.id and a.day = next_day))
  into v_signups, v_signups_active, v_cohort, v_retained
  from (
    select id, private.utc_day(created_at) + 1 as next_day, exists (
      select from match_results r where r.user_id = users.id and r.awarded_at >= v_start) as played
    from auth.users
    where created_at >= v_start and last_sign_in_at is not null and id not in (select private.testers())) u;
  select count(*), coalesce(sum(coins), 0) into v_ads, v_ad_coins
  from ad_reward_grants where created_at >= v_start and coins > 0 and user_id not in (select private.testers());
  select coalesce(sum(delta) filter (where delta > 0), 0), coalesce(-sum(delta) filter (where delta < 0), 0)
  into v_coins_in, v_coins_out
  from wallet_ledger
  where currency = 'coins' and source <> 'test' and created_at >= v_start
    and user_id not in (select private.testers());

  return jsonb_build_object(
    'aggregator_version', 'v5',
    'window_days', p_days,
    'window_start', v_start,
    'window_end', v_now,
    'generated_at', v_now,
    'dau_count', v_active,
    'new_signups', v_signups,
    'signups_who_became_active', v_signups_active,
    'signin_conversion_pct', private.percent(v_signups_active, v_signups),
    'matches_completed', v_matches,
    'matches_per_dau', private.per(v_matches, v_active),
    'private_tables_created', (
      select count(*) from rooms r left join profiles p on p.id = r.host_profile_id
      where r.opened_at >= v_start
        and not exists (select from private.testers() as tester where tester = p.auth_user_id)),
    'd1_retention_cohort_size', v_cohort,
    'd1_retention_retained', v_retained,
    'd1_retention_pct', private.percent(v_retained, v_cohort),
    'd1_retention_low_confidence', v_cohort < 10,
    'ad_grants', v_ads,
    'rewarded_coins_credited', v_ad_coins,
    'ads_per_dau', private.per(v_ads, v_active),
    'coin_source_total', v_coins_in,
    'coin_sink_total', v_coins_out
  ) || jsonb_build_object(
    -- Coins cannot be bought yet.
    'iap_attempts_ledger', 0, 'iap_successes', 0, 'iap_attempt_rate_pct', 0, 'iap_grants', 0,
    'paying_users', 0, 'top_pack_product_id', null, 'top_pack_count', 0,
    'revenue_usd_cents_total', 0, 'revenue_usd_cents_top_pack', 0, 'revenue_by_product', '{}'::jsonb,
    'revenue_unknown_sku_receipts', 0, 'revenue_known_coverage_pct', 100, 'arpdau_usd_cents', 0
  ) || private.quality_figures(v_start);
end
$$;

create function public.founder_kpi_summary_v1(p_window_days integer default 7) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_days integer := least(greatest(coalesce(p_window_days, 7), 1), 90);
  v_now timestamptz := app_now();
  v_figures jsonb;
begin
  perform private.require_internal_tester();
  select figures into v_figures from private.founder_figures
  where window_days = v_days and counted_at > v_now - interval '1 minute' and counted_at <= v_now;
  if not found then
    v_figures := private.count_founder_figures(v_days);
    insert into private.founder_figures values (v_days, v_now, v_figures)
    on conflict (window_days) do update set counted_at = excluded.counted_at, figures = excluded.figures;
  end if;
  return v_figures;
end
$$;
grant execute on function public.founder_kpi_summary_v1 to anon, authenticated;

grant insert (session_id, user_id, event_kind, error_signature, error_message, latency_ms, app_version, platform,
  url_path, metadata) on public.client_quality_events to anon, authenticated;
create policy "every device reports" on public.client_quality_events for insert to anon, authenticated
  with check (true);
create trigger limit_reports before insert on public.client_quality_events
  for each row execute function private.limit_reports();
create trigger count_reports after insert on public.client_quality_events referencing new table as added
  for each statement execute function private.count_reports();
