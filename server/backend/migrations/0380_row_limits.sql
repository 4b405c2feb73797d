-- An account costs nothing, so none of them can fill a table that players write to.

create index on public.ad_reward_grants (user_id, created_at);

create function private.limit_daily_rows() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_rows integer;
begin
  execute format(
    'select count(*) from public.%I where user_id = $1 and created_at > app_now() - interval ''1 day''', tg_table_name)
  into v_rows using new.user_id;
  if v_rows >= 300 then
    raise exception 'That is enough for one day.' using errcode = '23514';
  end if;
  return new;
end
$$;
create trigger limit_daily_rows before insert on public.kestani29_matches
  for each row execute function private.limit_daily_rows();
-- Views that were answered but not paid.
create trigger limit_daily_rows before insert on public.ad_reward_grants
  for each row when (new.coins = 0) execute function private.limit_daily_rows();

-- People come and go at a table, but not for ever.
create function private.limit_room_seats() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if 50 <= (select count(*) from room_players where room_id = new.room_id) then
    raise exception 'This table has had too many players.' using errcode = '23514';
  end if;
  return new;
end
$$;
create index on public.room_players (room_id);
create trigger limit_room_seats before insert on public.room_players
  for each row execute function private.limit_room_seats();

-- A device that is not used any more never says so.
create function private.forget_old_devices() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  delete from notification_tokens where user_id = new.user_id and id not in (
    select id from notification_tokens where user_id = new.user_id order by id desc limit 20);
  return null;
end
$$;
create trigger forget_old_devices after insert on public.notification_tokens
  for each row execute function private.forget_old_devices();
