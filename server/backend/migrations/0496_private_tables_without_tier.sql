-- As before, but a private match pays what private matches pay, whatever tier somebody names.
create or replace function public.grant_match_reward_v2(p_match_id text, p_mode text, p_outcome text, p_match_type text,
  p_hands_played numeric, p_table_tier text)
  returns table (user_id uuid, match_id text, reason_code text, already_granted boolean, granted_now boolean,
    coins_awarded bigint, xp_awarded bigint, trophies_delta bigint, coins_balance bigint, xp_total bigint,
    trophies_balance bigint, awarded_at timestamptz)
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
    -- Private tables have none.
    select tier into v_tier from private.match_prices
    where tier = lower(trim(p_table_tier)) and tier <> '' and v_mode <> 'private';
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
