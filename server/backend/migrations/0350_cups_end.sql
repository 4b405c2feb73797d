-- Every cup ends: with prizes, or with the fees given back. Also one whose players have deleted their accounts.

-- Of the whole event, on the row of its cup: prizes or fees have been paid.
alter table public.tournament_event_brackets add column closed_at timestamptz;

-- As before, and in the order of bracket and prizes: who had nobody to play against has won that round, and the grand
-- final counts more than the match for third place.
create or replace function private.refresh_standings(p_event_slug text, p_phase_key text) returns void
language sql as $$
  insert into public.tournament_event_leaderboards as l
    (event_slug, phase_key, user_id, rank, score, matches_won, matches_played)
  select p_event_slug, p_phase_key, user_id, row_number() over (order by points desc, user_id), points, won, played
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

alter function public.server_tournament_seed_v1(text) set schema private;
create function public.server_tournament_seed_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_answer jsonb := private.server_tournament_seed_v1(p_event_slug);
begin
  if v_answer ? 'pairs' then
    perform private.refresh_standings(p_event_slug, 'cup');
  end if;
  return v_answer;
end
$$;

create function private.decide_tournament_match(
  p_match_id uuid, p_winner_pair text, p_score jsonb, p_status text
) returns void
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

-- A side without players is either still to be found, by the matches before, or its players are gone. Then the other
-- side goes on without playing.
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

-- As before, but deserted matches decide themselves, and a cancelled event stays cancelled.
create or replace function public.server_tournament_result_v1(
  p_match_id text, p_winner_pair text, p_score jsonb default null, p_status text default 'completed'
) returns jsonb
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

-- After the final's window: pays the prizes when the final was played, and gives every fee back when it was not. A match
-- that is still being played has a day to end.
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
    and exists (select from tournament_event_matches where event_slug = p_event_slug and status = 'live')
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

-- A founder can leave, too: the oldest member follows.
create or replace function public.leave_club_v1() returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
begin
  if v_user is null then
    return private.club_refusal('unauthenticated');
  end if;
  perform from profiles where auth_user_id = v_user for update;
  -- The club is held too, so that nobody joins while its last member leaves.
  perform from clubs where id = (select club_id from club_memberships where auth_user_id = v_user) for update;
  delete from club_memberships where auth_user_id = v_user;
  if not found then
    return private.club_refusal('not_in_a_club');
  end if;
  return jsonb_build_object('ok', true);
end
$$;
