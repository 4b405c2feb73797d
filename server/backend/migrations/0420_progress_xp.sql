-- XP of daily missions and season tiers. Both are counted on the device, so only its word stands for them; the amounts,
-- and that each is paid once, are decided here.

create function private.progress_xp(p_claim text, out reason text, out xp bigint) language plpgsql as $$
declare
  v_part text[] := string_to_array(p_claim, '/');
  v_tier integer;
begin
  if p_claim ~ '^mission/\d{4}-\d\d-\d\d/\w+$' then
    -- The device's own day, also when it was long without a connection.
    if v_part[2] in (select (private.today() + days)::text from generate_series(-7, 1) as days) then
      reason := 'MISSION_COMPLETE';
      xp := case v_part[3] when 'complete_one_match' then 100 when 'win_one_match' then 150 when 'play_three_hands' then 75 end;
    end if;
  elsif p_claim ~ '^season/s1/(free|premium)/[1-4]?[1-9]$' then
    v_tier := v_part[4]::integer;
    reason := case v_part[3] when 'free' then 'SEASON_FREE_REWARD' else 'SEASON_PREMIUM_REWARD' end;
    xp := case when v_tier % 5 = 0 then null when v_part[3] = 'free' then 100 when v_tier % 2 = 1 then 200 end;
  end if;
end
$$;

create function public.claim_progress_xp_v1(p_claim text) returns table (xp_awarded bigint, xp_total bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_due record;
  v_paid bigint := 0;
begin
  select * into v_due from private.progress_xp(p_claim);
  if v_due.xp is not null and private.move_money(v_user, 'xp', v_due.xp, v_due.reason, p_claim) then
    v_paid := v_due.xp;
  end if;
  return query select v_paid, b.xp from private.balances(v_user) b;
end
$$;

revoke all on function public.claim_progress_xp_v1(text) from public;
grant execute on function public.claim_progress_xp_v1(text) to anon, authenticated;
