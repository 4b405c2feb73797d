-- The current season. The first call after its end starts the next one.
create function private.current_season() returns ranked_seasons
language plpgsql set TimeZone = 'UTC' as $$
declare
  v_now timestamptz := public.app_now();
  v_season public.ranked_seasons;
  v_start timestamptz;
  v_number integer;
begin
  select * into v_season from public.ranked_seasons where is_active;
  if v_season.ends_at > v_now then
    return v_season;
  end if;
  perform pg_advisory_xact_lock(hashtext('ranked_seasons'));
  select * into v_season from public.ranked_seasons where is_active;
  if v_season.ends_at > v_now then
    return v_season;
  end if;
  v_start := coalesce(v_season.ends_at, private.utc_midnight(private.today()));
  v_start := v_start + interval '90 days'
    * floor(extract(epoch from v_now - v_start) / extract(epoch from interval '90 days'));
  select count(*) + 1 into v_number from public.ranked_seasons;
  update public.ranked_seasons set is_active = false where is_active;
  insert into public.ranked_seasons (slug, display_name, starts_at, ends_at, is_active)
  values ('season-' || v_number, 'Season ' || v_number, v_start, v_start + interval '90 days', true)
  returning * into v_season;
  return v_season;
end
$$;

create function private.rate_match(p_user uuid, p_won boolean) returns void
language sql as $$
  insert into public.ranked_ratings as r (season_id, user_id, rating, rating_peak, games_played, games_won)
  values ((private.current_season()).id, p_user,
    case when p_won then 1020 else 985 end, case when p_won then 1020 else 1000 end, 1, p_won::integer)
  on conflict (season_id, user_id) do update set
    rating = greatest(0, r.rating + case when p_won then 20 else -15 end),
    rating_peak = greatest(r.rating_peak, r.rating + case when p_won then 20 else 0 end),
    games_played = r.games_played + 1,
    games_won = r.games_won + p_won::integer,
    updated_at = public.app_now()
$$;

create function public.get_active_ranked_season_v1() returns jsonb
language sql security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('ok', true, 'season', to_jsonb(s)) from private.current_season() s
$$;
grant execute on function public.get_active_ranked_season_v1 to anon, authenticated;

create function public.get_my_rank_v1() returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_season uuid;
  v_mine ranked_ratings;
begin
  if v_user is null then
    return jsonb_build_object('ok', false, 'error', 'unauthenticated', 'rank', null);
  end if;
  v_season := (private.current_season()).id;
  select * into v_mine from ranked_ratings where season_id = v_season and user_id = v_user;
  return jsonb_build_object('ok', true, 'rank', case when v_mine.user_id is not null then jsonb_build_object(
    'rating', v_mine.rating,
    'rating_peak', v_mine.rating_peak,
    'games_played', v_mine.games_played,
    'games_won', v_mine.games_won,
    -- Players with a higher rating, plus those with the same rating who are ranked before this player. A single
    -- comparison of all columns could not use the index, because it sorts some up and some down.
    'rank', 1 + (
      select count(*) from ranked_ratings r where r.season_id = v_season and r.rating > v_mine.rating
    ) + (
      select count(*) from ranked_ratings r
      where r.season_id = v_season and r.rating = v_mine.rating
        and (-r.games_won, r.updated_at, r.user_id) < (-v_mine.games_won, v_mine.updated_at, v_mine.user_id)),
    'total_ranked', (select count(*) from ranked_ratings r where r.season_id = v_season)) end);
end
$$;
grant execute on function public.get_my_rank_v1 to anon, authenticated;

create function public.get_ranked_leaderboard_v1(p_limit integer default 100)
  returns table (user_id uuid, display_name text, avatar_url text, rating integer, rating_peak integer,
    games_played integer, games_won integer, rank bigint)
language sql security definer set search_path = public, pg_temp as $$
  select r.user_id, p.display_name, case when p.avatar_moderation_status = 'approved' then p.avatar_url end,
    r.rating, r.rating_peak, r.games_played, r.games_won,
    row_number() over (order by r.rating desc, r.games_won desc, r.updated_at, r.user_id)
  from ranked_ratings r join profiles p on p.auth_user_id = r.user_id
  where r.season_id = (select id from private.current_season())
  order by r.rating desc, r.games_won desc, r.updated_at, r.user_id
  limit least(greatest(coalesce(p_limit, 100), 1), 200)
$$;
grant execute on function public.get_ranked_leaderboard_v1 to anon, authenticated;
