-- A match of 29 takes a thousand hands at most, as matches of 304 do. One with two thousand million of them filled its
-- player's sum, and none of their later matches could be closed any more.
create or replace function public.kestani29_close_match_v1(
  p_match_id text, p_winner_team text, p_hands_played integer, p_match_points_a integer, p_match_points_b integer
) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_id uuid := private.uuid_or_null(p_match_id);
  v_won boolean := p_winner_team = 'A';
begin
  if p_winner_team is null or p_winner_team not in ('A', 'B')
    or p_hands_played is null or p_hands_played not between 1 and 1000
    or p_match_points_a is null or p_match_points_a not between 0 and 10
    or p_match_points_b is null or p_match_points_b not between 0 and 10
  then
    raise exception 'This result is not valid.' using errcode = '22023';
  end if;
  update kestani29_matches set
    finished_at = app_now(),
    winner_team = p_winner_team,
    total_hands_played = p_hands_played,
    final_match_points_a = p_match_points_a,
    final_match_points_b = p_match_points_b
  where id = v_id and user_id = v_user and finished_at is null;
  if not found then
    if exists (select from kestani29_matches where id = v_id and user_id = v_user) then
      return;
    end if;
    raise exception 'This is not one of your matches.' using errcode = '42501';
  end if;
  insert into kestani29_user_stats (user_id) values (v_user) on conflict do nothing;
  -- The row is held: matches that end at the same time are counted one after another.
  perform from kestani29_user_stats where user_id = v_user for update;
  if 40 < (
    select count(*) from kestani29_matches
    where user_id = v_user and finished_at >= private.utc_midnight(private.today()))
  then
    return;
  end if;
  update kestani29_user_stats set
    total_matches = total_matches + 1,
    total_wins = total_wins + v_won::integer,
    total_hands_played = total_hands_played + p_hands_played,
    rating_mu = least(50, greatest(0, rating_mu
      + case when v_won then 0.15 * rating_sigma + 0.2 else -0.15 * rating_sigma end)),
    rating_sigma = greatest(1, 0.95 * rating_sigma),
    updated_at = app_now()
  where user_id = v_user;
end
$$;

-- The payment of such a match took its hands over, and filled the sum of the player's career as well.
with endless as (
  update public.kestani29_matches set total_hands_played = 1000 where total_hands_played > 1000 returning user_id
)
update public.kestani29_user_stats s set total_hands_played = (
  select sum(least(total_hands_played, 1000)) from public.kestani29_matches m
  where m.user_id = s.user_id and finished_at is not null)
where user_id in (select user_id from endless);

with endless as (
  update public.match_results set hands_played = 1000 where hands_played > 1000 returning user_id
)
update public.player_stats s set hands_played = (
  select coalesce(sum(least(hands_played, 1000)), 0) from public.match_results r
  where r.user_id = s.user_id and stats_at is not null and outcome <> 'draw')
where user_id in (select user_id from endless);
