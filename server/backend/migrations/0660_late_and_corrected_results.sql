-- A final whose result was entered minutes after its window cancelled the whole cup, and a corrected result was answered
-- like a repeated one, though it changed nothing.

-- After the final's window: pays the prizes when the final was played, and gives every fee back when it was not. A match
-- that is still being played, and a final whose pairs are known, have a day until their result is entered.
create or replace function public.server_tournament_close_v1(p_event_slug text) returns jsonb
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

-- p_status 'live' shows a running match and its score; 'completed' and 'forfeited' decide it, once: the winner has gone on
-- to the next match since. Deserted matches decide themselves, and a cancelled event stays cancelled.
create or replace function public.server_tournament_result_v1(p_match_id text, p_winner_pair text,
  p_score jsonb default null, p_status text default 'completed')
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
