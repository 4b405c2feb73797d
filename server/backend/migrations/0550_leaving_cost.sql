-- What leaving this match has cost the player, less what was given back; null for who never left it.
create function private.leaving_cost(p_user uuid, p_room_id text) returns bigint
language sql stable as $$
  select -sum(delta) from public.wallet_ledger
  where user_id = p_user and currency = 'coins' and ref = p_room_id
    and reason_code in ('PRIVATE_TABLE_ABANDON_PENALTY_COINS', 'PRIVATE_TABLE_PENALTY_BACK_COINS')
$$;

create or replace function private.take_leaving_penalty(p_user uuid, p_room_id text, p_still_counts boolean,
  out deducted bigint, out already boolean)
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

-- The game server takes the coins while the player is away, so nobody has told them. Pages ask once they are back.
create function public.get_my_leaving_cost_v1(p_room_id text) returns table (coins bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return query select coalesce(private.leaving_cost(private.require_user(), upper(trim(p_room_id))), 0);
end
$$;
grant execute on function public.get_my_leaving_cost_v1 to anon, authenticated;
