-- What things cost and pay stands in tables of the schema "private", as that of card backs, decks, matches and
-- advertisements did already. To change it, update the row in a new migration. XP for missions and season tiers follows
-- a rule, private.progress_xp.

create table private.amounts (name text primary key, amount bigint not null);
alter table private.amounts enable row level security;
insert into private.amounts values
  ('starter_coins', 3000),
  ('starter_gems', 50),
  ('starter_xp', 100),
  ('first_steps_coins', 1000),
  ('first_steps_xp', 500),
  ('match_xp', 50),
  ('match_win_xp', 100),
  ('daily_bonus_xp', 50),
  -- For each of the two.
  ('referral_coins', 2000),
  ('leaving_penalty_coins', 1500);

-- An amount that is missing must not become nothing.
create function private.amount(p_name text) returns bigint
language plpgsql stable as $$
declare
  v_amount bigint;
begin
  select amount into strict v_amount from private.amounts where name = p_name;
  return v_amount;
end
$$;

create table private.daily_bonuses (streak_day integer primary key, coins bigint not null);
alter table private.daily_bonuses enable row level security;
insert into private.daily_bonuses values
  (1, 500), (2, 750), (3, 1000), (4, 1250), (5, 1500), (6, 2000), (7, 3000);

-- The daily wheel, clockwise from the top. Together the slots have 100 percent.
create table private.wheel_slots (
  slot integer primary key,
  coins bigint not null,
  xp bigint not null,
  percent integer not null
);
alter table private.wheel_slots enable row level security;
insert into private.wheel_slots values
  (0, 200, 0, 25),
  (1, 400, 0, 25),
  (2, 600, 0, 22),
  (3, 1000, 0, 13),
  (4, 1500, 0, 7),
  (5, 3000, 0, 4),
  (6, 0, 500, 3),
  (7, 6000, 0, 1);

-- Of a cup's pool, for the pairs of its final table. The last place takes what rounding leaves over.
create table private.prize_shares (place integer primary key, percent integer not null);
alter table private.prize_shares enable row level security;
insert into private.prize_shares values (1, 50), (2, 25), (3, 15), (4, 10);

-- Wallet --------------------------------------------------------------------------------------------------------------

create or replace function private.open_wallet(p_user uuid) returns boolean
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

create or replace function private.balances(p_user uuid) returns table (
  coins bigint, gems bigint, xp bigint, trophies bigint
)
language sql stable as $$
  select coalesce(w.coins, private.amount('starter_coins')), coalesce(w.gems, private.amount('starter_gems')),
    coalesce(w.xp, private.amount('starter_xp')), coalesce(w.trophies, 0)
  from (select) as one left join public.wallets w on w.user_id = p_user
$$;

create or replace function public.grant_onboarding_completion_v1() returns table (
  reason text, coins_balance_after bigint, xp_total_after bigint
)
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

create or replace function public.apply_referral_v1(p_code text) returns table (
  status text, invitee_coins_delta bigint, invitee_coins_balance_after bigint
)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_code text := upper(trim(p_code));
  v_inviter uuid := (select user_id from referral_codes where code = v_code);
  v_status text;
  v_coins bigint := private.amount('referral_coins');
  v_earned bigint := v_coins;
begin
  if v_user is null then
    return query select 'unauthenticated', 0::bigint, 0::bigint;
    return;
  end if;
  -- Both wallets, always in the same order: two players who redeem each other's code must not wait forever.
  perform private.lock_wallet(u) from (
    select u from unnest(array[v_user, v_inviter]) u where u is not null order by u) both_sides;
  v_status := case
    when v_code is null or v_code !~ '^[2-9A-HJKMNP-TV-Z]{8}$' then 'invalid_code'
    when exists (select from referral_redemptions where invitee_id = v_user) then 'already_redeemed'
    when v_inviter is null then 'code_not_found'
    when v_inviter = v_user then 'self_referral'
    when exists (select from match_results where user_id = v_user) then 'invitee_already_played'
    else 'granted' end;
  if v_status = 'granted' then
    if 10 <= (
      select count(*) from referral_redemptions
      where inviter_id = v_inviter and coins > 0 and created_at >= private.utc_midnight(private.today()))
    then
      v_earned := 0;
    end if;
    insert into referral_redemptions (invitee_id, inviter_id, coins) values (v_user, v_inviter, v_earned);
    perform private.move_money(v_user, 'coins', v_coins, 'REFERRAL_COINS', 'invited');
    if v_earned > 0 then
      perform private.move_money(v_inviter, 'coins', v_earned, 'REFERRAL_COINS', v_user::text);
    end if;
  end if;
  return query
    select v_status, case v_status when 'granted' then v_coins else 0 end, b.coins
    from private.balances(v_user) b;
end
$$;

-- Daily bonus and wheel -----------------------------------------------------------------------------------------------

create or replace function private.bonus_coins(p_streak_day integer) returns bigint
language sql stable as $$ select coins from private.daily_bonuses where streak_day = p_streak_day $$;

create or replace function public.get_daily_claim_status_v1() returns table (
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
      v_next, private.bonus_coins(v_next), private.amount('daily_bonus_xp'),
      b.coins, b.gems, b.xp, b.trophies
    from private.balances(v_user) b;
end
$$;

create or replace function public.claim_daily_bonus_v1() returns table (
  user_id uuid, claim_date_utc text, can_claim boolean, already_claimed_today boolean,
  current_streak_day integer, next_streak_day integer, coins_available bigint, xp_available bigint,
  coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint, claimed_now boolean
)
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

create or replace function private.wheel_slot(p_drawn double precision) returns integer
language sql stable as $$
  select slot from (select slot, sum(percent) over (order by slot) as reached from private.wheel_slots) slots
  where reached > p_drawn * 100 order by slot limit 1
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
  v_slot integer := private.wheel_slot(private.secure_random());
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

-- Matches and cups ----------------------------------------------------------------------------------------------------

create or replace function public.grant_match_reward_v2(
  p_match_id text, p_mode text, p_outcome text, p_match_type text, p_hands_played numeric, p_table_tier text
) returns table (
  user_id uuid, match_id text, reason_code text, already_granted boolean, granted_now boolean,
  coins_awarded bigint, xp_awarded bigint, trophies_delta bigint,
  coins_balance bigint, xp_total bigint, trophies_balance bigint, awarded_at timestamptz
)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
  v_mode text := lower(trim(p_mode));
  v_id text := case when v_mode = 'private' then upper(trim(p_match_id)) else lower(trim(p_match_id)) end;
  v_match record;
  v_first match_results;
  v_tier text;
  v_price private.match_prices;
  v_coins bigint;
  v_reason text;
begin
  select * into v_match
  from private.judge_match(v_user, v_id, v_mode, lower(trim(p_outcome)), lower(trim(p_match_type)), p_hands_played);
  v_reason := v_match.refusal;

  if v_reason is null then
    v_coins := (private.lock_wallet(v_user)).coins;
    select * into v_first from match_results where user_id = v_user and match_id = v_id;
    if found then
      v_reason := 'ALREADY_GRANTED';
    elsif 40 <= (
      -- Of each kind: for matches on the device only its word stands, and friends can lose at a private table on
      -- purpose.
      select count(*) from match_results
      where user_id = v_user and awarded_at >= private.utc_midnight(private.today())
        and (mode = 'private') = (v_mode = 'private')
    ) then
      v_reason := 'DAILY_LIMIT';
    end if;
  end if;

  if v_reason is null then
    select tier into v_tier from private.match_prices where tier = lower(trim(p_table_tier)) and tier <> '';
    select * into v_price from private.match_prices
    where tier in ('', v_tier) and balance_needed <= v_coins
    order by balance_needed desc, tier desc limit 1;

    perform private.move_money(v_user, 'coins', v_price.coins_other, 'MATCH_COMPLETE_COINS', v_id, 'play');
    perform private.move_money(v_user, 'xp', private.amount('match_xp'), 'MATCH_COMPLETE_XP', v_id, 'play');
    if v_match.outcome = 'win' then
      perform private.move_money(
        v_user, 'coins', v_price.coins_win - v_price.coins_other, 'MATCH_WIN_COINS', v_id, 'play');
      perform private.move_money(v_user, 'xp', private.amount('match_win_xp'), 'MATCH_WIN_XP', v_id, 'play');
    end if;
    insert into match_results (
      user_id, match_id, mode, outcome, match_type, hands_played, table_tier, reason_code, coins, xp)
    values (
      v_user, v_id, v_mode, v_match.outcome, lower(trim(p_match_type)), v_match.hands, v_tier, 'GRANTED',
      case v_match.outcome when 'win' then v_price.coins_win else v_price.coins_other end,
      private.amount('match_xp') + case v_match.outcome when 'win' then private.amount('match_win_xp') else 0 end)
    returning * into v_first;
    v_reason := 'GRANTED';
  end if;

  return query
    select v_user, v_id, v_reason, v_reason = 'ALREADY_GRANTED', v_reason = 'GRANTED',
      coalesce(v_first.coins, 0), coalesce(v_first.xp, 0), coalesce(v_first.trophies, 0),
      b.coins, b.xp, b.trophies, v_first.awarded_at
    from private.balances(v_user) b;
end
$$;

create or replace function private.take_leaving_penalty(
  p_user uuid, p_room_id text, p_still_counts boolean, out deducted bigint, out already boolean
)
language plpgsql as $$
declare
  v_coins bigint := (private.lock_wallet(p_user)).coins;
begin
  -- Less what was given back.
  select -sum(delta) into deducted from public.wallet_ledger
  where user_id = p_user and currency = 'coins' and ref = p_room_id
    and reason_code in ('PRIVATE_TABLE_ABANDON_PENALTY_COINS', 'PRIVATE_TABLE_PENALTY_BACK_COINS');
  already := deducted is not null;
  if already then
    return;
  end if;
  deducted := 0;
  if p_still_counts and exists (select from public.room_match_seats where room_id = p_room_id and user_id = p_user) then
    deducted := least(private.amount('leaving_penalty_coins'), v_coins);
    perform private.move_money(
      p_user, 'coins', -deducted, 'PRIVATE_TABLE_ABANDON_PENALTY_COINS', p_room_id, 'play');
  end if;
end
$$;

create or replace function public.apply_private_table_abandon_penalty_v1(
  p_room_id text, p_match_id text default null
) returns table (
  configured_penalty_coins bigint, deducted_coins bigint, already_applied boolean
)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_room text := upper(trim(p_room_id));
begin
  return query
    select private.amount('leaving_penalty_coins'), p.deducted, p.already
    from private.take_leaving_penalty(v_user, v_room, private.leaving_counts(v_room)) p;
end
$$;

create or replace function public.server_tournament_settle_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_pool bigint;
  v_prize record;
  v_paid integer := 0;
begin
  perform from tournament_event_brackets
  where event_slug = p_event_slug and phase_key = 'final' and status = 'completed' for update;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_finished');
  end if;
  v_pool := private.prize_pool(p_event_slug);

  for v_prize in
    with places as (
      select 2 * m.match_index + case when pair.side = m.winner_pair then 1 else 2 end as place, pair.*
      from tournament_event_matches m cross join lateral (values
        ('p1', m.p1_user_id, m.p1_partner_user_id), ('p2', m.p2_user_id, m.p2_partner_user_id)
      ) as pair (side, first_user, second_user)
      where m.event_slug = p_event_slug and m.phase_key = 'final' and m.round_index = 1
    ), prizes as (
      select *, case when place < 4 then v_pool * percent / 100
        else v_pool - (
          select sum(v_pool * percent / 100)::bigint from private.prize_shares where place < 4) end as coins
      from places join private.prize_shares using (place)
    )
    -- An odd coin goes to the player named first.
    select p.user_id, p.coins from prizes cross join lateral (values
      (first_user, coins - coins / 2), (second_user, coins / 2)) as p (user_id, coins)
    where p.user_id is not null order by p.user_id
  loop
    if private.move_money(v_prize.user_id, 'coins', v_prize.coins, 'TOURNAMENT_PRIZE_COINS', p_event_slug) then
      v_paid := v_paid + 1;
    end if;
  end loop;
  return jsonb_build_object('ok', true, 'pool', v_pool, 'players_paid', v_paid);
end
$$;
