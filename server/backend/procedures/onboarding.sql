create function public.get_onboarding_status_v1()
  returns table (user_id uuid, current_step_id text, step_index integer, total_steps integer, total_elapsed_ms bigint,
    completed_at timestamptz, skipped_at timestamptz, reward_granted boolean, has_seen boolean, updated_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
begin
  insert into onboarding_state (user_id) values (v_user) on conflict do nothing;
  return query
    select o.user_id, o.current_step_id, o.step_index, 6, o.total_elapsed_ms, o.completed_at, o.skipped_at,
      o.bundle_granted_at is not null, coalesce(o.completed_at, o.skipped_at) is not null, o.updated_at
    from onboarding_state o where o.user_id = v_user;
end
$$;
grant execute on function public.get_onboarding_status_v1 to anon, authenticated;

create function public.update_onboarding_step_v1(p_step_id text, p_step_index integer, p_elapsed_ms_delta integer)
  returns table (user_id uuid, current_step_id text, step_index integer, total_steps integer, total_elapsed_ms bigint,
    completed_at timestamptz, skipped_at timestamptz, reward_granted boolean, has_seen boolean, updated_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  -- Computed from the step, because p_step_index could contradict it.
  v_index integer := array_position(
    array['welcome', 'deal_demo', 'first_bid', 'first_play', 'first_win', 'complete'], p_step_id) - 1;
begin
  perform get_onboarding_status_v1();
  update onboarding_state set
    current_step_id = p_step_id,
    step_index = v_index,
    total_elapsed_ms = total_elapsed_ms + least(greatest(coalesce(p_elapsed_ms_delta, 0), 0), 3600000),
    updated_at = app_now()
  where user_id = auth.uid() and v_index is not null;
  return query select * from get_onboarding_status_v1();
end
$$;
grant execute on function public.update_onboarding_step_v1 to anon, authenticated;

create function public.complete_onboarding_v1(p_skipped boolean default false)
  returns table (user_id uuid, current_step_id text, step_index integer, total_steps integer, total_elapsed_ms bigint,
    completed_at timestamptz, skipped_at timestamptz, reward_granted boolean, has_seen boolean, updated_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
begin
  perform get_onboarding_status_v1();
  update onboarding_state set
    completed_at = case when p_skipped then completed_at else coalesce(completed_at, app_now()) end,
    skipped_at = case when p_skipped then coalesce(skipped_at, app_now()) else skipped_at end,
    updated_at = app_now()
  where user_id = auth.uid();
  return query select * from get_onboarding_status_v1();
end
$$;
grant execute on function public.complete_onboarding_v1 to anon, authenticated;

create function public.reset_onboarding_state_v1()
  returns table (user_id uuid, current_step_id text, step_index integer, total_steps integer, total_elapsed_ms bigint,
    completed_at timestamptz, skipped_at timestamptz, reward_granted boolean, has_seen boolean, updated_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
begin
  perform get_onboarding_status_v1();
  update onboarding_state set
    current_step_id = 'welcome', step_index = 0, total_elapsed_ms = 0,
    completed_at = null, skipped_at = null, updated_at = app_now()
  where user_id = auth.uid();
  return query select * from get_onboarding_status_v1();
end
$$;
grant execute on function public.reset_onboarding_state_v1 to anon, authenticated;

-- Pages call this shortly before they report the end of the onboarding, so its state is not checked.
create function public.grant_onboarding_completion_v1()
  returns table (reason text, coins_balance_after bigint, xp_total_after bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_now boolean;
begin
  v_now := private.move_money(v_user, 'coins', private.amount('first_steps_coins'), 'ONBOARDING_GRANT_COINS', 'lesson');
  if v_now then
    perform private.move_money(v_user, 'xp', private.amount('first_steps_xp'), 'ONBOARDING_GRANT_XP', 'lesson');
    insert into card_back_ownership (user_id, back_id, price_paid) values (v_user, 'back_crimson_lacquer', 0)
    on conflict do nothing;
    insert into onboarding_state (user_id, bundle_granted_at) values (v_user, app_now())
    on conflict (user_id) do update set bundle_granted_at = excluded.bundle_granted_at;
  end if;
  return query
    select case when v_now then 'granted' else 'already_granted' end, b.coins, b.xp from private.balances(v_user) b;
end
$$;
grant execute on function public.grant_onboarding_completion_v1 to anon, authenticated;
