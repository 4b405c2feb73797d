-- A restart of the game server ends the matches that it was running. Nobody pays for leaving one of them, whether the
-- table or its people went first.

create or replace function private.take_leaving_penalty(
  p_user uuid, p_room_id text, p_still_counts boolean, out deducted bigint, out already boolean
)
language plpgsql as $$
declare
  v_coins bigint := (private.lock_wallet(p_user)).coins;
begin
  -- Less what was given back.
  select -sum(delta) into deducted from public.wallet_ledger
  where user_id = p_user and currency = 'coins' and ref = p_room_id
    and reason_code in ('PRIVATE_TABLE_ABANDON_PENALTY_COINS', 'PRIVATE_TABLE_PENALTY_BACK_COINS');
  already := deducted is not null;
  if already then
    return;
  end if;
  deducted := 0;
  if p_still_counts and exists (select from public.room_match_seats where room_id = p_room_id and user_id = p_user) then
    deducted := least(1500, v_coins);
    perform private.move_money(
      p_user, 'coins', -deducted, 'PRIVATE_TABLE_ABANDON_PENALTY_COINS', p_room_id, 'play');
  end if;
end
$$;

-- Called by the game server as it stops and as it starts. One that could not reach the backend until its first tables
-- were open says how long it has been running, and keeps those.
drop function public.server_rooms_lost_v1();
create function public.server_rooms_lost_v1(p_older_than_seconds double precision default 0) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_rooms text[];
  v_lost text[];
  v_paid record;
begin
  with ended as (
    update rooms set status = case status when 'playing' then 'abandoned' else 'closed' end
    where (status = 'playing' or status = 'lobby' and opened_at is not null)
      and opened_at <= app_now() - p_older_than_seconds * interval '1 second'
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
    where s.room_id = any (v_lost) and l.currency = 'coins' and l.delta < 0
      and l.reason_code = 'PRIVATE_TABLE_ABANDON_PENALTY_COINS'
    order by l.user_id
  loop
    perform private.move_money(
      v_paid.user_id, 'coins', v_paid.coins, 'PRIVATE_TABLE_PENALTY_BACK_COINS', v_paid.ref, 'play');
  end loop;
  delete from guest_abandons where room_id = any (v_lost);
  return jsonb_build_object('ok', true, 'rooms', cardinality(v_rooms));
end
$$;
