-- Money. Balances change in one place, private.move_money, and every change leaves a line in the ledger.

create table public.wallets (
  user_id uuid primary key references auth.users on delete cascade,
  coins bigint not null default 0 check (coins >= 0),
  gems bigint not null default 0 check (gems >= 0),
  xp bigint not null default 0 check (xp >= 0),
  trophies bigint not null default 0 check (trophies >= 0),
  created_at timestamptz not null default app_now(),
  updated_at timestamptz not null default app_now()
);

create table public.wallet_ledger (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  currency text not null check (currency in ('coins', 'gems', 'xp', 'trophies')),
  delta bigint not null,
  balance_after bigint not null,
  reason_code text not null,
  source text not null check (source in ('system', 'play', 'support', 'test')),
  ref text not null,
  created_at timestamptz not null default app_now(),
  unique (user_id, currency, reason_code, ref)
);
create index on public.wallet_ledger (created_at);

create table public.user_activity (
  user_id uuid not null references auth.users on delete cascade,
  day date not null,
  last_at timestamptz not null,
  primary key (user_id, day)
);
create index on public.user_activity (last_at);

alter table public.wallets enable row level security;
alter table public.wallet_ledger enable row level security;
alter table public.user_activity enable row level security;

-- Every visited screen stamps the day; a stamp less than a minute old stays, so that most visits write nothing.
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

-- Makes the wallet with its starter grant; true for the one call that made it.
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
  perform private.move_money(p_user, 'coins', 3000, 'ONBOARDING_GRANT_COINS', 'starter');
  perform private.move_money(p_user, 'gems', 50, 'ONBOARDING_GRANT_GEMS', 'starter');
  perform private.move_money(p_user, 'xp', 100, 'ONBOARDING_GRANT_XP', 'starter');
  return true;
end
$$;

-- Holding the wallet row makes simultaneous requests of one player wait for each other. A procedure that pays
-- or charges takes it first, and looks for what it has already done only afterwards.
create function private.lock_wallet(p_user uuid) returns public.wallets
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

-- Moves an amount once for each (user, currency, reason, ref); false when that has been done before.
-- More than the balance cannot be taken: the caller checks first, and the table refuses otherwise.
create function private.move_money(
  p_user uuid, p_currency text, p_delta bigint, p_reason text, p_ref text, p_source text default 'system'
) returns boolean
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

-- A player whose wallet is still to be made sees what it will hold: the lobby asks for everything at once,
-- and the answers arrive in any order.
create function private.balances(p_user uuid) returns table (coins bigint, gems bigint, xp bigint, trophies bigint)
language sql stable as $$
  select coalesce(w.coins, 3000), coalesce(w.gems, 50), coalesce(w.xp, 100), coalesce(w.trophies, 0)
  from (select) as one left join public.wallets w on w.user_id = p_user
$$;

create function public.init_signed_in_wallet_v1() returns table (
  user_id uuid, coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint,
  grant_applied_now boolean
)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_new boolean := private.open_wallet(v_user);
begin
  perform private.stamp_activity(v_user);
  return query select v_user, b.coins, b.gems, b.xp, b.trophies, v_new from private.balances(v_user) b;
end
$$;
grant execute on function public.init_signed_in_wallet_v1() to anon, authenticated;
