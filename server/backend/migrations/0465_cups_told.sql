-- Cups seed by matches of 304 alone, tell what they really pay, and each player how far they have come.

-- As before, but only matches of 304 count for the standings.
create or replace function private.server_tournament_seed_v1(p_event_slug text) returns jsonb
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
  return jsonb_build_object('ok', true, 'pairs', v_pairs, 'cup_rounds', v_rounds);
end
$$;

-- Known from the draw on, when nobody can enter any more; null while it is only projected.
alter table public.tournament_event_brackets add column prize_pool bigint;

create function private.prize_pool(p_event_slug text) returns bigint
language sql stable as $$
  select coalesce(e.guaranteed_pool, (
    select coalesce(sum(coins_paid), 0) * 95 / 100 from public.tournament_entries
    where event_slug = p_event_slug and refunded_at is null))
  from public.tournament_events e where e.event_slug = p_event_slug and e.phase_key = 'final'
$$;

update public.tournament_event_brackets set prize_pool = private.prize_pool(event_slug) where status <> 'cancelled';

create or replace function public.server_tournament_seed_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_answer jsonb := private.server_tournament_seed_v1(p_event_slug);
begin
  if v_answer ? 'pairs' then
    perform private.refresh_standings(p_event_slug, 'cup');
    update tournament_event_brackets set prize_pool = private.prize_pool(p_event_slug) where event_slug = p_event_slug;
  end if;
  return v_answer;
end
$$;

-- What the signed-in player has entered, and the last match that their pair has in each cup. `pairs` are those that play
-- in that round; `has_won` is null until the match is decided.
create function public.get_my_cups_v1() returns table (
  event_slug text, is_refunded boolean, phase_key text, round_index integer, match_index integer, pairs integer,
  match_status text, has_won boolean, partner_name text, prize_coins bigint
)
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
grant execute on function public.get_my_cups_v1() to anon, authenticated;
