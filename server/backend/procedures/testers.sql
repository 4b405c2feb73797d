create function private.require_internal_tester() returns uuid
language plpgsql stable as $$
declare
  v_user uuid := private.require_user();
begin
  if not exists (select from public.internal_testers where user_id = v_user) then
    raise exception 'not allowed' using errcode = '42501';
  end if;
  return v_user;
end
$$;

create function public.is_internal_tester_v1() returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return exists (select from internal_testers where user_id = v_user);
end
$$;
grant execute on function public.is_internal_tester_v1 to anon, authenticated;

create function public.is_closed_tester_v1() returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return exists (select from closed_testers where user_id = v_user);
end
$$;
grant execute on function public.is_closed_tester_v1 to anon, authenticated;

-- Operators have to be able to try all table tiers, so they get as many coins as the highest one needs.
create function public.ensure_internal_tester_wallet_v1()
  returns table (user_id uuid, is_tester boolean, coins_balance bigint, gems_balance bigint, xp_total bigint,
    target_coins bigint, grant_applied boolean, coins_granted bigint, balance_before bigint, balance_after bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_internal_tester();
  v_before bigint := (private.lock_wallet(v_user)).coins;
  v_missing bigint := greatest(0, 100000 - v_before);
begin
  if v_missing > 0 then
    perform private.move_money(v_user, 'coins', v_missing, 'TEST_ONLY', 'top-up ' || gen_random_uuid(), 'test');
  end if;
  return query
    select v_user, true, b.coins, b.gems, b.xp, 100000::bigint, v_missing > 0, v_missing, v_before, b.coins
    from private.balances(v_user) b;
end
$$;
grant execute on function public.ensure_internal_tester_wallet_v1 to anon, authenticated;

create function public.claim_closed_test_grant_v1()
  returns table (user_id uuid, is_tester boolean, grant_applied boolean, coins_granted bigint, coins_balance bigint,
    balance_before bigint, balance_after bigint, granted_at timestamptz, audit_label text)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_before bigint;
  v_now boolean;
begin
  if not exists (select from closed_testers t where t.user_id = v_user) then
    raise exception 'not allowed' using errcode = '42501';
  end if;
  v_before := (private.lock_wallet(v_user)).coins;
  v_now := private.move_money(v_user, 'coins', 20000, 'TEST_ONLY', 'CLOSED_TEST_GRANT', 'test');
  return query
    select v_user, true, v_now, case when v_now then 20000::bigint else 0 end, w.coins, v_before, w.coins,
      l.created_at, l.ref
    from wallets w
      join wallet_ledger l on l.user_id = w.user_id and l.currency = 'coins'
        and l.reason_code = 'TEST_ONLY' and l.ref = 'CLOSED_TEST_GRANT'
    where w.user_id = v_user;
end
$$;
grant execute on function public.claim_closed_test_grant_v1 to anon, authenticated;

create function public.closed_testing_cohort_v1(p_window_days integer default 14) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_days integer := least(greatest(coalesce(p_window_days, 14), 1), 90);
  v_now timestamptz := app_now();
  v_today date := private.today();
  v_first date := coalesce((select private.utc_day(min(added_at)) from closed_testers), v_today);
  -- The periods of the test start on the day on which the first tester joined.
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
grant execute on function public.closed_testing_cohort_v1 to anon, authenticated;

-- Called by scripts/addTester.ts.
create function public.server_add_tester_v1(p_email text, p_group text default 'internal') returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := (select id from auth.users where email = lower(trim(p_email)));
begin
  if v_user is null then
    return jsonb_build_object('ok', false, 'reason', 'no_account');
  elsif p_group = 'internal' then
    insert into internal_testers (user_id) values (v_user) on conflict do nothing;
  elsif p_group = 'closed' then
    insert into closed_testers (user_id) values (v_user) on conflict do nothing;
  else
    return jsonb_build_object('ok', false, 'reason', 'no_such_group');
  end if;
  return jsonb_build_object('ok', true);
end
$$;
