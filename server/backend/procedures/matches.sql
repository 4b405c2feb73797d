-- Returns the outcome and the number of hands. The records of the server replace what the page has sent. If the match
-- cannot be paid, `refusal` contains the reason.
create function private.judge_match(p_user uuid, p_match_id text, p_mode text, p_outcome text, p_match_type text,
  p_hands numeric, out outcome text, out hands integer, out refusal text)
  returns record
language plpgsql as $$
declare
  v_match public.room_matches;
  v_seat text;
  v_29 public.kestani29_matches;
begin
  if coalesce(p_match_id, '') = '' then
    refusal := 'INVALID_INPUT';
  elsif p_mode is null or p_mode not in ('quickplay', 'pro', 'private') then
    refusal := 'INELIGIBLE_MODE';
  elsif p_match_id !~ (case p_mode
    when 'private' then '^[A-Z0-9]{6}$'
    else '^((k29-)?[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}|qp-[0-9]{1,16}-[0-9a-z]{1,8})$' end)
    or p_outcome is null or p_outcome not in ('win', 'loss', 'draw')
  then
    refusal := 'INVALID_INPUT';
  elsif p_match_type is null or p_match_type not in ('completed', 'tournament') then
    refusal := 'INELIGIBLE_MATCH_TYPE';
  end if;
  if refusal is not null then
    return;
  end if;

  outcome := p_outcome;
  hands := least(greatest(floor(coalesce(p_hands, 0)), 0), 1000);
  if p_mode = 'private' then
    select m.* into v_match from public.room_matches m
    where m.room_id = p_match_id and m.finished_at is not null and not m.abandoned;
    select s.seat_id into v_seat from public.room_match_seats s
    where s.room_id = v_match.room_id and s.user_id = p_user;
    if v_seat is null then
      refusal := 'NOT_IN_MATCH';
      return;
    end if;
    outcome := case when v_match.winner_team is null then 'draw'
      when v_match.winner_team = private.team_of(v_seat) then 'win' else 'loss' end;
    hands := v_match.hands_played;
  else
    select * into v_29 from public.kestani29_matches where id = private.uuid_or_null(p_match_id);
    if v_29.user_id <> p_user then
      refusal := 'NOT_IN_MATCH';
      return;
    elsif v_29.finished_at is not null then
      outcome := case v_29.winner_team when 'A' then 'win' else 'loss' end;
      hands := v_29.total_hands_played;
    end if;
  end if;
  if hands < 1 then
    refusal := 'INELIGIBLE_PROGRESS';
  end if;
end
$$;

-- If a page could not open a match of 29 on the server, it uses an id of its own that begins with 'k29-'.
create function private.note_game_of_match() returns trigger
language plpgsql as $$
begin
  if new.match_id like 'k29-%'
    or exists (select from public.kestani29_matches where id = private.uuid_or_null(new.match_id))
  then
    new.game := 'kestani29';
  end if;
  return new;
end
$$;

create trigger note_game before insert on public.match_results
  for each row execute function private.note_game_of_match();

-- Pays for a match once. Private matches have no tier. For a paid match, `xp_total` is the total right after the
-- payment, also in repeated calls: the page derives from it which level the match has reached.
create function public.grant_match_reward_v2(p_match_id text, p_mode text, p_outcome text, p_match_type text,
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
      -- Private matches and matches on the device are counted separately. Both can be faked: the server cannot check
      -- what happened on a device, and friends can lose on purpose.
      select count(*) from match_results
      where user_id = v_user and awarded_at >= private.utc_midnight(private.today())
        and (mode = 'private') = (v_mode = 'private')
    ) then
      v_reason := 'DAILY_LIMIT';
    end if;
  end if;

  if v_reason is null then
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
      b.coins, coalesce(l.xp, b.xp), b.trophies, v_first.awarded_at
    from private.balances(v_user) b cross join (
      select max(balance_after) as xp from wallet_ledger
      where user_id = v_user and currency = 'xp' and reason_code in ('MATCH_COMPLETE_XP', 'MATCH_WIN_XP') and ref = v_id
    ) l;
end
$$;
grant execute on function public.grant_match_reward_v2 to anon, authenticated;

create function public.grant_match_reward_v1(p_match_id text, p_mode text, p_outcome text, p_match_type text,
  p_hands_played numeric)
  returns table (user_id uuid, match_id text, reason_code text, already_granted boolean, granted_now boolean,
    coins_awarded bigint, xp_awarded bigint, trophies_delta bigint, coins_balance bigint, xp_total bigint,
    trophies_balance bigint, awarded_at timestamptz)
language sql security definer set search_path = public, pg_temp as $$
  select * from grant_match_reward_v2(p_match_id, p_mode, p_outcome, p_match_type, p_hands_played, null)
$$;
grant execute on function public.grant_match_reward_v1 to anon, authenticated;

-- Adds a paid match to the statistics once. The outcome and the hands come from the payment, not from the page. A match
-- on the device was paid before its last hand was counted. Matches of 29 have their own statistics and rating.
create function public.record_player_stats_v1(p_match_id text, p_outcome text default null,
  p_hands_played integer default 0, p_card_points_for integer default 0, p_card_points_against integer default 0)
  returns table (match_id text, already_recorded boolean, games_played integer, games_won integer, games_lost integer)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
  v_id text := trim(p_match_id);
  v_match match_results;
  v_counted boolean := false;
  v_rated_today integer;
begin
  perform from wallets where user_id = v_user for update;
  select * into v_match from match_results
  where user_id = v_user and match_id in (lower(v_id), upper(v_id)) and reason_code = 'GRANTED';
  if v_match.stats_at is null and v_match.match_id is not null then
    if v_match.outcome <> 'draw' and v_match.game = 'velmora304' then
      insert into player_stats as s (user_id, games_played, games_won, games_lost, hands_played)
      values (v_user, 1, (v_match.outcome = 'win')::integer, (v_match.outcome = 'loss')::integer,
        v_match.hands_played + (v_match.mode in ('quickplay', 'pro'))::integer)
      on conflict (user_id) do update set
        games_played = s.games_played + 1,
        games_won = s.games_won + excluded.games_won,
        games_lost = s.games_lost + excluded.games_lost,
        hands_played = s.hands_played + excluded.hands_played;
      if v_match.mode in ('quickplay', 'pro') then
        select count(*) into v_rated_today from match_results
        where user_id = v_user and stats_at >= private.utc_midnight(private.today())
          and mode in ('quickplay', 'pro') and outcome <> 'draw' and game = 'velmora304';
        if v_rated_today < 20 then
          perform private.rate_match(v_user, v_match.outcome = 'win');
        end if;
      end if;
    end if;
    update match_results set stats_at = app_now() where user_id = v_user and match_id = v_match.match_id;
    v_counted := true;
  end if;
  return query
    select v_id, v_match.match_id is not null and not v_counted,
      coalesce(s.games_played, 0), coalesce(s.games_won, 0), coalesce(s.games_lost, 0)
    from (select) as one left join player_stats s on s.user_id = v_user;
end
$$;
grant execute on function public.record_player_stats_v1 to anon, authenticated;

-- The caller's private matches whose rewards were not claimed yet, newest first. None if today's limit is reached.
create function public.get_my_unclaimed_matches_v1()
  returns table (match_id text, seat_id text, hands_played integer, lifelines_a integer, lifelines_b integer,
    finished_at timestamptz)
language plpgsql stable security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
begin
  return query
    select m.room_id, s.seat_id, m.hands_played, m.lifelines_a, m.lifelines_b, m.finished_at
    from room_match_seats s join room_matches m on m.room_id = s.room_id
    where s.user_id = v_user and s.stayed and not m.abandoned and m.hands_played > 0
      and m.finished_at > app_now() - interval '30 days'
      and not exists (select from match_results r where r.user_id = v_user and r.match_id = m.room_id)
      and 40 > (
        select count(*) from match_results r
        where r.user_id = v_user and r.mode = 'private' and r.awarded_at >= private.utc_midnight(private.today()))
    order by m.finished_at desc limit 5;
end
$$;
grant execute on function public.get_my_unclaimed_matches_v1 to anon, authenticated;
