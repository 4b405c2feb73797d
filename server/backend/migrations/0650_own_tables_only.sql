-- A game server used to end every table that it did not hold, and so those of another one that was still running.

drop function public.server_rooms_lost_v1(jsonb, double precision);

-- As a game server stops and as it starts, it names the tables that outlive it and those that it has lost; another server
-- may be running all others. Those whose server never comes back are over after a day, since no table lasts that long.
-- Nobody may be charged for leaving a lost table, or a kept one while there was no server.
create function public.server_rooms_lost_v1(
  p_kept jsonb default '[]', p_silent_seconds double precision default 0, p_lost jsonb default '[]'
) returns jsonb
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
    'over', (select coalesce(jsonb_agg(id), '[]') from rooms where id = any (v_kept) and status in ('closed', 'abandoned')));
end
$$;
