-- Running a tournament event, step by step, by the service alone. Every step may be repeated.

create function private.refund_tournament_entry(p_entry public.tournament_entries) returns void
language plpgsql as $$
begin
  perform private.move_money(p_entry.user_id, 'coins', p_entry.coins_paid, 'TOURNAMENT_REFUND_COINS',
    p_entry.event_slug || ':' || p_entry.phase_key);
  update public.tournament_entries set refunded_at = public.app_now() where id = p_entry.id;
end
$$;

-- Seeds in the order of their places, so that the best two can meet only in the last match: 1 4 2 3 for four.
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

-- Puts a pair into its next match. p_place counts the sides of a round from 0: match 0 p1, match 0 p2, match 1 p1 …
create function private.place_pair(
  p_event_slug text, p_phase_key text, p_round integer, p_place integer, p_user uuid, p_partner uuid
) returns void
language sql as $$
  update public.tournament_event_matches set
    p1_user_id = case when p_place % 2 = 0 then p_user else p1_user_id end,
    p1_partner_user_id = case when p_place % 2 = 0 then p_partner else p1_partner_user_id end,
    p2_user_id = case when p_place % 2 = 1 then p_user else p2_user_id end,
    p2_partner_user_id = case when p_place % 2 = 1 then p_partner else p2_partner_user_id end
  where event_slug = p_event_slug and phase_key = p_phase_key and round_index = p_round and match_index = p_place / 2
$$;

-- The winner of a cup match goes on, in the last round to the final table; there the losers play for third place.
create function private.advance_pair(p_match public.tournament_event_matches) returns void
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
  if p_match.phase_key = 'cup' and p_match.round_index = v_rounds - 1 then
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

-- Closes the open round: standings, pairs, and the empty brackets of cup and final.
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
  -- The row is held, so that two calls cannot seed the same event.
  select * into v_open from tournament_events where event_slug = p_event_slug and phase_key = 'open' for update;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  elsif app_now() <= v_open.ends_at then
    return jsonb_build_object('ok', false, 'reason', 'still_open');
  elsif exists (select from tournament_event_brackets where event_slug = p_event_slug and phase_key = 'cup') then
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
      left join match_results r on r.user_id = e.user_id and r.awarded_at between v_open.starts_at and v_open.ends_at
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
  return jsonb_build_object('ok', true, 'pairs', v_pairs, 'cup_rounds', v_rounds);
end
$$;

create function private.refresh_standings(p_event_slug text, p_phase_key text) returns void
language sql as $$
  insert into public.tournament_event_leaderboards as l
    (event_slug, phase_key, user_id, rank, score, matches_won, matches_played)
  select p_event_slug, p_phase_key, user_id, row_number() over (order by 3 * won + lost desc, user_id),
    3 * won + lost, won, won + lost
  from (
    select p.user_id, count(*) filter (where m.winner_pair = p.side) as won,
      count(*) filter (where m.winner_pair <> p.side) as lost
    from public.tournament_event_matches m cross join lateral (values
      ('p1', m.p1_user_id), ('p1', m.p1_partner_user_id), ('p2', m.p2_user_id), ('p2', m.p2_partner_user_id)
    ) as p (side, user_id)
    where m.event_slug = p_event_slug and m.phase_key = p_phase_key
      and m.status in ('completed', 'forfeited') and p.user_id is not null
    group by p.user_id) played
  on conflict (event_slug, phase_key, user_id) do update set
    rank = excluded.rank, score = excluded.score,
    matches_won = excluded.matches_won, matches_played = excluded.matches_played
  where (l.rank, l.score, l.matches_won, l.matches_played)
    is distinct from (excluded.rank, excluded.score, excluded.matches_won, excluded.matches_played)
$$;

-- p_status 'live' shows a running match and its score; 'completed' and 'forfeited' decide it, once.
create function public.server_tournament_result_v1(
  p_match_id text, p_winner_pair text, p_score jsonb default null, p_status text default 'completed'
) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_match tournament_event_matches;
begin
  select * into v_match from tournament_event_matches where id = private.uuid_or_null(p_match_id) for update;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  elsif v_match.status in ('completed', 'forfeited', 'bye') then
    return jsonb_build_object('ok', true, 'already', true);
  elsif v_match.p1_user_id is null and v_match.p1_partner_user_id is null
    or v_match.p2_user_id is null and v_match.p2_partner_user_id is null
  then
    return jsonb_build_object('ok', false, 'reason', 'pairs_missing');
  elsif p_status is null or p_status not in ('live', 'completed', 'forfeited')
    or p_status <> 'live' and (p_winner_pair is null or p_winner_pair not in ('p1', 'p2'))
  then
    return jsonb_build_object('ok', false, 'reason', 'invalid_result');
  end if;
  -- Results of one phase wait for each other here: its standings are counted from all of them.
  update tournament_event_brackets set status = 'live'
  where event_slug = v_match.event_slug and phase_key = v_match.phase_key;
  update tournament_event_matches set
    status = p_status, score_data = p_score,
    winner_pair = case when p_status <> 'live' then p_winner_pair end
  where id = v_match.id returning * into v_match;
  if p_status <> 'live' then
    perform private.advance_pair(v_match);
    perform private.refresh_standings(v_match.event_slug, v_match.phase_key);
    update tournament_event_brackets b set status = 'completed'
    where b.event_slug = v_match.event_slug and b.phase_key = v_match.phase_key and not exists (
      select from tournament_event_matches m
      where m.event_slug = b.event_slug and m.phase_key = b.phase_key and m.status in ('scheduled', 'live'));
  end if;
  return jsonb_build_object('ok', true);
end
$$;

-- Pays the four pairs of the final table: 50, 25 and 15 percent of the pool, and the rest to the fourth.
create function public.server_tournament_settle_v1(p_event_slug text) returns jsonb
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
  select coalesce(e.guaranteed_pool, (
    select coalesce(sum(coins_paid), 0) * 95 / 100 from tournament_entries
    where event_slug = p_event_slug and refunded_at is null))
  into v_pool from tournament_events e where e.event_slug = p_event_slug and e.phase_key = 'final';

  for v_prize in
    with places as (
      select 2 * m.match_index + case when pair.side = m.winner_pair then 1 else 2 end as place, pair.*
      from tournament_event_matches m cross join lateral (values
        ('p1', m.p1_user_id, m.p1_partner_user_id), ('p2', m.p2_user_id, m.p2_partner_user_id)
      ) as pair (side, first_user, second_user)
      where m.event_slug = p_event_slug and m.phase_key = 'final' and m.round_index = 1
    ), prizes as (
      select *, case place
        when 1 then v_pool * 50 / 100 when 2 then v_pool * 25 / 100 when 3 then v_pool * 15 / 100
        else v_pool - v_pool * 50 / 100 - v_pool * 25 / 100 - v_pool * 15 / 100 end as coins
      from places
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
