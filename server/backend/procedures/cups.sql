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
  v_coins bigint := (private.lock_wallet(v_user)).coins;
  v_phase tournament_events;
  v_entry tournament_entries;
  v_paid bigint := 0;
  v_reason text;
begin
  select * into v_phase from tournament_events where event_slug = p_event_slug and phase_key = p_phase_key;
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
    when p_phase_key <> 'open' or app_now() not between v_phase.starts_at and v_phase.ends_at then 'INVALID_PHASE'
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

-- A bye counts as a won match, and the match for first place counts more than the match for third place, so that the
-- standings match the prizes. Partners have the same rank.
create function private.refresh_standings(p_event_slug text, p_phase_key text) returns void
language sql as $$
  insert into public.tournament_event_leaderboards as l
    (event_slug, phase_key, user_id, rank, score, matches_won, matches_played)
  select p_event_slug, p_phase_key, user_id, dense_rank() over (order by points desc), points, won, played
  from (
    select p.user_id, count(*) filter (where m.winner_pair = p.side) as won, count(*) as played,
      sum(case when m.winner_pair = p.side then 3 else 1 end
        + case when m.phase_key = 'final' and m.round_index = 1 and m.match_index = 0
          then case when m.winner_pair = p.side then 3 else 2 end else 0 end) as points
    from public.tournament_event_matches m cross join lateral (values
      ('p1', m.p1_user_id), ('p1', m.p1_partner_user_id), ('p2', m.p2_user_id), ('p2', m.p2_partner_user_id)
    ) as p (side, user_id)
    where m.event_slug = p_event_slug and m.phase_key = p_phase_key
      and m.status in ('completed', 'forfeited', 'bye') and p.user_id is not null
    group by p.user_id) results
  on conflict (event_slug, phase_key, user_id) do update set
    rank = excluded.rank, score = excluded.score,
    matches_won = excluded.matches_won, matches_played = excluded.matches_played
  where (l.rank, l.score, l.matches_won, l.matches_played)
    is distinct from (excluded.rank, excluded.score, excluded.matches_won, excluded.matches_played)
$$;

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

-- A side without players wins nothing: if all matches before it are decided, its players have deleted their accounts.
-- The other side then advances without playing.
create function private.forfeit_deserted_matches(p_event_slug text) returns void
language plpgsql as $$
declare
  v_match public.tournament_event_matches;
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
            when m.phase_key = 'final' then before.phase_key = 'cup'
            else before.phase_key = 'cup' and before.round_index = m.round_index - 1
              and before.match_index / 2 = m.match_index
          end)
    order by m.phase_key, m.round_index, m.match_index limit 1;
    exit when not found;
    perform private.decide_tournament_match(v_match.id,
      case when coalesce(v_match.p1_user_id, v_match.p1_partner_user_id) is null then 'p2' else 'p1' end,
      null, 'forfeited');
  end loop;
end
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

-- p_status is 'live' for the score of a running match, and 'completed' or 'forfeited' for a result. A result is final,
-- because the winners advance to their next match immediately.
create function public.server_tournament_result_v1(p_match_id text, p_winner_pair text, p_score jsonb default null,
  p_status text default 'completed')
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid := private.uuid_or_null(p_match_id);
  v_slug text := (select event_slug from tournament_event_matches where id = v_id);
  v_match tournament_event_matches;
begin
  if v_slug is null then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  -- Results of one event wait for each other here: standings and next matches are made from all of them.
  perform from tournament_event_brackets where event_slug = v_slug order by phase_key for update;
  if exists (select from tournament_event_brackets where event_slug = v_slug and status = 'cancelled') then
    return jsonb_build_object('ok', false, 'reason', 'cancelled');
  end if;
  perform private.forfeit_deserted_matches(v_slug);
  select * into v_match from tournament_event_matches where id = v_id;
  if v_match.status in ('completed', 'forfeited', 'bye') then
    if p_status is distinct from 'live' and p_winner_pair is distinct from v_match.winner_pair then
      return jsonb_build_object('ok', false, 'reason', 'match_already_decided', 'winner_pair', v_match.winner_pair);
    end if;
    return jsonb_build_object('ok', true, 'already', true);
  elsif coalesce(v_match.p1_user_id, v_match.p1_partner_user_id) is null
    or coalesce(v_match.p2_user_id, v_match.p2_partner_user_id) is null
  then
    return jsonb_build_object('ok', false, 'reason', 'pairs_missing');
  elsif p_status is null or p_status not in ('live', 'completed', 'forfeited')
    or p_status <> 'live' and (p_winner_pair is null or p_winner_pair not in ('p1', 'p2'))
  then
    return jsonb_build_object('ok', false, 'reason', 'invalid_result');
  end if;
  update tournament_event_brackets set status = 'live'
  where event_slug = v_slug and phase_key = v_match.phase_key;
  if p_status = 'live' then
    update tournament_event_matches set status = 'live', score_data = p_score where id = v_id;
  else
    perform private.decide_tournament_match(v_id, p_winner_pair, p_score, p_status);
    perform private.forfeit_deserted_matches(v_slug);
  end if;
  return jsonb_build_object('ok', true);
end
$$;

-- Pays the four pairs of the final. The prize pool is the one that pages have shown since the draw, even if players who
-- paid for it have deleted their accounts.
create function public.server_tournament_settle_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_pool bigint;
  v_prize record;
  v_paid integer := 0;
begin
  select coalesce(prize_pool, private.prize_pool(p_event_slug)) into v_pool from tournament_event_brackets
  where event_slug = p_event_slug and phase_key = 'final' and status = 'completed' for update;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_finished');
  end if;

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

-- After the end of the final: pays the prizes, or refunds the entry fees if the cup was not played. Waits up to one day
-- for the results of running matches and of a final whose pairs are known.
create function public.server_tournament_close_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_final tournament_events;
  v_answer jsonb;
  v_entry tournament_entries;
  v_refunded integer := 0;
begin
  select * into v_final from tournament_events where event_slug = p_event_slug and phase_key = 'final';
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  elsif app_now() <= v_final.ends_at then
    return jsonb_build_object('ok', false, 'reason', 'still_open');
  end if;
  perform server_tournament_seed_v1(p_event_slug);
  perform from tournament_event_brackets where event_slug = p_event_slug order by phase_key for update;
  if exists (select from tournament_event_brackets where event_slug = p_event_slug and closed_at is not null) then
    return jsonb_build_object('ok', true, 'already', true);
  end if;
  perform private.forfeit_deserted_matches(p_event_slug);
  if app_now() <= v_final.ends_at + interval '1 day'
    and exists (
      select from tournament_event_matches
      where event_slug = p_event_slug and (status = 'live'
        or status = 'scheduled' and phase_key = 'final'
          and coalesce(p1_user_id, p1_partner_user_id) is not null
          and coalesce(p2_user_id, p2_partner_user_id) is not null))
  then
    return jsonb_build_object('ok', false, 'reason', 'still_playing');
  end if;

  v_answer := server_tournament_settle_v1(p_event_slug);
  if not (v_answer ->> 'ok')::boolean then
    for v_entry in
      select * from tournament_entries where event_slug = p_event_slug and refunded_at is null order by user_id
    loop
      perform private.refund_tournament_entry(v_entry);
      v_refunded := v_refunded + 1;
    end loop;
    update tournament_event_brackets set status = 'cancelled' where event_slug = p_event_slug;
    v_answer := jsonb_build_object('ok', true, 'cancelled', true, 'refunded', v_refunded);
  end if;
  update tournament_event_brackets set closed_at = app_now() where event_slug = p_event_slug and phase_key = 'cup';
  return v_answer;
end
$$;

-- The caller's cups, each with the latest match of the caller's pair. `pairs` is the number of pairs in its round, and
-- `has_won` is null until the match is decided.
create function public.get_my_cups_v1()
  returns table (event_slug text, is_refunded boolean, phase_key text, round_index integer, match_index integer,
    pairs integer, match_status text, has_won boolean, partner_name text, prize_coins bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
begin
  return query
    select e.event_slug, e.refunded_at is not null, m.phase_key, m.round_index, m.match_index,
      (select 2 * count(*)::integer from tournament_event_matches r
        where r.event_slug = m.event_slug and r.phase_key = m.phase_key and r.round_index = m.round_index),
      m.status, m.winner_pair = m.side, p.display_name,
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

-- Visitors can follow a cup, but cannot read profiles, so they get the names of its players here.
create function public.get_cup_names_v1(p_event_slug text) returns table (auth_user_id uuid, display_name text)
language sql stable security definer set search_path = public, pg_temp as $$
  select p.auth_user_id, p.display_name from profiles p
  where p.auth_user_id in (
    select l.user_id from tournament_event_leaderboards l where l.event_slug = p_event_slug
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
