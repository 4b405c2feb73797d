-- Internal testers run the game and see its figures; closed testers try it before the others.

create table public.internal_testers (
  user_id uuid primary key references auth.users on delete cascade,
  added_at timestamptz not null default app_now(),
  note text
);
create table public.closed_testers (
  user_id uuid primary key references auth.users on delete cascade,
  added_at timestamptz not null default app_now(),
  note text
);
alter table public.internal_testers enable row level security;
alter table public.closed_testers enable row level security;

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

create function public.is_closed_tester_v1() returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return exists (select from closed_testers where user_id = v_user);
end
$$;

-- Operators try every table tier, so their coins are filled up to what the dearest one asks for.
create function public.ensure_internal_tester_wallet_v1() returns table (
  user_id uuid, is_tester boolean, coins_balance bigint, gems_balance bigint, xp_total bigint,
  target_coins bigint, grant_applied boolean, coins_granted bigint, balance_before bigint, balance_after bigint
)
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

create function public.claim_closed_test_grant_v1() returns table (
  user_id uuid, is_tester boolean, grant_applied boolean, coins_granted bigint, coins_balance bigint,
  balance_before bigint, balance_after bigint, granted_at timestamptz, audit_label text
)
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

grant execute on function
  public.is_internal_tester_v1(), public.is_closed_tester_v1(),
  public.ensure_internal_tester_wallet_v1(), public.claim_closed_test_grant_v1()
to anon, authenticated;
