create function public.kestani29_open_match_v1(p_mode text, p_seed integer, p_client_version text default null,
  p_client_build text default null)
  returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_id uuid;
begin
  if p_mode is distinct from 'quick_match' or p_seed is null or p_seed not between 0 and 999999999 then
    raise exception 'This match cannot be opened.' using errcode = '22023';
  end if;
  insert into kestani29_matches (user_id, match_mode, seed, client_version, client_build)
  values (v_user, p_mode, p_seed, left(p_client_version, 100), left(p_client_build, 100))
  returning id into v_id;
  -- Each page view opens a match, so most open matches are never finished.
  delete from kestani29_matches where user_id = v_user and finished_at is null and id not in (
    select id from kestani29_matches where user_id = v_user and finished_at is null
    order by created_at desc, id = v_id desc limit 50);
  return v_id;
end
$$;
grant execute on function public.kestani29_open_match_v1 to anon, authenticated;

create function public.kestani29_close_match_v1(p_match_id text, p_winner_team text, p_hands_played integer,
  p_match_points_a integer, p_match_points_b integer)
  returns void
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
  -- Matches that end at the same time wait for each other here.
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
    -- The higher the rating, the less a win adds and the more a defeat costs. It therefore settles at a value that
    -- depends on the share of matches won, not on their number.
    rating_mu = least(50, greatest(0, rating_mu
      + 0.3 * rating_sigma * (v_won::integer - 1 / (1 + exp((25 - rating_mu) / 17))))),
    -- Pages show rating_mu - 3 * rating_sigma. If a defeat reduced rating_sigma, it could raise the shown rating.
    rating_sigma = case when v_won then greatest(1, 0.9 * rating_sigma) else rating_sigma end,
    updated_at = app_now()
  where user_id = v_user;
end
$$;
grant execute on function public.kestani29_close_match_v1 to anon, authenticated;

-- Stores how many hands a device has counted, so that the level is the same on all devices of the player.
create function public.kestani29_count_hands_v1(p_hands integer)
  returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  if p_hands is null or p_hands not between 1 and 1000000 then
    raise exception 'This number is not valid.' using errcode = '22023';
  end if;
  insert into kestani29_user_stats as s (user_id, hands_on_device) values (v_user, p_hands)
  on conflict (user_id) do update set hands_on_device = greatest(s.hands_on_device, excluded.hands_on_device);
end
$$;
grant execute on function public.kestani29_count_hands_v1 to anon, authenticated;

create function public.kestani29_leaderboard_top_v1(p_limit integer default 10)
  returns table (rank bigint, user_id uuid, display_name text, total_wins integer, total_matches integer)
-- Starting parallel workers would take longer than the query.
language sql stable security definer set search_path = public, pg_temp set max_parallel_workers_per_gather = 0 as $$
  select row_number() over (order by s.total_wins desc, s.total_matches, s.updated_at, s.user_id),
    s.user_id, coalesce(p.display_name, 'Player'), s.total_wins, s.total_matches
  from kestani29_user_stats s left join profiles p on p.auth_user_id = s.user_id
  where s.total_matches > 0
  order by s.total_wins desc, s.total_matches, s.updated_at, s.user_id
  limit least(greatest(coalesce(p_limit, 10), 1), 100)
$$;
grant execute on function public.kestani29_leaderboard_top_v1 to anon, authenticated;

grant select on public.kestani29_matches to anon, authenticated;
create policy "a player sees the own matches" on public.kestani29_matches for select to authenticated
  using (user_id = (select auth.uid()));
create trigger limit_daily_rows before insert on public.kestani29_matches
  for each row execute function private.limit_daily_rows();

grant select on public.kestani29_user_stats to anon, authenticated;
create policy "a player sees the own figures" on public.kestani29_user_stats for select to authenticated
  using (user_id = (select auth.uid()));
