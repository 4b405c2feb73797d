-- Whoever lost the line in the last moments of a match at a private table never saw its end, and so never asked for the
-- reward. The game server names the seats whose people had not left for good; their pages ask here once they are back.
alter table public.room_match_seats add column stayed boolean not null default false;

create or replace function public.server_match_end_v1(p_room_id text, p_result jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_abandoned boolean := coalesce((p_result ->> 'abandoned')::boolean, false);
begin
  update room_matches set
    finished_at = app_now(),
    penalty_active = false,
    abandoned = v_abandoned,
    hands_played = coalesce((p_result ->> 'hands_played')::integer, 0),
    winner_team = p_result ->> 'winner_team',
    lifelines_a = (p_result ->> 'lifelines_a')::integer,
    lifelines_b = (p_result ->> 'lifelines_b')::integer
  where room_id = p_room_id and finished_at is null;
  if found then
    update rooms set status = case when v_abandoned then 'abandoned' else 'closed' end where id = p_room_id;
    update room_match_seats set stayed = true where room_id = p_room_id and p_result -> 'stayed' ? seat_id;
  elsif not exists (select from room_matches where room_id = p_room_id) then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  return jsonb_build_object('ok', true);
end
$$;

-- The player's matches at private tables that nobody has claimed yet, the newest first. Those beyond the forty that a day
-- pays are no longer waiting for anything.
create function public.get_my_unclaimed_matches_v1()
  returns table (match_id text, seat_id text, hands_played integer, lifelines_a integer, lifelines_b integer)
language plpgsql stable security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
begin
  return query
    select m.room_id, s.seat_id, m.hands_played, m.lifelines_a, m.lifelines_b
    from room_match_seats s join room_matches m on m.room_id = s.room_id,
      date_trunc('day', m.finished_at, 'UTC') as day
    where s.user_id = v_user and s.stayed and not m.abandoned and m.hands_played > 0
      and m.finished_at > app_now() - interval '30 days'
      and not exists (select from match_results r where r.user_id = v_user and r.match_id = m.room_id)
      and 40 > (
        select count(*) from match_results r
        where r.user_id = v_user and r.mode = 'private' and r.awarded_at >= day and r.awarded_at < day + interval '1 day')
    order by m.finished_at desc limit 5;
end
$$;
grant execute on function public.get_my_unclaimed_matches_v1 to anon, authenticated;
