-- Once a UTC day: the bonus and the wheel. Both count a streak of seven days that starts over after the
-- seventh day and after a missed one.

create table public.daily_claims (
  user_id uuid not null references auth.users on delete cascade,
  claim_date date not null,
  streak_day integer not null check (streak_day between 1 and 7),
  coins bigint not null,
  xp bigint not null,
  primary key (user_id, claim_date)
);

create table public.daily_spins (
  user_id uuid not null references auth.users on delete cascade,
  spin_date date not null,
  streak_day integer not null check (streak_day between 1 and 7),
  slot_index integer not null check (slot_index between 0 and 7),
  base_coins bigint not null,
  base_xp bigint not null,
  multiplier integer not null,
  awarded_coins bigint not null,
  awarded_xp bigint not null,
  primary key (user_id, spin_date)
);

alter table public.daily_claims enable row level security;
alter table public.daily_spins enable row level security;

create function private.streak_day_after(p_last_day date, p_last_streak integer, p_day date) returns integer
language sql immutable as $$ select case when p_last_day = p_day - 1 then p_last_streak % 7 + 1 else 1 end $$;

create function private.bonus_coins(p_streak_day integer) returns bigint
language sql immutable as $$ select (array[500, 750, 1000, 1250, 1500, 2000, 3000])[p_streak_day]::bigint $$;

create function public.get_daily_claim_status_v1() returns table (
  user_id uuid, claim_date_utc text, can_claim boolean, already_claimed_today boolean,
  current_streak_day integer, next_streak_day integer, coins_available bigint, xp_available bigint,
  coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint
)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_today date := private.today();
  v_last daily_claims;
  v_claimed boolean;
  v_next integer;
begin
  select c.* into v_last from daily_claims c
  where c.user_id = v_user and c.claim_date <= v_today order by c.claim_date desc limit 1;
  v_claimed := coalesce(v_last.claim_date = v_today, false);
  v_next := private.streak_day_after(v_last.claim_date, v_last.streak_day, v_today + v_claimed::integer);
  return query
    select v_user, v_today::text, not v_claimed, v_claimed,
      case when v_last.claim_date >= v_today - 1 then v_last.streak_day else 0 end,
      v_next, private.bonus_coins(v_next), 50::bigint,
      b.coins, b.gems, b.xp, b.trophies
    from private.balances(v_user) b;
end
$$;

create function public.claim_daily_bonus_v1() returns table (
  user_id uuid, claim_date_utc text, can_claim boolean, already_claimed_today boolean,
  current_streak_day integer, next_streak_day integer, coins_available bigint, xp_available bigint,
  coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint, claimed_now boolean
)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_now boolean := false;
  v_status record;
begin
  perform private.lock_wallet(v_user);
  select * into v_status from get_daily_claim_status_v1();
  if v_status.can_claim then
    v_now := true;
    insert into daily_claims (user_id, claim_date, streak_day, coins, xp)
    values (
      v_user, v_status.claim_date_utc::date, v_status.next_streak_day, v_status.coins_available, v_status.xp_available);
    perform private.move_money(v_user, 'coins', 500, 'DAILY_LOGIN_BASE', v_status.claim_date_utc);
    if v_status.coins_available > 500 then
      perform private.move_money(
        v_user, 'coins', v_status.coins_available - 500, 'DAILY_LOGIN_STREAK', v_status.claim_date_utc);
    end if;
    perform private.move_money(v_user, 'xp', v_status.xp_available, 'DAILY_LOGIN_XP', v_status.claim_date_utc);
  end if;
  return query select s.*, v_now from get_daily_claim_status_v1() s;
end
$$;

create function public.get_daily_spin_status_v1() returns table (
  user_id uuid, spin_date_utc text, can_spin boolean, already_spun_today boolean,
  last_slot_index integer, last_base_coins bigint, last_base_xp bigint, last_multiplier integer,
  last_awarded_coins bigint, last_awarded_xp bigint, streak_day integer,
  coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint
)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_today date := private.today();
  v_last daily_spins;
  v_spun boolean;
begin
  select s.* into v_last from daily_spins s
  where s.user_id = v_user and s.spin_date <= v_today order by s.spin_date desc limit 1;
  v_spun := coalesce(v_last.spin_date = v_today, false);
  return query
    select v_user, v_today::text, not v_spun, v_spun,
      v_last.slot_index, coalesce(v_last.base_coins, 0), coalesce(v_last.base_xp, 0), coalesce(v_last.multiplier, 1),
      coalesce(v_last.awarded_coins, 0), coalesce(v_last.awarded_xp, 0),
      case when v_spun then v_last.streak_day
        else private.streak_day_after(v_last.spin_date, v_last.streak_day, v_today) end,
      b.coins, b.gems, b.xp, b.trophies
    from private.balances(v_user) b;
end
$$;

-- A number in [0, 1) that nobody can foresee; random() could be.
create function private.secure_random() returns double precision
language sql volatile as $$
  select ('x' || left(gen_random_uuid()::text, 8))::bit(32)::bigint / 4294967296.0::double precision
$$;

create function private.wheel_slot(p_drawn double precision) returns integer
language sql immutable as $$
  select width_bucket(p_drawn, array[0.25, 0.50, 0.72, 0.85, 0.92, 0.96, 0.99]::double precision[])
$$;

create function public.spin_daily_wheel_v1() returns table (
  user_id uuid, spin_date_utc text, can_spin boolean, already_spun_today boolean,
  last_slot_index integer, last_base_coins bigint, last_base_xp bigint, last_multiplier integer,
  last_awarded_coins bigint, last_awarded_xp bigint, streak_day integer,
  coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint, spun_now boolean
)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_now boolean := false;
  v_status record;
  v_slot integer := private.wheel_slot(private.secure_random());
  v_coins bigint := (array[200, 400, 600, 1000, 1500, 3000, 0, 6000])[v_slot + 1];
  v_xp bigint := case v_slot when 6 then 500 else 0 end;
  v_multiplier integer;
begin
  perform private.lock_wallet(v_user);
  select * into v_status from get_daily_spin_status_v1();
  if v_status.can_spin then
    v_now := true;
    v_multiplier := case v_status.streak_day when 7 then 2 else 1 end;
    insert into daily_spins values (
      v_user, v_status.spin_date_utc::date, v_status.streak_day, v_slot,
      v_coins, v_xp, v_multiplier, v_coins * v_multiplier, v_xp * v_multiplier);
    if v_coins > 0 then
      perform private.move_money(
        v_user, 'coins', v_coins * v_multiplier, 'DAILY_WHEEL_COINS', v_status.spin_date_utc);
    else
      perform private.move_money(v_user, 'xp', v_xp * v_multiplier, 'DAILY_WHEEL_XP', v_status.spin_date_utc);
    end if;
  end if;
  return query select s.*, v_now from get_daily_spin_status_v1() s;
end
$$;

grant execute on function
  public.get_daily_claim_status_v1(), public.claim_daily_bonus_v1(),
  public.get_daily_spin_status_v1(), public.spin_daily_wheel_v1()
to anon, authenticated;
