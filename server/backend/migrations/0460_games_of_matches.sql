-- Which game a paid match was: `match_results.game` is 'kestani29' for one of 29 and 'velmora304' for every other.
-- Whoever counts matches of one game asks this column; the lists of 29 do not know a match whose record was never opened.

alter table public.match_results add column game text not null default 'velmora304'
  check (game in ('velmora304', 'kestani29'));

-- A page that got no record of a match of 29 pays it under an id of its own, 'k29-' and a UUID.
create function private.note_game_of_match() returns trigger language plpgsql as $$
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

update public.match_results r set game = 'kestani29'
where exists (select from public.kestani29_matches k where k.id = private.uuid_or_null(r.match_id));

-- As before, but it takes the ids of 29, too.
create or replace function private.judge_match(
  p_user uuid, p_match_id text, p_mode text, p_outcome text, p_match_type text, p_hands numeric,
  out outcome text, out hands integer, out refusal text
)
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

-- As before, but matches of 29 touch neither the figures nor the rating of 304; 29 has its own.
create or replace function public.record_player_stats_v1(
  p_match_id text, p_outcome text default null, p_hands_played integer default 0,
  p_card_points_for integer default 0, p_card_points_against integer default 0
) returns table (match_id text, already_recorded boolean, games_played integer, games_won integer, games_lost integer)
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
      values (v_user, 1, (v_match.outcome = 'win')::integer, (v_match.outcome = 'loss')::integer, v_match.hands_played)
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

update public.player_stats s set
  games_played = c.played, games_won = c.won, games_lost = c.played - c.won, hands_played = c.hands
from (
  select p.user_id, count(r.match_id) as played, count(r.match_id) filter (where r.outcome = 'win') as won,
    coalesce(sum(r.hands_played), 0) as hands
  from public.player_stats p
    left join public.match_results r on r.user_id = p.user_id and r.game = 'velmora304'
      and r.stats_at is not null and r.outcome <> 'draw'
  group by p.user_id
) c
where c.user_id = s.user_id and exists (
  select from public.match_results r where r.user_id = s.user_id and r.game = 'kestani29');

-- As before, with the hands, and with the figures of 29 beside those of 304.
create or replace function public.get_public_profile_v1(p_target_user_id text) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform private.require_user();
  return (
    select jsonb_build_object(
      'auth_user_id', p.auth_user_id,
      'display_name', p.display_name,
      'avatar_url', case when p.avatar_moderation_status = 'approved' then p.avatar_url end,
      'updated_at', p.updated_at,
      'profile_level', b.xp / 500 + 1,
      'xp_total', b.xp,
      'games_played', coalesce(s.games_played, 0),
      'games_won', coalesce(s.games_won, 0),
      'games_lost', coalesce(s.games_lost, 0),
      'hands_played', coalesce(s.hands_played, 0),
      'kestani29', jsonb_build_object(
        'games_played', coalesce(k.total_matches, 0),
        'games_won', coalesce(k.total_wins, 0),
        'hands_played', coalesce(k.total_hands_played, 0)),
      'coins_balance', b.coins)
    from profiles p
      cross join lateral private.balances(p.auth_user_id) b
      left join player_stats s on s.user_id = p.auth_user_id
      left join kestani29_user_stats k on k.user_id = p.auth_user_id
    where p.auth_user_id = private.uuid_or_null(p_target_user_id));
end
$$;
