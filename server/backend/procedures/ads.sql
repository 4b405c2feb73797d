-- True for the given percentage of players, who get no advertisements. They stay the same as long as the percentage
-- does.
create function private.in_ad_holdout(p_user uuid, p_percent integer) returns boolean
language sql immutable as $$
  select ('x' || left(md5(p_user::text), 8))::bit(32)::bigint % 100 < p_percent
$$;

-- Devices create the transaction id: cl:<start of user id>:<end of ad unit id>:<time in base 36>. The time only makes
-- the id unique, because the device's clock may be wrong.
create function private.is_ad_transaction_of(p_user uuid, p_transaction_id text, p_ad_unit_id text) returns boolean
language sql immutable as $$
  select p_transaction_id ~ '^cl:[0-9a-f]{8}:.{0,10}:[0-9a-z]{7,9}$'
    and starts_with(
      p_transaction_id, 'cl:' || left(p_user::text, 8) || ':' || right(coalesce(p_ad_unit_id, ''), 10) || ':')
$$;

-- Pays for a watched advertisement. Only the server function behind the page may call this, for the user of the
-- session. Players can guess a valid transaction id, so with a real ad network, call it only after the network has
-- confirmed the view.
create function public.server_verify_rewarded_ad_v1(p_user_id uuid, p_transaction_id text, p_ad_unit_id text,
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
  if not found and not coalesce(private.is_ad_transaction_of(p_user_id, p_transaction_id, p_ad_unit_id), false) then
    return jsonb_build_object('status', 'invalid_transaction', 'reason', 'invalid_transaction');
  end if;

  select count(*) filter (where created_at >= private.utc_midnight(private.today())), max(created_at)
  into v_today, v_last
  from ad_reward_grants
  -- Ignores rows from the future, which exist if the clock was wrong. A request that had to wait for another one of the
  -- same player has an earlier time than that one, so rows of the next minute count.
  where user_id = p_user_id and placement_id = v_placement and coins > 0
    and created_at <= app_now() + interval '1 minute';
  v_wait := greatest(0, ceil(extract(epoch from v_last + v_terms.minutes_between * interval '1 minute' - app_now())));
  -- The response was lost. The app may repeat the request days later, so only the payment stays the same.
  if v_seen.result is not null then
    return v_seen.result || jsonb_build_object(
      'grants_today', v_today,
      'coins_balance', (select coins from wallets where user_id = p_user_id),
      'cooldown_seconds_remaining', v_wait);
  end if;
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

-- Ignores unknown placements, because operators see all names and visitors could write anything there.
create function public.record_ad_funnel_event_v1(p_placement_id text, p_event_kind text, p_platform text,
  p_transaction_id text default null, p_coins_credited integer default null, p_metadata jsonb default '{}')
  returns void
language sql security definer set search_path = public, pg_temp as $$
  -- p_coins_credited is ignored, because only the server knows what was paid.
  insert into ad_funnel_events (user_id, placement_id, event_kind, platform, transaction_id, metadata)
  select private.signed_in_user(), p_placement_id, p_event_kind, p_platform, left(p_transaction_id, 100),
    case when length(p_metadata::text) <= 2000 then p_metadata else '{}' end
  where p_event_kind in ('impression', 'tap', 'ad_started', 'dismissed', 'failed')
    and p_platform in ('android', 'web')
    and p_placement_id in (select placement_id from private.ad_placements)
$$;
grant execute on function public.record_ad_funnel_event_v1 to anon, authenticated;

create function public.get_ad_serve_config_v1() returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return (
    select to_jsonb(c) - 'id' || jsonb_build_object(
      'in_holdout', private.in_ad_holdout(v_user, c.holdout_percent),
      'operator_notes',
      case when exists (select from internal_testers where user_id = v_user) then c.operator_notes end)
    from ad_serve_config c);
end
$$;
grant execute on function public.get_ad_serve_config_v1 to anon, authenticated;

-- Guests see full-screen ads, but cannot read the settings. This applies the emergency stop to them.
create function public.guest_ads_on_v1() returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select not kill_switch_global from ad_serve_config
$$;
grant execute on function public.guest_ads_on_v1 to anon, authenticated;

create function public.set_ad_serve_config_authd_v1(p_kill_switch_global boolean, p_kill_switch_per_placement jsonb,
  p_holdout_percent integer, p_operator_notes text, p_change_reason text)
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_internal_tester();
  v_old ad_serve_config;
  v_new ad_serve_config;
begin
  if p_holdout_percent not between 0 and 100 then
    raise exception 'The holdout must lie between 0 and 100 percent.' using errcode = '22023';
  elsif jsonb_typeof(p_kill_switch_per_placement) <> 'object'
    or exists (select from jsonb_each(p_kill_switch_per_placement) where jsonb_typeof(value) <> 'boolean')
  then
    raise exception 'The switches of the placements must each be on or off.' using errcode = '22023';
  end if;
  select * into v_old from ad_serve_config for update;
  update ad_serve_config set
    kill_switch_global = coalesce(p_kill_switch_global, kill_switch_global),
    -- The console only sends the placements that it shows.
    kill_switch_per_placement = kill_switch_per_placement || coalesce(p_kill_switch_per_placement, '{}'),
    holdout_percent = coalesce(p_holdout_percent, holdout_percent),
    operator_notes = p_operator_notes,
    updated_at = app_now()
  where id
  returning * into v_new;
  insert into ad_serve_config_audit (operator_id, change_reason, operator_notes, old_values, new_values)
  values (v_user, p_change_reason, p_operator_notes, to_jsonb(v_old) - 'id', to_jsonb(v_new) - 'id');
  return get_ad_serve_config_v1();
end
$$;
grant execute on function public.set_ad_serve_config_authd_v1 to anon, authenticated;

create function public.get_ad_funnel_summary_authd_v1(p_window_hours integer default 24)
  returns table (placement_id text, event_kind text, platform text, events bigint, coins_granted bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform private.require_internal_tester();
  return query
    select e.placement_id, e.event_kind, e.platform, count(*), sum(e.coins_credited)::bigint
    from ad_funnel_events e
    where e.created_at > app_now() - least(greatest(coalesce(p_window_hours, 24), 1), 720) * interval '1 hour'
      and (e.user_id is null or e.user_id not in (select private.testers()))
    group by 1, 2, 3 order by 1, 2, 3;
end
$$;
grant execute on function public.get_ad_funnel_summary_authd_v1 to anon, authenticated;

-- Only for views that were not paid.
create trigger limit_daily_rows before insert on public.ad_reward_grants
  for each row when (new.coins = 0) execute function private.limit_daily_rows();

-- Paid views come from the server and are always stored.
create trigger limit_reports before insert on public.ad_funnel_events
  for each row when (new.event_kind <> 'reward_granted') execute function private.limit_reports();
create trigger count_reports after insert on public.ad_funnel_events referencing new table as added
  for each statement execute function private.count_reports();
