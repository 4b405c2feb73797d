-- Creates the wallet with the starter coins. Only the call that creates it returns true.
create function private.open_wallet(p_user uuid) returns boolean
language plpgsql as $$
begin
  if exists (select from public.wallets where user_id = p_user) then
    return false;
  end if;
  insert into public.wallets (user_id) values (p_user) on conflict do nothing;
  if not found then
    return false;
  end if;
  perform private.move_money(p_user, 'coins', private.amount('starter_coins'), 'ONBOARDING_GRANT_COINS', 'starter');
  perform private.move_money(p_user, 'gems', private.amount('starter_gems'), 'ONBOARDING_GRANT_GEMS', 'starter');
  perform private.move_money(p_user, 'xp', private.amount('starter_xp'), 'ONBOARDING_GRANT_XP', 'starter');
  return true;
end
$$;

-- Simultaneous requests of the same player wait for each other here. A procedure that pays or charges coins therefore
-- calls this function before it checks what was already paid.
create function private.lock_wallet(p_user uuid) returns wallets
language plpgsql as $$
declare
  v_wallet public.wallets;
begin
  select * into v_wallet from public.wallets where user_id = p_user for update;
  if not found then
    perform private.open_wallet(p_user);
    select * into v_wallet from public.wallets where user_id = p_user for update;
  end if;
  return v_wallet;
end
$$;

-- Changes a balance once per user, currency, reason and ref. Returns false if that was already done. The caller has to
-- check that the balance is high enough; otherwise the table rejects the change.
create function private.move_money(p_user uuid, p_currency text, p_delta bigint, p_reason text, p_ref text,
  p_source text default 'system')
  returns boolean
language plpgsql as $$
declare
  v_balance bigint;
begin
  perform private.lock_wallet(p_user);
  if exists (
    select from public.wallet_ledger
    where user_id = p_user and currency = p_currency and reason_code = p_reason and ref = p_ref
  ) then
    return false;
  end if;
  update public.wallets set
    coins = coins + case p_currency when 'coins' then p_delta else 0 end,
    gems = gems + case p_currency when 'gems' then p_delta else 0 end,
    xp = xp + case p_currency when 'xp' then p_delta else 0 end,
    trophies = trophies + case p_currency when 'trophies' then p_delta else 0 end,
    updated_at = public.app_now()
  where user_id = p_user
  returning case p_currency when 'coins' then coins when 'gems' then gems when 'xp' then xp else trophies end
  into v_balance;
  insert into public.wallet_ledger (user_id, currency, delta, balance_after, reason_code, source, ref)
  values (p_user, p_currency, p_delta, v_balance, p_reason, p_source, p_ref);
  if p_user = auth.uid() then
    perform private.stamp_activity(p_user);
  end if;
  return true;
end
$$;

-- Players without a wallet see what it will contain, because the lobby may request the balances before the wallet
-- exists.
create function private.balances(p_user uuid) returns table (coins bigint, gems bigint, xp bigint, trophies bigint)
language sql stable as $$
  select coalesce(w.coins, private.amount('starter_coins')), coalesce(w.gems, private.amount('starter_gems')),
    coalesce(w.xp, private.amount('starter_xp')), coalesce(w.trophies, 0)
  from (select) as one left join public.wallets w on w.user_id = p_user
$$;

-- Called for every visited screen. Writes at most once a minute.
create function private.stamp_activity(p_user uuid) returns void
language plpgsql as $$
begin
  if not exists (
    select from public.user_activity
    where user_id = p_user and day = private.today() and last_at > public.app_now() - interval '1 minute'
  ) then
    insert into public.user_activity as seen (user_id, day, last_at)
    values (p_user, private.today(), public.app_now())
    on conflict (user_id, day) do update set last_at = excluded.last_at where seen.last_at < excluded.last_at;
  end if;
end
$$;

create function public.init_signed_in_wallet_v1()
  returns table (user_id uuid, coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint,
    grant_applied_now boolean)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_new boolean := private.open_wallet(v_user);
begin
  perform private.stamp_activity(v_user);
  return query select v_user, b.coins, b.gems, b.xp, b.trophies, v_new from private.balances(v_user) b;
end
$$;
grant execute on function public.init_signed_in_wallet_v1 to anon, authenticated;

-- The XP for a claim such as mission/2026-06-13/win_one_match or season/s1/free/7. Null if there is none.
create function private.progress_xp(p_claim text, out reason text, out xp bigint) returns record
language plpgsql as $$
declare
  v_part text[] := string_to_array(p_claim, '/');
  v_tier integer;
begin
  if p_claim ~ '^mission/\d{4}-\d\d-\d\d/\w+$' then
    -- The date on the device, which may have been offline for several days.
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
grant execute on function public.claim_progress_xp_v1 to anon, authenticated;

create function public.get_my_progress_claims_v1() returns table (claims text[])
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query
    select coalesce(array_agg(ref order by ref), '{}') from wallet_ledger
    where user_id = v_user and currency = 'xp' and (
      reason_code = 'MISSION_COMPLETE' and ref >= 'mission/' || (private.today() - 2)
      or reason_code in ('SEASON_FREE_REWARD', 'SEASON_PREMIUM_REWARD'));
end
$$;
grant execute on function public.get_my_progress_claims_v1 to anon, authenticated;
