-- The day of the streak that was claimed last, or 0 if the streak has ended. Rewards are available once per UTC day,
-- which can begin in the evening where the player lives. If the streak depended on these days, players who come each
-- evening would lose it.
create function private.streak_day(p_last_claim timestamptz, p_last_day integer) returns integer
language sql stable as $$
  select case when public.app_now() <= p_last_claim + interval '48 hours' then p_last_day else 0 end
$$;

create function private.bonus_coins(p_streak_day integer) returns bigint
language sql stable as $$ select coins from private.daily_bonuses where streak_day = p_streak_day $$;

create function public.get_daily_claim_status_v1()
  returns table (user_id uuid, claim_date_utc text, can_claim boolean, already_claimed_today boolean,
    current_streak_day integer, next_streak_day integer, coins_available bigint, xp_available bigint,
    coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_today date := private.today();
  v_last daily_claims;
  v_claimed boolean;
  v_streak integer;
  v_next integer;
begin
  select c.* into v_last from daily_claims c
  where c.user_id = v_user and c.claim_date <= v_today order by c.claim_date desc limit 1;
  v_claimed := coalesce(v_last.claim_date = v_today, false);
  v_streak := private.streak_day(v_last.claimed_at, v_last.streak_day);
  v_next := v_streak % 7 + 1;
  return query
    select v_user, v_today::text, not v_claimed, v_claimed, v_streak,
      v_next, private.bonus_coins(v_next), private.amount('daily_bonus_xp'),
      b.coins, b.gems, b.xp, b.trophies
    from private.balances(v_user) b;
end
$$;
grant execute on function public.get_daily_claim_status_v1 to anon, authenticated;

create function public.claim_daily_bonus_v1()
  returns table (user_id uuid, claim_date_utc text, can_claim boolean, already_claimed_today boolean,
    current_streak_day integer, next_streak_day integer, coins_available bigint, xp_available bigint,
    coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint, claimed_now boolean)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_now boolean := false;
  v_status record;
  v_base bigint := private.bonus_coins(1);
begin
  perform private.lock_wallet(v_user);
  select * into v_status from get_daily_claim_status_v1();
  if v_status.can_claim then
    v_now := true;
    insert into daily_claims (user_id, claim_date, streak_day, coins, xp)
    values (
      v_user, v_status.claim_date_utc::date, v_status.next_streak_day, v_status.coins_available, v_status.xp_available);
    perform private.move_money(v_user, 'coins', v_base, 'DAILY_LOGIN_BASE', v_status.claim_date_utc);
    if v_status.coins_available > v_base then
      perform private.move_money(
        v_user, 'coins', v_status.coins_available - v_base, 'DAILY_LOGIN_STREAK', v_status.claim_date_utc);
    end if;
    perform private.move_money(v_user, 'xp', v_status.xp_available, 'DAILY_LOGIN_XP', v_status.claim_date_utc);
  end if;
  return query select s.*, v_now from get_daily_claim_status_v1() s;
end
$$;
grant execute on function public.claim_daily_bonus_v1 to anon, authenticated;

-- A number in [0, 1) that stays the same all day. Players cannot predict it, because they cannot read the seed.
create function private.wheel_draw(p_user uuid, p_day date) returns double precision
language sql stable as $$
  select ('x' || left(encode(sha256(convert_to(
      coalesce((select wheel_seed from public.profiles where auth_user_id = p_user), p_user) || '/' || p_day, 'UTF8')),
    'hex'), 8))::bit(32)::bigint / 4294967296.0::double precision
$$;

create function private.wheel_slot(p_drawn double precision) returns integer
language sql stable as $$
  select slot from (select slot, sum(percent) over (order by slot) as reached from private.wheel_slots) slots
  where reached > p_drawn * 100 order by slot limit 1
$$;

create function public.get_daily_spin_status_v1()
  returns table (user_id uuid, spin_date_utc text, can_spin boolean, already_spun_today boolean,
    last_slot_index integer, last_base_coins bigint, last_base_xp bigint, last_multiplier integer,
    last_awarded_coins bigint, last_awarded_xp bigint, streak_day integer, coins_balance bigint, gems_balance bigint,
    xp_total bigint, trophies_balance bigint)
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
        else private.streak_day(v_last.spun_at, v_last.streak_day) % 7 + 1 end,
      b.coins, b.gems, b.xp, b.trophies
    from private.balances(v_user) b;
end
$$;
grant execute on function public.get_daily_spin_status_v1 to anon, authenticated;

create function public.spin_daily_wheel_v1()
  returns table (user_id uuid, spin_date_utc text, can_spin boolean, already_spun_today boolean,
    last_slot_index integer, last_base_coins bigint, last_base_xp bigint, last_multiplier integer,
    last_awarded_coins bigint, last_awarded_xp bigint, streak_day integer, coins_balance bigint, gems_balance bigint,
    xp_total bigint, trophies_balance bigint, spun_now boolean)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_now boolean := false;
  v_status record;
  v_slot integer := private.wheel_slot(private.wheel_draw(v_user, private.today()));
  v_coins bigint := (select coins from private.wheel_slots where slot = v_slot);
  v_xp bigint := (select xp from private.wheel_slots where slot = v_slot);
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
grant execute on function public.spin_daily_wheel_v1 to anon, authenticated;
