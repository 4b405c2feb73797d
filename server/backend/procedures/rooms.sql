-- The policies below call the following functions, because a policy cannot read its own table.
create function private.hosts_room(p_room_id text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (
    select from rooms r join profiles p on p.id = r.host_profile_id
    where r.id = p_room_id and p.auth_user_id = auth.uid())
$$;
grant execute on function private.hosts_room to authenticated;

-- False for rooms of the game server, which assigns the seats itself.
create function private.room_is_in_lobby(p_room_id text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from rooms where id = p_room_id and status = 'lobby' and opened_at is null)
$$;
grant execute on function private.room_is_in_lobby to authenticated;

create function private.rooms_sat_in() returns setof text
language sql stable security definer set search_path = public, pg_temp as $$
  select room_id from room_players where profile_id = private.my_profile()
$$;
grant execute on function private.rooms_sat_in to authenticated;

create function private.rooms_hosted() returns setof text
language sql stable security definer set search_path = public, pg_temp as $$
  select id from rooms where host_profile_id = private.my_profile()
$$;
grant execute on function private.rooms_hosted to authenticated;

create function private.guard_room_code() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if auth.uid() is null or new.host_profile_id is distinct from private.my_profile() then
    return new;
  end if;
  -- Simultaneous requests of the same player wait for each other here.
  perform from profiles where id = new.host_profile_id for no key update;
  if 20 <= (
    select count(*) from rooms where host_profile_id = new.host_profile_id and created_at > app_now() - interval '1 hour')
  then
    raise exception 'You have opened many tables. Please wait a little.' using errcode = '23514';
  elsif exists (
    select from rooms where host_profile_id = new.host_profile_id and xmin = pg_current_xact_id()::xid)
  then
    -- Two rows with the same code would fail, and not count, unless people are playing there.
    raise exception 'One request opens one table.' using errcode = '23514';
  end if;
  -- An error would reveal that people are playing there. The host reads the code from the inserted row. New codes have
  -- the characters of ROOM_CODE_ALPHABET.
  while exists (select from rooms where id = new.id and opened_at is not null and status in ('lobby', 'playing')) loop
    new.id := (
      select string_agg(substr('ABCDEFGHJKMNPQRSTUVWXYZ23456789', 1 + floor(31 * private.secure_random())::integer, 1), '')
      from generate_series(1, 6));
    new.room_code := new.id;
  end loop;
  return new;
end
$$;

create trigger guard_room_code before insert on public.rooms
  for each row execute function private.guard_room_code();

-- Includes players who have left.
create function private.limit_room_seats() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Simultaneous requests for the same table wait for each other here.
  perform from rooms where id = new.room_id for no key update;
  if 50 <= (select count(*) from room_players where room_id = new.room_id) then
    raise exception 'This table has had too many players.' using errcode = '23514';
  end if;
  return new;
end
$$;

create trigger limit_room_seats before insert on public.room_players
  for each row execute function private.limit_room_seats();

-- Everybody at the table can see the photo of a seat. It is therefore always copied from the player's profile.
create function private.copy_photo_to_seat() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.avatar_url := (select avatar_url from profiles where id = new.profile_id);
  return new;
end
$$;

create trigger copy_photo_to_seat before insert on public.room_players
  for each row execute function private.copy_photo_to_seat();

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
    update room_match_seats set stayed = true where room_id = p_room_id and p_result -> 'stayed' ? seat_id;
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

-- Called by a game server when it stops and when it starts. p_kept contains the rooms that it has saved, p_lost those
-- that it has lost; all others may belong to another game server. Rooms whose server never returns end after one day.
-- Players get the coins back that they paid for leaving a lost room, or for leaving a saved one while the server was
-- not running.
create function public.server_rooms_lost_v1(p_kept jsonb default '[]', p_silent_seconds double precision default 0,
  p_lost jsonb default '[]')
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_kept text[] := array(select jsonb_array_elements_text(p_kept));
  v_silent_since timestamptz := app_now() - p_silent_seconds * interval '1 second';
  v_rooms text[];
  v_lost text[];
  v_paid record;
begin
  update room_matches set penalty_active = false where penalty_active and room_id = any (v_kept);

  with ended as (
    update rooms set status = case status when 'playing' then 'abandoned' else 'closed' end
    where (status = 'playing' or status = 'lobby' and opened_at is not null) and id <> all (v_kept)
      and (id in (select jsonb_array_elements_text(p_lost)) or opened_at < app_now() - interval '1 day')
    returning id
  )
  select coalesce(array_agg(id), '{}') into v_rooms from ended;
  with lost as (
    update room_matches set finished_at = app_now(), abandoned = true, penalty_active = false
    where finished_at is null and room_id = any (v_rooms)
    returning room_id
  )
  select coalesce(array_agg(room_id), '{}') into v_lost from lost;

  for v_paid in
    select l.user_id, l.ref, -l.delta as coins
    from room_match_seats s join wallet_ledger l on l.user_id = s.user_id and l.ref = s.room_id
    where (s.room_id = any (v_lost) or s.room_id = any (v_kept) and l.created_at > v_silent_since)
      and l.currency = 'coins' and l.delta < 0 and l.reason_code = 'PRIVATE_TABLE_ABANDON_PENALTY_COINS'
    order by l.user_id
  loop
    perform private.move_money(
      v_paid.user_id, 'coins', v_paid.coins, 'PRIVATE_TABLE_PENALTY_BACK_COINS', v_paid.ref, 'play');
  end loop;
  delete from guest_abandons
  where room_id = any (v_lost) or room_id = any (v_kept) and created_at > v_silent_since;
  return jsonb_build_object(
    'ok', true,
    'rooms', cardinality(v_rooms),
    'over', (
      select coalesce(jsonb_agg(id), '[]') from rooms
      where id = any (v_kept) and status in ('closed', 'abandoned')));
end
$$;

create function public.get_seat_head_to_head_v1(p_room_id text, p_seat_id text)
  returns table (my_wins bigint, opponent_wins bigint, total bigint)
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
grant execute on function public.get_seat_head_to_head_v1 to anon, authenticated;

-- Nobody can join a table as a spectator yet.
create function public.get_spectator_count_v1(p_room_id text) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform private.require_user();
  return 0;
end
$$;
grant execute on function public.get_spectator_count_v1 to anon, authenticated;

grant select on public.rooms to authenticated;
grant insert (id, room_code, status, host_profile_id, visibility, max_players, ruleset_version) on public.rooms
  to authenticated;
-- The host is compared directly, because a new room must be readable before the statement that inserts it ends.
create policy "players see rooms they host or sit in" on public.rooms for select to authenticated
  using (host_profile_id = (select private.my_profile()) or id = any (array(select private.rooms_sat_in())));
create policy "a player opens a room as its host" on public.rooms for insert to authenticated
  with check (host_profile_id = (select private.my_profile()) and status = 'lobby');

grant select, insert on public.room_players to authenticated;
grant update (ready, connected, left_at, last_seen_at) on public.room_players to authenticated;
create policy "players see the seats of their rooms" on public.room_players for select to authenticated
  using (
    profile_id = (select private.my_profile())
    or room_id = any (array(select private.rooms_hosted() union all select private.rooms_sat_in())));
create policy "a player takes a seat before the match" on public.room_players for insert to authenticated
  with check (
    profile_id = (select private.my_profile())
    and private.room_is_in_lobby(room_id)
    and (role = 'player' or private.hosts_room(room_id)));
create policy "a player changes the own seat" on public.room_players for update to authenticated
  using (profile_id = (select private.my_profile())) with check (profile_id = (select private.my_profile()));
