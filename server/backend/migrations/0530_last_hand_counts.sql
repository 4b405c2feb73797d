-- Counts a paid match once; outcome and hands come from the payment, not from the page. A match on the device is paid by
-- the hands before its last one, which the player has played as well.
-- Matches of 29 touch neither the figures nor the rating of 304; 29 has its own.
create or replace function public.record_player_stats_v1(p_match_id text, p_outcome text default null,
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

update public.player_stats s set hands_played = s.hands_played + counted.matches
from (
  select user_id, count(*) as matches from public.match_results
  where stats_at is not null and mode in ('quickplay', 'pro') and outcome <> 'draw' and game = 'velmora304'
  group by user_id
) as counted
where counted.user_id = s.user_id;
