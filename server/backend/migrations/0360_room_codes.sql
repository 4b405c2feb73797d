-- Rooms are read by their index, however many there are, and their codes cannot be found out by writing rows.

create function private.rooms_sat_in() returns setof text
language sql stable security definer set search_path = public, pg_temp as $$
  select room_id from room_players where profile_id = private.my_profile()
$$;
create function private.rooms_hosted() returns setof text
language sql stable security definer set search_path = public, pg_temp as $$
  select id from rooms where host_profile_id = private.my_profile()
$$;
grant execute on function private.rooms_sat_in(), private.rooms_hosted() to authenticated;

-- The lists are made once for each question, not for each row.
alter policy "players see rooms they host or sit in" on public.rooms
  using (host_profile_id = (select private.my_profile()) or id = any (array(select private.rooms_sat_in())));
alter policy "players see the seats of their rooms" on public.room_players
  using (
    profile_id = (select private.my_profile())
    or room_id = any (array(select private.rooms_hosted() union all select private.rooms_sat_in())));

-- At tables that the game server runs, it gives the seats.
create or replace function private.room_is_in_lobby(p_room_id text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from rooms where id = p_room_id and status = 'lobby' and opened_at is null)
$$;

create function private.guard_room_code() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if auth.uid() is null or new.host_profile_id is distinct from private.my_profile() then
    return new;
  elsif 20 <= (
    select count(*) from rooms where host_profile_id = new.host_profile_id and created_at > app_now() - interval '1 hour')
  then
    raise exception 'You have opened many tables. Please wait a little.' using errcode = '23514';
  end if;
  -- A refusal would say that people are playing there. The host reads the code from the row that was made.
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
