-- A player's own matches by game, for the devices that have not seen them. Others read of 304 alone, as before 0460.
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
      'coins_balance', b.coins)
    from profiles p
      cross join lateral private.balances(p.auth_user_id) b
      left join player_stats s on s.user_id = p.auth_user_id
    where p.auth_user_id = private.uuid_or_null(p_target_user_id));
end
$$;

create function public.get_my_career_v1() returns table (
  game text, matches_played integer, matches_won integer, hands_played integer
)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query
    select 'velmora304', s.games_played, s.games_won, s.hands_played from player_stats s where s.user_id = v_user
    union all
    select 'kestani29', k.total_matches, k.total_wins, k.total_hands_played
    from kestani29_user_stats k where k.user_id = v_user;
end
$$;

revoke all on function public.get_my_career_v1() from public;
grant execute on function public.get_my_career_v1() to anon, authenticated;
