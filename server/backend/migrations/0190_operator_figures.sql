-- What the devices report about their health, and the figures that operators read.

create table public.client_quality_events (
  id uuid primary key default gen_random_uuid(),
  created_at timestamptz not null default app_now(),
  session_id text not null check (length(session_id) <= 200),
  user_id text check (length(user_id) <= 200),
  event_kind text not null check (length(event_kind) <= 200),
  error_signature text check (length(error_signature) <= 200),
  error_message text check (length(error_message) <= 1000),
  latency_ms integer check (latency_ms >= 0),
  app_version text check (length(app_version) <= 200),
  platform text not null check (platform in ('android', 'web')),
  url_path text check (length(url_path) <= 512),
  metadata jsonb default '{}' check (length(metadata::text) <= 10000)
);
create index on public.client_quality_events (session_id, created_at);
create index on public.client_quality_events (created_at);

alter table public.client_quality_events enable row level security;
grant insert (session_id, user_id, event_kind, error_signature, error_message, latency_ms, app_version, platform,
  url_path, metadata) on public.client_quality_events to anon, authenticated;
create policy "every device reports" on public.client_quality_events for insert to anon, authenticated
  with check (true);

-- A page caught in a loop of errors must not fill the table; what is over the limit is dropped quietly.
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

create function private.percent(p_part numeric, p_whole numeric) returns numeric
language sql immutable as $$ select case when p_whole > 0 then round(100 * p_part / p_whole, 2) else 0 end $$;

create function private.per(p_amount numeric, p_count numeric) returns numeric
language sql immutable as $$ select case when p_count > 0 then round(p_amount / p_count, 2) else 0 end $$;

create function private.quality_figures(p_start timestamptz, p_active_users bigint) returns jsonb
language sql stable as $$
  with events as (
    select * from public.client_quality_events where created_at >= p_start
  ), crash as (
    select error_signature, count(*) as times from events
    where event_kind = 'uncaught_error' and error_signature is not null
    group by 1 order by 2 desc, 1 limit 1
  )
  select jsonb_build_object(
    'quality_telemetry_active', exists (select from public.client_quality_events),
    'quality_events_count', count(*),
    'cold_start_p95_ms', coalesce(round(
      percentile_cont(0.95) within group (order by latency_ms) filter (where event_kind = 'cold_start')), 0),
    'top_crash_signature', (select error_signature from crash),
    'top_crash_count', coalesce((select times from crash), 0),
    'crash_free_users_pct', 100 - private.percent(
      count(distinct session_id) filter (where event_kind = 'uncaught_error'), count(distinct session_id)),
    'network_error_rate_pct', private.percent(
      count(*) filter (where event_kind in ('ws_drop', 'network_error')), p_active_users))
  from events
$$;

create function public.founder_kpi_summary_v1(p_window_days integer default 7) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_days integer := least(greatest(coalesce(p_window_days, 7), 1), 90);
  v_now timestamptz := app_now();
  v_start timestamptz := v_now - v_days * interval '1 day';
  v_active bigint;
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
  perform private.require_internal_tester();
  select count(distinct user_id) into v_active from user_activity where last_at >= v_start;
  select count(distinct match_id) into v_matches from match_results where awarded_at >= v_start;
  select count(*), count(*) filter (where exists (
    select from match_results r where r.user_id = u.id and r.awarded_at >= v_start))
  into v_signups, v_signups_active from auth.users u where u.created_at >= v_start;
  -- Only players whose whole next day lies behind us can have come back on it, or not.
  select count(*), count(*) filter (where exists (
    select from user_activity a where a.user_id = u.id and a.day = private.utc_day(u.created_at) + 1))
  into v_cohort, v_retained from auth.users u
  where u.created_at >= v_start and private.utc_day(u.created_at) + 1 < private.today();
  select count(*), coalesce(sum(coins), 0) into v_ads, v_ad_coins
  from ad_reward_grants where created_at >= v_start and coins > 0;
  select coalesce(sum(delta) filter (where delta > 0), 0), coalesce(-sum(delta) filter (where delta < 0), 0)
  into v_coins_in, v_coins_out from wallet_ledger where currency = 'coins' and created_at >= v_start;

  return jsonb_build_object(
    'aggregator_version', 'v5',
    'window_days', v_days,
    'window_start', v_start,
    'window_end', v_now,
    'generated_at', v_now,
    'dau_count', v_active,
    'new_signups', v_signups,
    'signups_who_became_active', v_signups_active,
    'signin_conversion_pct', private.percent(v_signups_active, v_signups),
    'matches_completed', v_matches,
    'matches_per_dau', private.per(v_matches, v_active),
    'private_tables_created', (select count(*) from rooms where opened_at >= v_start),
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
    -- Nothing is for sale yet.
    'iap_attempts_ledger', 0, 'iap_successes', 0, 'iap_attempt_rate_pct', 0, 'iap_grants', 0,
    'paying_users', 0, 'top_pack_product_id', null, 'top_pack_count', 0,
    'revenue_usd_cents_total', 0, 'revenue_usd_cents_top_pack', 0, 'revenue_by_product', '{}'::jsonb,
    'revenue_unknown_sku_receipts', 0, 'revenue_known_coverage_pct', 100, 'arpdau_usd_cents', 0
  ) || private.quality_figures(v_start, v_active);
end
$$;

create function public.closed_testing_cohort_v1(p_window_days integer default 14) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_days integer := least(greatest(coalesce(p_window_days, 14), 1), 90);
  v_now timestamptz := app_now();
  v_today date := private.today();
  v_first date := coalesce((select private.utc_day(min(added_at)) from closed_testers), v_today);
  -- The test runs in fixed periods from the first tester's day, so that the days left count down.
  v_start date := v_first + greatest(0, v_today - v_first) / v_days * v_days;
  v_roster jsonb;
  v_size bigint;
  v_active bigint;
begin
  perform private.require_internal_tester();
  select coalesce(jsonb_agg(jsonb_build_object(
      'user_id', t.user_id,
      'email', coalesce(u.email, ''),
      'signed_up_on', private.utc_day(u.created_at),
      'last_active_at', a.last_at,
      'last_active_day', a.day,
      'matches_completed', (select count(*) from match_results r where r.user_id = t.user_id),
      'economy_events', (select count(*) from wallet_ledger l where l.user_id = t.user_id),
      'provider', u.raw_app_meta_data ->> 'provider') order by a.last_at desc nulls last, u.email), '[]'),
    count(*), count(*) filter (where a.last_at > v_now - interval '24 hours')
  into v_roster, v_size, v_active
  from closed_testers t join auth.users u on u.id = t.user_id
    left join lateral (
      select last_at, day from user_activity where user_id = t.user_id order by day desc limit 1) a on true;
  return jsonb_build_object(
    'window_days', v_days,
    'window_start', private.utc_midnight(v_start),
    'window_end', private.utc_midnight(v_start + v_days),
    'generated_at', v_now,
    'min_cohort', 12,
    'cohort_size', v_size,
    'active_today_count', v_active,
    'at_risk_count', v_size - v_active,
    'verdict', case when v_size = 0 then 'no_cohort' when v_active = 0 then 'below_quota'
      when v_active < v_size then 'at_risk' else 'healthy' end,
    'roster', v_roster,
    'day_grid', (
      select jsonb_agg(jsonb_build_object(
        'day', v_today - back,
        'active_user_ids', array(
          select a.user_id from user_activity a join closed_testers t using (user_id)
          where a.day = v_today - back order by a.user_id)) order by back desc)
      from generate_series(0, 13) back));
end
$$;

grant execute on function public.founder_kpi_summary_v1(integer), public.closed_testing_cohort_v1(integer)
to anon, authenticated;
