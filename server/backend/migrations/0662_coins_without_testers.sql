-- The operators' coin balance left out what testers were granted, but counted what they spent.

create or replace function private.count_founder_figures(p_days integer) returns jsonb
language plpgsql stable set search_path = public, pg_temp as $$
declare
  v_now timestamptz := app_now();
  v_start timestamptz := v_now - p_days * interval '1 day';
  v_today date := private.today();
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
  -- Groups are counted several times faster than distinct values.
  select count(*) into v_active from (select from user_activity where last_at >= v_start group by user_id) players;
  -- Only those who met at a private table share a match.
  select coalesce(sum(case when room is null then results else 1 end), 0) into v_matches
  from (
    select case when mode = 'private' then match_id end as room, count(*) as results
    from match_results where awarded_at >= v_start group by 1) matches;
  -- Only players whose whole next day lies behind us can have come back on it, or not.
  select count(*), count(*) filter (where played), count(*) filter (where next_day < v_today),
    count(*) filter (where next_day < v_today and exists (
      select from user_activity a where a.user_id = u.id and a.day = next_day))
  into v_signups, v_signups_active, v_cohort, v_retained
  from (
    select id, private.utc_day(created_at) + 1 as next_day, exists (
      select from match_results r where r.user_id = users.id and r.awarded_at >= v_start) as played
    from auth.users where created_at >= v_start) u;
  select count(*), coalesce(sum(coins), 0) into v_ads, v_ad_coins
  from ad_reward_grants where created_at >= v_start and coins > 0;
  -- Coins given for testing are nobody's income, and what testers do with them is nobody's spending.
  select coalesce(sum(delta) filter (where delta > 0), 0), coalesce(-sum(delta) filter (where delta < 0), 0)
  into v_coins_in, v_coins_out
  from wallet_ledger
  where currency = 'coins' and source <> 'test' and created_at >= v_start
    and user_id not in (select user_id from internal_testers union all select user_id from closed_testers);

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
