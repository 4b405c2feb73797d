-- Leaving costs something only while a hand is played and at least two people are at the table. People whose seat was
-- taken over by a bot are included.
create function private.leaving_counts(p_room_id text) returns boolean
language sql stable as $$
  select exists (
    select from public.room_matches m
    where m.room_id = p_room_id and m.finished_at is null and m.penalty_active
      and (select count(*) from public.room_match_seats s where s.room_id = m.room_id and not s.is_bot) >= 2)
$$;

-- The coins that the player paid for leaving this match, minus refunds. Null if the player has not left it.
create function private.leaving_cost(p_user uuid, p_room_id text) returns bigint
language sql stable as $$
  select -sum(delta) from public.wallet_ledger
  where user_id = p_user and currency = 'coins' and ref = p_room_id
    and reason_code in ('PRIVATE_TABLE_ABANDON_PENALTY_COINS', 'PRIVATE_TABLE_PENALTY_BACK_COINS')
$$;

create function private.take_leaving_penalty(p_user uuid, p_room_id text, p_still_counts boolean, out deducted bigint,
  out already boolean)
  returns record
language plpgsql as $$
declare
  v_coins bigint := (private.lock_wallet(p_user)).coins;
begin
  deducted := private.leaving_cost(p_user, p_room_id);
  already := deducted is not null;
  if already then
    return;
  end if;
  deducted := 0;
  if p_still_counts and exists (select from public.room_match_seats where room_id = p_room_id and user_id = p_user) then
    deducted := least(private.amount('leaving_penalty_coins'), v_coins);
    perform private.move_money(
      p_user, 'coins', -deducted, 'PRIVATE_TABLE_ABANDON_PENALTY_COINS', p_room_id, 'play');
  end if;
end
$$;

create function public.apply_private_table_abandon_penalty_v1(p_room_id text, p_match_id text default null)
  returns table (configured_penalty_coins bigint, deducted_coins bigint, already_applied boolean)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_room text := upper(trim(p_room_id));
begin
  return query
    select private.amount('leaving_penalty_coins'), p.deducted, p.already
    from private.take_leaving_penalty(v_user, v_room, private.leaving_counts(v_room)) p;
end
$$;
grant execute on function public.apply_private_table_abandon_penalty_v1 to anon, authenticated;

-- Called by the game server for players who were offline for 30 seconds during a hand. The hand may be over by now, so
-- it is not checked again.
create function public.server_seat_abandoned_v1(p_room_id text, p_user_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_counts boolean := exists (select from room_matches where room_id = p_room_id and finished_at is null)
    and (select count(*) from room_match_seats where room_id = p_room_id and not is_bot) >= 2;
begin
  if not exists (select from room_match_seats where room_id = p_room_id and user_id = p_user_id) then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  return (
    select jsonb_build_object('ok', true, 'deducted_coins', p.deducted, 'already_applied', p.already)
    from private.take_leaving_penalty(p_user_id, p_room_id, v_counts) p);
end
$$;

-- Pages call this when the player returns, because the game server charges the coins while the player is offline.
create function public.get_my_leaving_cost_v1(p_room_id text) returns table (coins bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return query select coalesce(private.leaving_cost(private.require_user(), upper(trim(p_room_id))), 0);
end
$$;
grant execute on function public.get_my_leaving_cost_v1 to anon, authenticated;

-- Anybody can send any device id, so a room stores at most as many of them as it had people.
create function public.log_guest_device_abandon_v1(p_device_id text, p_room_id text, p_match_id text default null,
  p_ua_hash text default null)
  returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_device text := trim(p_device_id);
  v_room text := upper(trim(p_room_id));
begin
  if length(v_device) between 16 and 128 and private.leaving_counts(v_room)
    and (select count(*) from guest_abandons where room_id = v_room)
      < (select count(*) from room_match_seats where room_id = v_room and not is_bot)
  then
    insert into guest_abandons (device_id, room_id) values (v_device, v_room) on conflict do nothing;
  end if;
end
$$;
grant execute on function public.log_guest_device_abandon_v1 to anon, authenticated;

-- Also deletes the devices of all guests after three days, because none has to wait for longer than one. Each guest's
-- page calls this before the player takes a seat.
create function public.check_guest_device_cooldown_v1(p_device_id text)
  returns table (blocked boolean, cooldown_label text, unlock_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_last timestamptz;
  v_count integer;
  v_label text;
  v_unlock timestamptz;
begin
  delete from guest_abandons where created_at < app_now() - interval '3 days';
  select max(created_at) into v_last from guest_abandons where device_id = trim(p_device_id);
  if v_last is null then
    return query select false, null::text, null::timestamptz;
    return;
  end if;
  select count(*) into v_count from guest_abandons
  where device_id = trim(p_device_id) and created_at > v_last - interval '24 hours';
  v_label := case v_count when 1 then 'cooldown_5m' when 2 then 'cooldown_1h' else 'cooldown_24h' end;
  v_unlock := v_last
    + case v_count when 1 then interval '5 minutes' when 2 then interval '1 hour' else interval '24 hours' end;
  return query
    select v_unlock > app_now(), case when v_unlock > app_now() then v_label else 'expired_' || v_label end, v_unlock;
end
$$;
grant execute on function public.check_guest_device_cooldown_v1 to anon, authenticated;
