-- Private tables. The game server runs them; these rows say who hosts, who sat where and how it ended.

-- A code is used once and never again: rooms keeps every one, and so a room names exactly one match.
create table public.rooms (
  id text primary key check (id = room_code),
  room_code text not null unique check (room_code ~ '^[A-Z0-9]{6}$'),
  status text not null default 'lobby' check (status in ('lobby', 'playing', 'closed', 'abandoned')),
  host_profile_id uuid references public.profiles on delete set null,
  visibility text not null default 'private' check (visibility = 'private'),
  max_players integer not null default 4 check (max_players between 1 and 4),
  ruleset_version text not null default 'VELMORA_304_STANDARD_V1',
  opened_at timestamptz,
  created_at timestamptz not null default app_now()
);
create index on public.rooms (host_profile_id);

create table public.room_players (
  room_id text not null references public.rooms on delete cascade,
  seat_id text not null check (seat_id in ('P1', 'P2', 'P3', 'P4')),
  profile_id uuid not null references public.profiles on delete cascade,
  display_name text not null,
  team_id text not null check (team_id = case when seat_id in ('P1', 'P3') then 'A' else 'B' end),
  role text not null default 'player' check (role in ('host', 'player')),
  ready boolean not null default false,
  connected boolean not null default true,
  avatar_url text,
  left_at timestamptz,
  last_seen_at timestamptz
);
create unique index one_player_a_seat on public.room_players (room_id, seat_id) where left_at is null;
create index on public.room_players (profile_id);

create table public.room_matches (
  room_id text primary key references public.rooms on delete cascade,
  started_at timestamptz not null default app_now(),
  finished_at timestamptz,
  abandoned boolean not null default false,
  penalty_active boolean not null default false,
  hands_played integer not null default 0,
  winner_team text check (winner_team in ('A', 'B')),
  lifelines_a integer,
  lifelines_b integer
);

create table public.room_match_seats (
  room_id text not null references public.room_matches on delete cascade,
  seat_id text not null check (seat_id in ('P1', 'P2', 'P3', 'P4')),
  -- The match stays on record for the others when one of them deletes the account.
  user_id uuid references auth.users on delete set null,
  is_bot boolean not null default false,
  primary key (room_id, seat_id)
);
create index on public.room_match_seats (user_id);

alter table public.rooms enable row level security;
alter table public.room_players enable row level security;
alter table public.room_matches enable row level security;
alter table public.room_match_seats enable row level security;

-- Asked by the row rules below; it looks past them, since a rule may not read its own table.
create function private.hosts_room(p_room_id text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (
    select from rooms r join profiles p on p.id = r.host_profile_id
    where r.id = p_room_id and p.auth_user_id = auth.uid())
$$;

create function private.sits_in_room(p_room_id text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (
    select from room_players s join profiles p on p.id = s.profile_id
    where s.room_id = p_room_id and p.auth_user_id = auth.uid())
$$;

create function private.room_is_in_lobby(p_room_id text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from rooms where id = p_room_id and status = 'lobby')
$$;

create function private.my_profile() returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select id from profiles where auth_user_id = auth.uid()
$$;

grant execute on function
  private.hosts_room(text), private.sits_in_room(text), private.room_is_in_lobby(text), private.my_profile()
to authenticated;

grant select on public.rooms, public.room_players to authenticated;
grant insert (id, room_code, status, host_profile_id, visibility, max_players, ruleset_version)
  on public.rooms to authenticated;
grant insert on public.room_players to authenticated;
grant update (ready, connected, left_at, last_seen_at) on public.room_players to authenticated;

-- The host is compared directly, because a freshly inserted room must be readable before the statement ends.
create policy "players see rooms they host or sit in" on public.rooms for select to authenticated
  using (host_profile_id = (select private.my_profile()) or private.sits_in_room(id));
create policy "a player opens a room as its host" on public.rooms for insert to authenticated
  with check (host_profile_id = (select private.my_profile()) and status = 'lobby');

create policy "players see the seats of their rooms" on public.room_players for select to authenticated
  using (profile_id = (select private.my_profile()) or private.hosts_room(room_id) or private.sits_in_room(room_id));
create policy "a player takes a seat before the match" on public.room_players for insert to authenticated
  with check (
    profile_id = (select private.my_profile())
    and private.room_is_in_lobby(room_id)
    and (role = 'player' or private.hosts_room(room_id)));
create policy "a player changes the own seat" on public.room_players for update to authenticated
  using (profile_id = (select private.my_profile())) with check (profile_id = (select private.my_profile()));

-- What the game server reports. Every answer is an object with "ok".

create function public.server_room_open_v1(p_room_id text, p_host_user_id uuid default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  insert into rooms (id, room_code, host_profile_id, opened_at)
  values (p_room_id, p_room_id, (select id from profiles where auth_user_id = p_host_user_id), app_now())
  on conflict do nothing;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'taken');
  end if;
  return jsonb_build_object('ok', true);
end
$$;

create function public.server_room_claim_v1(p_room_id text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_host uuid;
begin
  update rooms set opened_at = app_now()
  where id = p_room_id and status = 'lobby' and opened_at is null and created_at > app_now() - interval '10 minutes'
  returning host_profile_id into v_host;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  return jsonb_build_object('ok', true,
    'host_user_id', (select auth_user_id from profiles where id = v_host));
end
$$;

-- p_seats: [{"seat_id": "P1", "user_id": "…" or null for a guest or a computer player, "is_bot": false}, …]
create function public.server_match_start_v1(p_room_id text, p_seats jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform from rooms where id = p_room_id and status in ('lobby', 'playing') for update;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  update rooms set status = 'playing' where id = p_room_id;
  insert into room_matches (room_id) values (p_room_id) on conflict do nothing;
  insert into room_match_seats (room_id, seat_id, user_id, is_bot)
  select p_room_id, s.seat_id, u.id, coalesce(s.is_bot, false)
  from jsonb_to_recordset(p_seats) as s (seat_id text, user_id uuid, is_bot boolean)
    left join auth.users u on u.id = s.user_id
  on conflict do nothing;
  return jsonb_build_object('ok', true);
end
$$;

create function public.server_match_phase_v1(p_room_id text, p_penalty_active boolean) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update room_matches set penalty_active = p_penalty_active where room_id = p_room_id and finished_at is null;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_running');
  end if;
  return jsonb_build_object('ok', true);
end
$$;

create function public.server_match_end_v1(p_room_id text, p_result jsonb) returns jsonb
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
  elsif not exists (select from room_matches where room_id = p_room_id) then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  return jsonb_build_object('ok', true);
end
$$;

create function public.server_room_close_v1(p_room_id text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update rooms set status = 'closed' where id = p_room_id and status = 'lobby';
  if not found and not exists (select from rooms where id = p_room_id and status = 'closed') then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  return jsonb_build_object('ok', true);
end
$$;

-- Tables live in the game server's memory. Once it has started anew, the matches it was running are over,
-- and nobody may be charged for leaving them.
create function public.server_rooms_lost_v1() returns jsonb
language sql security definer set search_path = public, pg_temp as $$
  with lost as (
    update room_matches set finished_at = app_now(), abandoned = true, penalty_active = false
    where finished_at is null
  ), ended as (
    update rooms set status = case status when 'playing' then 'abandoned' else 'closed' end
    where status = 'playing' or (status = 'lobby' and opened_at is not null)
    returning id
  )
  select jsonb_build_object('ok', true, 'rooms', count(*)) from ended
$$;

-- Figures that the table shows.

create function private.team_of(p_seat_id text) returns text
language sql immutable as $$ select case when p_seat_id in ('P1', 'P3') then 'A' else 'B' end $$;

create function public.get_seat_head_to_head_v1(p_room_id text, p_seat_id text) returns table (
  my_wins bigint, opponent_wins bigint, total bigint
)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_other uuid;
begin
  select theirs.user_id into v_other
  from room_match_seats mine join room_match_seats theirs using (room_id)
  where mine.room_id = p_room_id and mine.user_id = v_user
    and theirs.seat_id = p_seat_id and theirs.user_id <> v_user and not theirs.is_bot;
  if v_other is null then
    return;
  end if;
  return query
    select count(*) filter (where m.winner_team = private.team_of(mine.seat_id)),
      count(*) filter (where m.winner_team = private.team_of(theirs.seat_id)),
      count(*)
    from room_match_seats mine
      join room_match_seats theirs on theirs.room_id = mine.room_id and theirs.user_id = v_other
      join room_matches m on m.room_id = mine.room_id
    where mine.user_id = v_user
      and private.team_of(mine.seat_id) <> private.team_of(theirs.seat_id)
      and not m.abandoned
      and m.finished_at > app_now() - interval '30 days';
end
$$;

-- Nobody can join a table as a spectator yet.
create function public.get_spectator_count_v1(p_room_id text) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform private.require_user();
  return 0;
end
$$;

grant execute on function
  public.get_seat_head_to_head_v1(text, text), public.get_spectator_count_v1(text)
to anon, authenticated;
