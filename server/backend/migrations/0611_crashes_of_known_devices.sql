-- Whoever opens ten pages and sees one of them fail is one user with a crash, not nine tenths of a happy one. Only reports
-- that name their device can tell that: whoever refuses to be recognised is somebody new with each page. Without any such
-- report pages are counted. Operators read the signature of the most frequent crash, and visitors could write there: pages
-- make it of eight digits.
create or replace function private.quality_figures(p_start timestamptz, p_active_users bigint) returns jsonb
language sql stable as $$
  with events as (
    select * from public.client_quality_events where created_at >= p_start
  ), users as (
    select bool_or(event_kind = 'uncaught_error') as has_crashed, bool_or(user_id is not null) as is_known
    from events group by coalesce(user_id, session_id)
  ), crash as (
    select error_signature, count(*) as times from events
    where event_kind = 'uncaught_error' and error_signature ~ '^[0-9a-f]{8}$'
    group by 1 order by 2 desc, 1 limit 1
  )
  select jsonb_build_object(
    'quality_telemetry_active', exists (select from public.client_quality_events),
    'quality_events_count', count(*),
    'cold_start_p95_ms', coalesce(round(
      percentile_cont(0.95) within group (order by latency_ms) filter (where event_kind = 'cold_start')), 0),
    'top_crash_signature', (select error_signature from crash),
    'top_crash_count', coalesce((select times from crash), 0),
    'crash_free_users_pct', (
      select 100 - private.percent(count(*) filter (where has_crashed), count(*)) from users
      where is_known = (select bool_or(is_known) from users)),
    'network_error_rate_pct', private.percent(
      count(*) filter (where event_kind in ('ws_drop', 'network_error')), p_active_users))
  from events
$$;
