-- As before, but a stopped placement is noted only where there is one, since operators read its name.
create or replace function public.server_verify_rewarded_ad_v1(p_user_id uuid, p_transaction_id text, p_ad_unit_id text,
  p_placement_id text default null)
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_placement text := coalesce(nullif(trim(p_placement_id), ''), 'store');
  v_config ad_serve_config := (select c from ad_serve_config c);
  v_terms private.ad_placements;
  v_seen ad_reward_grants;
  v_platform text;
  v_today integer;
  v_last timestamptz;
  v_wait integer;
  v_status text := 'granted';
  v_result jsonb;
begin
  select e.platform into v_platform from ad_funnel_events e where e.transaction_id = p_transaction_id limit 1;
  v_platform := coalesce(v_platform, 'android');
  if v_config.kill_switch_global or v_config.kill_switch_per_placement -> v_placement = 'true' then
    insert into ad_funnel_events (user_id, placement_id, event_kind, platform, transaction_id)
    select p_user_id, placement_id, 'kill_switched', v_platform, left(p_transaction_id, 100)
    from private.ad_placements where placement_id = v_placement;
    return jsonb_build_object('status', 'killed', 'reason', 'killed');
  elsif private.in_ad_holdout(p_user_id, v_config.holdout_percent) then
    return jsonb_build_object('status', 'holdout', 'reason', 'holdout');
  end if;
  select * into v_terms from private.ad_placements where placement_id = v_placement;
  if not found then
    return jsonb_build_object('status', 'placement_not_live', 'reason', 'placement_not_live');
  end if;

  perform private.lock_wallet(p_user_id);
  select * into v_seen from ad_reward_grants where transaction_id = p_transaction_id and user_id = p_user_id;
  if found then
    return v_seen.result;
  elsif not coalesce(private.is_fresh_ad_transaction(p_user_id, p_transaction_id, p_ad_unit_id), false) then
    return jsonb_build_object('status', 'invalid_transaction', 'reason', 'invalid_transaction');
  end if;

  select count(*) filter (where created_at >= private.utc_midnight(private.today())), max(created_at)
  into v_today, v_last
  from ad_reward_grants
  -- After a clock that ran ahead was set right, nobody waits for what it called today. A request that waited for another
  -- one of this player began before it, so the last minute counts all the same.
  where user_id = p_user_id and placement_id = v_placement and coins > 0
    and created_at <= app_now() + interval '1 minute';
  v_wait := greatest(0, ceil(extract(epoch from v_last + v_terms.minutes_between * interval '1 minute' - app_now())));
  if v_today >= v_terms.daily_cap then
    v_status := 'daily_cap_reached';
    v_wait := greatest(v_wait, ceil(extract(epoch from private.utc_midnight(private.today() + 1) - app_now())));
  elsif v_wait > 0 then
    v_status := 'cooldown_active';
  else
    perform private.move_money(p_user_id, 'coins', v_terms.coins, 'REWARDED_AD_GRANT', p_transaction_id);
    v_today := v_today + 1;
    v_wait := v_terms.minutes_between * 60;
    insert into ad_funnel_events (user_id, placement_id, event_kind, platform, transaction_id, coins_credited)
    values (p_user_id, v_placement, 'reward_granted', v_platform, p_transaction_id, v_terms.coins);
  end if;
  v_result := jsonb_build_object(
    'status', v_status,
    'reason', v_status,
    'coins_credited', case v_status when 'granted' then v_terms.coins else 0 end,
    'grants_today', v_today,
    'daily_cap', v_terms.daily_cap,
    'coins_balance', (select coins from wallets where user_id = p_user_id),
    'cooldown_seconds_remaining', v_wait);
  insert into ad_reward_grants (transaction_id, user_id, placement_id, coins, result)
  values (p_transaction_id, p_user_id, v_placement, (v_result -> 'coins_credited')::bigint, v_result);
  return v_result;
end
$$;
