-- Matches of 29: opened and closed by the player's device, and the figures counted from them.

create table public.kestani29_matches (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  created_at timestamptz not null default app_now(),
  finished_at timestamptz,
  match_mode text not null,
  seed integer not null,
  client_version text,
  client_build text,
  -- The player is always team A.
  winner_team text check (winner_team in ('A', 'B')),
  total_hands_played integer,
  final_match_points_a integer,
  final_match_points_b integer
);
create index on public.kestani29_matches (user_id, created_at desc);

create table public.kestani29_user_stats (
  user_id uuid primary key references auth.users on delete cascade,
  total_matches integer not null default 0,
  total_wins integer not null default 0,
  total_hands_played integer not null default 0,
  rating_mu double precision not null default 25,
  rating_sigma double precision not null default 25.0 / 3,
  updated_at timestamptz not null default app_now()
);
create index on public.kestani29_user_stats (total_wins desc, total_matches, updated_at, user_id);

alter table public.kestani29_matches enable row level security;
alter table public.kestani29_user_stats enable row level security;
-- Visitors may ask, and get no rows.
grant select on public.kestani29_matches, public.kestani29_user_stats to anon, authenticated;
create policy "a player sees the own matches" on public.kestani29_matches for select to authenticated
  using (user_id = (select auth.uid()));
create policy "a player sees the own figures" on public.kestani29_user_stats for select to authenticated
  using (user_id = (select auth.uid()));

create function public.kestani29_open_match_v1(
  p_mode text, p_seed integer, p_client_version text default null, p_client_build text default null
) returns text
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
  return v_id;
end
$$;

create function public.kestani29_close_match_v1(
  p_match_id text, p_winner_team text, p_hands_played integer, p_match_points_a integer, p_match_points_b integer
) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_id uuid := private.uuid_or_null(p_match_id);
  v_won boolean := p_winner_team = 'A';
begin
  if p_winner_team is null or p_winner_team not in ('A', 'B') or coalesce(p_hands_played, 0) < 1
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

create function public.kestani29_leaderboard_top_v1(p_limit integer default 10) returns table (
  rank bigint, user_id uuid, display_name text, total_wins integer, total_matches integer
)
language sql stable security definer set search_path = public, pg_temp as $$
  select row_number() over (order by s.total_wins desc, s.total_matches, s.updated_at, s.user_id),
    s.user_id, coalesce(p.display_name, 'Player'), s.total_wins, s.total_matches
  from kestani29_user_stats s left join profiles p on p.auth_user_id = s.user_id
  where s.total_matches > 0
  order by s.total_wins desc, s.total_matches, s.updated_at, s.user_id
  limit least(greatest(coalesce(p_limit, 10), 1), 100)
$$;

grant execute on function
  public.kestani29_open_match_v1(text, integer, text, text),
  public.kestani29_close_match_v1(text, text, integer, integer, integer),
  public.kestani29_leaderboard_top_v1(integer)
to anon, authenticated;
