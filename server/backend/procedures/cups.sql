create function private.prize_pool(p_event_slug text) returns bigint
language sql stable as $$
  select coalesce(e.guaranteed_pool, (
    select coalesce(sum(coins_paid), 0) * 95 / 100 from public.tournament_entries
    where event_slug = p_event_slug and refunded_at is null))
  from public.tournament_events e where e.event_slug = p_event_slug and e.phase_key = 'final'
$$;

create function public.tournament_enter_v1(p_event_slug text, p_phase_key text, p_entry_coins integer,
  p_partner_user_id uuid default null, p_idempotency_key text default null)
  returns table (reason_code text, event_slug text, phase_key text, entry_id text, entry_coins_paid bigint,
    coins_balance bigint, entered_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
  v_coins bigint;
  v_phase tournament_events;
  v_entry tournament_entries;
  v_paid bigint := 0;
  v_reason text;
begin
  -- The draw waits for this lock, so that it includes every paid entry.
  select * into v_phase from tournament_events where event_slug = p_event_slug and phase_key = p_phase_key for share;
  v_coins := (private.lock_wallet(v_user)).coins;
  select * into v_entry from tournament_entries
  where event_slug = p_event_slug and phase_key = p_phase_key and user_id = v_user;
  v_reason := case
    when v_phase.event_slug is null or p_entry_coins is distinct from v_phase.entry_coins then 'INVALID_INPUT'
    when p_partner_user_id = v_user
      or p_partner_user_id is not null and not exists (select from profiles where auth_user_id = p_partner_user_id)
      then 'INVALID_PARTNER'
    when v_entry.id is not null then 'ALREADY_ENTERED'
    -- Qualified pairs advance by themselves.
    when p_phase_key <> 'open' and exists (
      select from tournament_event_matches
      where event_slug = p_event_slug and phase_key = p_phase_key
        and v_user in (p1_user_id, p1_partner_user_id, p2_user_id, p2_partner_user_id)) then 'ALREADY_ENTERED'
    when p_phase_key <> 'open' or app_now() not between v_phase.starts_at and v_phase.ends_at
      -- The draw has taken place since the player's request began.
      or exists (select from tournament_event_brackets where event_slug = p_event_slug) then 'INVALID_PHASE'
    when v_coins < v_phase.entry_coins then 'INSUFFICIENT_COINS'
    else 'ENTERED' end;
  if v_reason = 'ENTERED' then
    v_paid := v_phase.entry_coins;
    perform private.move_money(
      v_user, 'coins', -v_paid, 'TOURNAMENT_ENTRY_COINS', p_event_slug || ':' || p_phase_key, 'play');
    insert into tournament_entries (event_slug, phase_key, user_id, partner_user_id, coins_paid)
    values (p_event_slug, p_phase_key, v_user, p_partner_user_id, v_paid)
    returning * into v_entry;
  end if;
  return query
    select v_reason, p_event_slug, p_phase_key, v_entry.id::text, v_paid, b.coins, v_entry.entered_at
    from private.balances(v_user) b;
end
$$;
grant execute on function public.tournament_enter_v1 to anon, authenticated;

create function private.refund_tournament_entry(p_entry tournament_entries) returns void
language plpgsql as $$
begin
  perform private.move_money(p_entry.user_id, 'coins', p_entry.coins_paid, 'TOURNAMENT_REFUND_COINS',
    p_entry.event_slug || ':' || p_entry.phase_key);
  update public.tournament_entries set refunded_at = public.app_now() where id = p_entry.id;
end
$$;

-- The seeds in the order of their places in the bracket, 1 4 2 3 for four. The best two can only meet in the last
-- match.
create function private.bracket_order(p_size integer) returns integer[]
language plpgsql immutable as $$
declare
  v_order integer[] := array[1];
begin
  while cardinality(v_order) < p_size loop
    select array_agg(seed order by place, side) into v_order
    from unnest(v_order) with ordinality as o (high, place)
      cross join lateral (values (1, high), (2, 2 * cardinality(v_order) + 1 - high)) as pair (side, seed);
  end loop;
  return v_order;
end
$$;

-- Adds a pair to its next match. p_place is the number of the side within the round: 0 and 1 are the two sides of match
-- 0.
create function private.place_pair(p_event_slug text, p_phase_key text, p_round integer, p_place integer, p_user uuid,
  p_partner uuid)
  returns void
language sql as $$
  update public.tournament_event_matches set
    p1_user_id = case when p_place % 2 = 0 then p_user else p1_user_id end,
    p1_partner_user_id = case when p_place % 2 = 0 then p_partner else p1_partner_user_id end,
    p2_user_id = case when p_place % 2 = 1 then p_user else p2_user_id end,
    p2_partner_user_id = case when p_place % 2 = 1 then p_partner else p2_partner_user_id end
  where event_slug = p_event_slug and phase_key = p_phase_key and round_index = p_round and match_index = p_place / 2
$$;

-- The winners of the last round of the cup play in the final. The losers of its first matches play for third place.
create function private.advance_pair(p_match tournament_event_matches) returns void
language plpgsql as $$
declare
  v_p1_won boolean := p_match.winner_pair = 'p1';
  v_winner uuid := case when v_p1_won then p_match.p1_user_id else p_match.p2_user_id end;
  v_winner_partner uuid := case when v_p1_won then p_match.p1_partner_user_id else p_match.p2_partner_user_id end;
  v_loser uuid := case when v_p1_won then p_match.p2_user_id else p_match.p1_user_id end;
  v_loser_partner uuid := case when v_p1_won then p_match.p2_partner_user_id else p_match.p1_partner_user_id end;
  v_rounds integer := (select total_rounds from public.tournament_event_brackets
    where event_slug = p_match.event_slug and phase_key = p_match.phase_key);
begin
  if p_match.winner_pair is null then
    return;
  elsif p_match.phase_key = 'cup' and p_match.round_index = v_rounds - 1 then
    perform private.place_pair(p_match.event_slug, 'final', 0, p_match.match_index, v_winner, v_winner_partner);
  elsif p_match.phase_key = 'cup' or p_match.round_index = 0 then
    perform private.place_pair(
      p_match.event_slug, p_match.phase_key, p_match.round_index + 1, p_match.match_index, v_winner, v_winner_partner);
    if p_match.phase_key = 'final' then
      perform private.place_pair(p_match.event_slug, 'final', 1, 2 + p_match.match_index, v_loser, v_loser_partner);
    end if;
  end if;
end
$$;

-- 3 points for a won match or a bye, 1 for a lost one, none if neither pair came. A won semifinal counts 5, so that the
-- match for third place cannot lift a pair above the finalists. Prizes are paid in the order of these standings.
create function private.refresh_standings(p_event_slug text, p_phase_key text) returns void
language sql as $$
  insert into public.tournament_event_leaderboards as l
    (event_slug, phase_key, user_id, rank, score, matches_won, matches_played)
  select p_event_slug, p_phase_key, player.user_id, place, points, won, played
  from (
    select *, rank() over (order by points desc) as place
    from (
      select pair.first_user, pair.second_user, count(*) filter (where m.winner_pair = pair.side) as won,
        count(m.winner_pair) as played,
        sum(case when m.winner_pair is null then 0 when m.winner_pair <> pair.side then 1
          when m.phase_key = 'final' and m.round_index = 0 then 5 else 3 end) as points
      from public.tournament_event_matches m cross join lateral (values
        ('p1', m.p1_user_id, m.p1_partner_user_id), ('p2', m.p2_user_id, m.p2_partner_user_id)
      ) as pair (side, first_user, second_user)
      where m.event_slug = p_event_slug and m.phase_key = p_phase_key
        and m.status in ('completed', 'forfeited', 'bye') and coalesce(pair.first_user, pair.second_user) is not null
      group by pair.first_user, pair.second_user) results
  ) pairs cross join lateral (values (first_user), (second_user)) as player (user_id)
  where player.user_id is not null
  on conflict (event_slug, phase_key, user_id) do update set
    rank = excluded.rank, score = excluded.score,
    matches_won = excluded.matches_won, matches_played = excluded.matches_played
  where (l.rank, l.score, l.matches_won, l.matches_played)
    is distinct from (excluded.rank, excluded.score, excluded.matches_won, excluded.matches_played)
$$;

-- p_winner_pair is null if neither pair came. Nobody advances then.
create function private.decide_tournament_match(p_match_id uuid, p_winner_pair text, p_score jsonb, p_status text)
  returns void
language plpgsql as $$
declare
  v_match public.tournament_event_matches;
begin
  update public.tournament_event_matches set status = p_status, score_data = p_score, winner_pair = p_winner_pair
  where id = p_match_id returning * into v_match;
  perform private.advance_pair(v_match);
  perform private.refresh_standings(v_match.event_slug, v_match.phase_key);
  update public.tournament_event_brackets b set status = 'completed'
  where b.event_slug = v_match.event_slug and b.phase_key = v_match.phase_key and not exists (
    select from public.tournament_event_matches m
    where m.event_slug = b.event_slug and m.phase_key = b.phase_key and m.status in ('scheduled', 'live'));
end
$$;

-- Decides the matches to which a side can no longer come: neither pair came to the match before, or the players have
-- deleted their accounts. The other side advances without playing.
create function private.forfeit_deserted_matches(p_event_slug text) returns void
language plpgsql as $$
declare
  v_match public.tournament_event_matches;
  v_cup_rounds integer := (
    select total_rounds from public.tournament_event_brackets where event_slug = p_event_slug and phase_key = 'cup');
begin
  loop
    select m.* into v_match from public.tournament_event_matches m
    where m.event_slug = p_event_slug and m.status in ('scheduled', 'live')
      and (coalesce(m.p1_user_id, m.p1_partner_user_id) is null or coalesce(m.p2_user_id, m.p2_partner_user_id) is null)
      and not exists (
        select from public.tournament_event_matches before
        where before.event_slug = m.event_slug and before.status in ('scheduled', 'live')
          and case
            when m.phase_key = 'final' and m.round_index = 1 then before.phase_key = 'final' and before.round_index = 0
            else before.phase_key = 'cup' and before.match_index / 2 = m.match_index
              and before.round_index = case m.phase_key when 'final' then v_cup_rounds else m.round_index end - 1
          end)
    order by m.phase_key, m.round_index, m.match_index limit 1;
    exit when not found;
    perform private.decide_tournament_match(v_match.id,
      case
        when coalesce(v_match.p1_user_id, v_match.p1_partner_user_id) is not null then 'p1'
        when coalesce(v_match.p2_user_id, v_match.p2_partner_user_id) is not null then 'p2'
      end,
      null, 'forfeited');
  end loop;
end
$$;

create function private.pair_names(p_user uuid, p_partner uuid) returns text
language sql stable as $$
  select string_agg(display_name, ' and ' order by auth_user_id = p_user desc) from public.profiles
  where auth_user_id in (p_user, p_partner)
$$;

-- The matches that can be played and have no result yet, with the names of the pairs.
create function private.awaited_cup_matches(p_event_slug text) returns jsonb
language sql stable as $$
  select coalesce(jsonb_agg(jsonb_build_object(
    'id', m.id, 'phase', m.phase_key, 'round', m.round_index + 1,
    'p1', private.pair_names(m.p1_user_id, m.p1_partner_user_id),
    'p2', private.pair_names(m.p2_user_id, m.p2_partner_user_id)
  ) order by m.phase_key, m.round_index, m.match_index), '[]')
  from public.tournament_event_matches m
  where m.event_slug = p_event_slug and m.status in ('scheduled', 'live')
    and coalesce(m.p1_user_id, m.p1_partner_user_id) is not null
    and coalesce(m.p2_user_id, m.p2_partner_user_id) is not null
$$;

-- Whether any pair has won against another one. A pair whose opponents deleted their accounts has not.
create function private.has_cup_result(p_event_slug text) returns boolean
language sql stable as $$
  select exists (
    select from public.tournament_event_matches
    where event_slug = p_event_slug and (status = 'completed' or status = 'forfeited' and winner_pair is not null
      and coalesce(p1_user_id, p1_partner_user_id) is not null
      and coalesce(p2_user_id, p2_partner_user_id) is not null))
$$;

-- Ends the open round: computes the standings, draws the pairs, and creates the brackets of the cup and the final. Only
-- matches of 304 count.
create function public.server_tournament_seed_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_open tournament_events;
  v_entry tournament_entries;
  v_players uuid[];
  v_count integer;
  v_pairs integer;
  v_size integer := 4;
  v_rounds integer;
  v_order integer[];
  v_seed integer;
  v_match tournament_event_matches;
begin
  select * into v_open from tournament_events where event_slug = p_event_slug and phase_key = 'open';
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  elsif app_now() <= v_open.ends_at then
    return jsonb_build_object('ok', false, 'reason', 'still_open');
  elsif exists (select from tournament_event_brackets where event_slug = p_event_slug) then
    return jsonb_build_object('ok', true, 'already', true);
  end if;
  -- Waits for entries that are being stored, and for another call, which may have seeded the event in the meantime.
  perform from tournament_events where event_slug = p_event_slug and phase_key = 'open' for update;
  if exists (select from tournament_event_brackets where event_slug = p_event_slug) then
    return jsonb_build_object('ok', true, 'already', true);
  end if;

  -- 3 points for a won match, 1 for a lost one; equal players stand in the order of their entries.
  insert into tournament_event_leaderboards (event_slug, phase_key, user_id, rank, score, matches_won, matches_played)
  select p_event_slug, 'open', user_id, row_number() over (order by 3 * won + lost desc, won desc, entered_at, user_id),
    3 * won + lost, won, won + lost
  from (
    select e.user_id, e.entered_at,
      count(*) filter (where r.outcome = 'win') as won, count(*) filter (where r.outcome = 'loss') as lost
    from tournament_entries e
      left join match_results r on r.user_id = e.user_id and r.game = 'velmora304'
        and r.awarded_at between v_open.starts_at and v_open.ends_at
    where e.event_slug = p_event_slug and e.phase_key = 'open' and e.refunded_at is null
    group by e.user_id, e.entered_at) played;
  select coalesce(array_agg(user_id order by rank), '{}') into v_players
  from tournament_event_leaderboards where event_slug = p_event_slug and phase_key = 'open';
  v_count := cardinality(v_players);

  for v_entry in
    select * from tournament_entries
    where event_slug = p_event_slug and phase_key = 'open' and refunded_at is null
      and (v_count < 8 or (v_count % 2 = 1 and v_count < 128 and user_id = v_players[v_count]))
    order by user_id
  loop
    perform private.refund_tournament_entry(v_entry);
  end loop;
  if v_count < 8 then
    insert into tournament_event_brackets values (p_event_slug, 'cup', v_count, 0, 'cancelled');
    return jsonb_build_object('ok', true, 'cancelled', true, 'participants', v_count);
  end if;

  v_pairs := least(v_count / 2, 64);
  while v_size < v_pairs loop
    v_size := v_size * 2;
  end loop;
  v_rounds := round(log(2, v_size)) - 2;
  v_order := private.bracket_order(v_size);
  insert into tournament_event_brackets values
    (p_event_slug, 'cup', v_pairs * 2, v_rounds, case when v_rounds = 0 then 'completed' else 'scheduled' end),
    (p_event_slug, 'final', 8, 2, 'scheduled');
  insert into tournament_event_matches (event_slug, phase_key, round_index, match_index)
  select p_event_slug, 'cup', r, m
  from generate_series(0, v_rounds - 1) r cross join lateral generate_series(0, (v_size >> (r + 1)) - 1) m
  union all
  select p_event_slug, 'final', r, m from generate_series(0, 1) r cross join generate_series(0, 1) m;

  -- Pair n: the n-th of the standings with the n-th from their end.
  for v_place in 1 .. v_size loop
    v_seed := v_order[v_place];
    if v_seed <= v_pairs then
      perform private.place_pair(p_event_slug, case when v_rounds = 0 then 'final' else 'cup' end, 0, v_place - 1,
        v_players[v_seed], v_players[2 * v_pairs + 1 - v_seed]);
    end if;
  end loop;

  -- The first seeds have nobody to play against when the bracket is not full.
  for v_match in
    update tournament_event_matches set status = 'bye', winner_pair = 'p1'
    where event_slug = p_event_slug and phase_key = 'cup' and round_index = 0 and p2_user_id is null
    returning *
  loop
    perform private.advance_pair(v_match);
  end loop;
  perform private.refresh_standings(p_event_slug, 'cup');
  update tournament_event_brackets set prize_pool = private.prize_pool(p_event_slug) where event_slug = p_event_slug;
  return jsonb_build_object('ok', true, 'pairs', v_pairs, 'cup_rounds', v_rounds);
end
$$;

-- Takes back a result, so that another one can be entered. Fails if a pair that advanced with it has played its next match.
-- Matches that were decided because one side was missing are taken back as well.
create function private.reopen_cup_match(p_match tournament_event_matches) returns void
language plpgsql as $$
declare
  v_next public.tournament_event_matches;
begin
  for v_next in
    select m.* from public.tournament_event_matches m
      join public.tournament_event_brackets cup on cup.event_slug = m.event_slug and cup.phase_key = 'cup'
    where m.event_slug = p_match.event_slug and case
      -- The losers of these matches play for third place.
      when p_match.phase_key = 'final' then p_match.round_index = 0 and m.phase_key = 'final' and m.round_index = 1
      else m.match_index = p_match.match_index / 2 and case p_match.round_index
        when cup.total_rounds - 1 then m.phase_key = 'final' and m.round_index = 0
        else m.phase_key = 'cup' and m.round_index = p_match.round_index + 1 end end
  loop
    if v_next.status = 'completed' or v_next.status = 'forfeited'
      and coalesce(v_next.p1_user_id, v_next.p1_partner_user_id) is not null
      and coalesce(v_next.p2_user_id, v_next.p2_partner_user_id) is not null
    then
      raise exception 'The next match has a result.';
    end if;
    perform private.reopen_cup_match(v_next);
    perform private.place_pair(v_next.event_slug, v_next.phase_key, v_next.round_index,
      2 * v_next.match_index + p_match.match_index % 2, null, null);
  end loop;
  update public.tournament_event_matches set status = 'scheduled', winner_pair = null, score_data = null
  where id = p_match.id and status <> 'scheduled';
  update public.tournament_event_brackets set status = 'live'
  where event_slug = p_match.event_slug and phase_key = p_match.phase_key and status = 'completed';
  delete from public.tournament_event_leaderboards
  where event_slug = p_match.event_slug and phase_key = p_match.phase_key
    and user_id in (p_match.p1_user_id, p_match.p1_partner_user_id, p_match.p2_user_id, p_match.p2_partner_user_id);
  perform private.refresh_standings(p_match.event_slug, p_match.phase_key);
end
$$;

-- p_status is 'live' for the score of a running match, and 'completed' or 'forfeited' for a result. p_winner_pair is
-- 'p1', 'p2', or 'neither' if neither pair came. Another result for the same match corrects the first one, until the
-- pairs that advanced have played their next match or the prizes are paid.
create function public.server_tournament_result_v1(p_match_id text, p_winner_pair text, p_score jsonb default null,
  p_status text default 'completed')
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid := private.uuid_or_null(p_match_id);
  v_slug text := (select event_slug from tournament_event_matches where id = v_id);
  v_match tournament_event_matches;
  v_is_decided boolean;
begin
  if v_slug is null then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  -- Results of one event wait for each other here: standings and next matches are made from all of them.
  perform from tournament_event_brackets where event_slug = v_slug and phase_key = 'cup' for update;
  if exists (select from tournament_event_brackets where event_slug = v_slug and status = 'cancelled') then
    return jsonb_build_object('ok', false, 'reason', 'cancelled');
  end if;
  perform private.forfeit_deserted_matches(v_slug);
  select * into v_match from tournament_event_matches where id = v_id;
  v_is_decided := v_match.status in ('completed', 'forfeited', 'bye');
  if v_is_decided and (p_status = 'live' or p_winner_pair = coalesce(v_match.winner_pair, 'neither')) then
    return jsonb_build_object('ok', true, 'already', true);
  elsif coalesce(v_match.p1_user_id, v_match.p1_partner_user_id) is null
    or coalesce(v_match.p2_user_id, v_match.p2_partner_user_id) is null
  then
    return jsonb_build_object('ok', false, 'reason', 'pairs_missing');
  elsif p_status is null or p_status not in ('live', 'completed', 'forfeited')
    or p_status <> 'live' and (p_winner_pair is null or p_winner_pair not in ('p1', 'p2', 'neither'))
  then
    return jsonb_build_object('ok', false, 'reason', 'invalid_result');
  elsif v_is_decided then
    begin
      if exists (select from tournament_event_brackets where event_slug = v_slug and closed_at is not null) then
        raise exception 'The prizes are paid.';
      end if;
      perform private.reopen_cup_match(v_match);
    exception when raise_exception then
      return jsonb_build_object('ok', false, 'reason', 'match_already_decided',
        'winner_pair', coalesce(v_match.winner_pair, 'neither'), 'detail', sqlerrm);
    end;
  end if;
  update tournament_event_brackets set status = 'live'
  where event_slug = v_slug and phase_key = v_match.phase_key;
  if p_status = 'live' then
    update tournament_event_matches set status = 'live', score_data = p_score where id = v_id;
  else
    perform private.decide_tournament_match(v_id, nullif(p_winner_pair, 'neither'), p_score,
      case p_winner_pair when 'neither' then 'forfeited' else p_status end);
    perform private.forfeit_deserted_matches(v_slug);
  end if;
  return jsonb_build_object('ok', true);
end
$$;

-- Pays the whole prize pool to the best four pairs of the standings, once the final is decided. Pairs that are level
-- share their prizes. The prize pool is the one that pages have shown since the draw, even if players who paid for it
-- have deleted their accounts.
create function public.server_tournament_settle_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_cup tournament_event_brackets;
  v_pool bigint;
  v_prize record;
  v_paid integer := 0;
begin
  select * into v_cup from tournament_event_brackets where event_slug = p_event_slug and phase_key = 'cup' for update;
  select coalesce(prize_pool, private.prize_pool(p_event_slug)) into v_pool from tournament_event_brackets
  where event_slug = p_event_slug and phase_key = 'final' and status = 'completed';
  if not found or not private.has_cup_result(p_event_slug) then
    return jsonb_build_object('ok', false, 'reason', 'not_finished');
  elsif v_cup.closed_at is not null then
    return jsonb_build_object('ok', true, 'already', true, 'pool', v_pool);
  end if;

  for v_prize in
    -- Every pair has a match in the first round. A pair whose players have both deleted their accounts is left out.
    with pairs as (
      select coalesce(first_user, second_user) as first_user,
        case when first_user is not null then second_user end as second_user
      from tournament_event_matches m cross join lateral (values
        (m.p1_user_id, m.p1_partner_user_id), (m.p2_user_id, m.p2_partner_user_id)) as pair (first_user, second_user)
      where m.event_slug = p_event_slug and m.round_index = 0
        and m.phase_key = case v_cup.total_rounds when 0 then 'final' else 'cup' end
        and coalesce(first_user, second_user) is not null
    ), standings as (
      select pairs.*, rank() over (order by final.score desc nulls last, cup.score desc nulls last) as place,
        count(*) over (partition by final.score, cup.score) as level_pairs,
        row_number() over (partition by final.score, cup.score order by first_user) as level_index
      from pairs
        left join tournament_event_leaderboards final
          on final.event_slug = p_event_slug and final.phase_key = 'final' and final.user_id = first_user
        left join tournament_event_leaderboards cup
          on cup.event_slug = p_event_slug and cup.phase_key = 'cup' and cup.user_id = first_user
    ), prizes as (
      -- The last place gets what is left after rounding. If fewer than four pairs remain, their last place gets the
      -- prizes of the missing ones.
      select place, case when place < least(4, (select count(*) from pairs)) then v_pool * percent / 100
        else v_pool - coalesce(sum(v_pool * percent / 100) over (
          order by place rows between unbounded preceding and 1 preceding), 0)::bigint end as coins
      from private.prize_shares where place <= (select count(*) from pairs)
    ), shares as (
      select standings.*, (
        select sum(coins)::bigint from prizes
        where prizes.place between standings.place and standings.place + level_pairs - 1) as level_coins
      from standings
    ), payments as (
      select first_user, second_user,
        level_coins * level_index / level_pairs - level_coins * (level_index - 1) / level_pairs as coins
      from shares
    )
    -- An odd coin goes to the player named first. A player whose partner has deleted the account gets both halves.
    select p.user_id, p.coins from payments cross join lateral (values
      (first_user, case when second_user is null then coins else coins - coins / 2 end), (second_user, coins / 2)
    ) as p (user_id, coins)
    where p.user_id is not null and p.coins > 0 order by p.user_id
  loop
    perform private.move_money(v_prize.user_id, 'coins', v_prize.coins, 'TOURNAMENT_PRIZE_COINS', p_event_slug);
    v_paid := v_paid + 1;
  end loop;
  update tournament_event_brackets set closed_at = app_now() where event_slug = p_event_slug and phase_key = 'cup';
  return jsonb_build_object('ok', true, 'pool', v_pool, 'players_paid', v_paid);
end
$$;

-- After the end of the final: pays the prizes, or refunds the entry fees if no match was played. Waits one day for the
-- first result, and a week for the others. After that, matches without a result count as if neither pair had come.
-- `waiting_for` lists the matches whose result is missing.
create function public.server_tournament_close_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_final tournament_events;
  v_cup tournament_event_brackets;
  v_awaited jsonb;
  v_entry tournament_entries;
  v_refunded integer := 0;
begin
  select * into v_final from tournament_events where event_slug = p_event_slug and phase_key = 'final';
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  elsif app_now() <= v_final.ends_at then
    return jsonb_build_object(
      'ok', false, 'reason', 'still_open', 'waiting_for', private.awaited_cup_matches(p_event_slug));
  end if;
  perform server_tournament_seed_v1(p_event_slug);
  select * into v_cup from tournament_event_brackets
  where event_slug = p_event_slug and phase_key = 'cup' and closed_at is null for update;
  if not found then
    return jsonb_build_object('ok', true, 'already', true);
  end if;

  if v_cup.status <> 'cancelled' then
    perform private.forfeit_deserted_matches(p_event_slug);
    v_awaited := private.awaited_cup_matches(p_event_slug);
    if private.has_cup_result(p_event_slug) then
      if v_awaited <> '[]' and app_now() <= v_final.ends_at + interval '7 days' then
        return jsonb_build_object('ok', false, 'reason', 'still_playing', 'waiting_for', v_awaited);
      end if;
      while v_awaited <> '[]' loop
        perform private.decide_tournament_match((v_awaited -> 0 ->> 'id')::uuid, null, null, 'forfeited');
        perform private.forfeit_deserted_matches(p_event_slug);
        v_awaited := private.awaited_cup_matches(p_event_slug);
      end loop;
      return server_tournament_settle_v1(p_event_slug);
    elsif app_now() <= v_final.ends_at + interval '1 day' then
      return jsonb_build_object('ok', false, 'reason', 'still_playing', 'waiting_for', v_awaited);
    end if;
    update tournament_event_brackets set status = 'cancelled' where event_slug = p_event_slug;
  end if;

  -- Refunds lock the players' wallets until the end of this call, so the next call refunds the others.
  for v_entry in
    select * from tournament_entries where event_slug = p_event_slug and refunded_at is null order by user_id limit 2000
  loop
    perform private.refund_tournament_entry(v_entry);
    v_refunded := v_refunded + 1;
  end loop;
  if exists (select from tournament_entries where event_slug = p_event_slug and refunded_at is null) then
    return jsonb_build_object('ok', false, 'reason', 'still_refunding');
  end if;
  update tournament_event_brackets set closed_at = app_now() where event_slug = p_event_slug and phase_key = 'cup';
  return jsonb_build_object('ok', true, 'cancelled', true, 'refunded', v_refunded);
end
$$;

-- The caller's cups, each with the latest match of the caller's pair. `pairs` is the number of pairs in its round.
-- `has_won` is null until the match is decided, and if neither pair came. `place` is the rank at the final table.
create function public.get_my_cups_v1()
  returns table (event_slug text, is_refunded boolean, is_seeded boolean, phase_key text, round_index integer,
    match_index integer, pairs integer, match_status text, has_won boolean, place integer, partner_name text,
    prize_coins bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
begin
  return query
    select e.event_slug, e.refunded_at is not null,
      exists (select from tournament_event_brackets b where b.event_slug = e.event_slug),
      m.phase_key, m.round_index, m.match_index,
      (select 2 * count(*)::integer from tournament_event_matches r
        where r.event_slug = m.event_slug and r.phase_key = m.phase_key and r.round_index = m.round_index),
      m.status, m.winner_pair = m.side,
      (select l.rank from tournament_event_leaderboards l
        where l.event_slug = e.event_slug and l.phase_key = 'final' and l.user_id = v_user),
      p.display_name,
      (select l.delta from wallet_ledger l
        where l.user_id = v_user and l.currency = 'coins' and l.reason_code = 'TOURNAMENT_PRIZE_COINS'
          and l.ref = e.event_slug)
    from tournament_entries e
      left join lateral (
        select t.*, pair.* from tournament_event_matches t cross join lateral (values
          ('p1', t.p1_user_id, t.p1_partner_user_id), ('p1', t.p1_partner_user_id, t.p1_user_id),
          ('p2', t.p2_user_id, t.p2_partner_user_id), ('p2', t.p2_partner_user_id, t.p2_user_id)
        ) as pair (side, player, partner)
        where t.event_slug = e.event_slug and pair.player = v_user
        order by t.phase_key = 'final' desc, t.round_index desc limit 1
      ) m on true
      left join profiles p on p.auth_user_id = m.partner
    where e.user_id = v_user and e.phase_key = 'open';
end
$$;
grant execute on function public.get_my_cups_v1 to anon, authenticated;

-- Visitors can follow a cup, but cannot read profiles, so they get the names of its players here. Players who only
-- entered the open round are left out: no page shows them all, and a response may not contain so many rows.
create function public.get_cup_names_v1(p_event_slug text) returns table (auth_user_id uuid, display_name text)
language sql stable security definer set search_path = public, pg_temp as $$
  select p.auth_user_id, p.display_name from profiles p
  where p.auth_user_id in (
    select l.user_id from tournament_event_leaderboards l
    where l.event_slug = p_event_slug and l.phase_key in ('cup', 'final')
    union
    select player from tournament_event_matches m
      cross join lateral unnest(array[m.p1_user_id, m.p1_partner_user_id, m.p2_user_id, m.p2_partner_user_id]) player
    where m.event_slug = p_event_slug)
$$;
grant execute on function public.get_cup_names_v1 to anon, authenticated;

grant select on public.tournament_entries to authenticated;
create policy "players see their own entries" on public.tournament_entries for select to authenticated
  using (user_id = (select auth.uid()));

grant select on public.tournament_event_brackets to anon, authenticated;
create policy "everyone follows brackets" on public.tournament_event_brackets for select using (true);

grant select on public.tournament_event_matches to anon, authenticated;
create policy "everyone follows matches" on public.tournament_event_matches for select using (true);

grant select on public.tournament_event_leaderboards to anon, authenticated;
create policy "everyone follows standings" on public.tournament_event_leaderboards for select using (true);
