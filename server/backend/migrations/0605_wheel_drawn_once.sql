-- A hosted backend takes a request back when its answer is not the one row that was asked for, and a player may ask
-- for "the spin that won 6,000 coins". So the slot of a day is settled before: trying again draws nothing new.
alter table public.profiles add column wheel_seed uuid not null default gen_random_uuid();

-- In [0, 1), the same all day. Nobody can foresee it, since no page may read the seed.
create function private.wheel_draw(p_user uuid, p_day date) returns double precision
language sql stable as $$
  select ('x' || left(encode(sha256(convert_to(
      coalesce((select wheel_seed from public.profiles where auth_user_id = p_user), p_user) || '/' || p_day, 'UTF8')),
    'hex'), 8))::bit(32)::bigint / 4294967296.0::double precision
$$;

create or replace function public.spin_daily_wheel_v1() returns table (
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
