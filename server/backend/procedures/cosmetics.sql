create function private.owns_card_back(p_user uuid, p_back_id text) returns boolean
language sql stable as $$
  select exists (select from private.card_back_prices where back_id = p_back_id and price = 0)
    or exists (select from public.card_back_ownership where user_id = p_user and back_id = p_back_id)
$$;

create function public.unlock_card_back_v1(p_back_id text, p_expected_price integer, p_idempotency_key text)
  returns table (ok boolean, reason text, coins_balance_after bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_price bigint := (select price from private.card_back_prices where back_id = p_back_id);
  v_coins bigint;
  v_reason text;
begin
  if v_user is null then
    return query select false, 'unauthenticated', 0::bigint;
    return;
  end if;
  select coins into v_coins from wallets where user_id = v_user for update;
  v_reason := case
    when v_price is null then 'unknown_back_id'
    when v_price = 0 then 'starter_back_implicit'
    when exists (
      select from card_back_ownership o
      where o.user_id = v_user and (o.back_id = p_back_id or o.idempotency_key = p_idempotency_key)
    ) then 'already_processed'
    when v_coins is null then 'no_wallet'
    when p_expected_price is distinct from v_price then 'price_mismatch'
    when v_coins < v_price then 'insufficient_balance'
    else 'ok' end;
  if v_reason = 'ok' then
    perform private.move_money(v_user, 'coins', -v_price, 'COSMETIC_PURCHASE_COINS', p_back_id);
    insert into card_back_ownership (user_id, back_id, price_paid, idempotency_key)
    values (v_user, p_back_id, v_price, p_idempotency_key);
  end if;
  return query
    select v_reason in ('ok', 'starter_back_implicit', 'already_processed'), v_reason,
      coalesce((select w.coins from wallets w where w.user_id = v_user), 0);
end
$$;
grant execute on function public.unlock_card_back_v1 to anon, authenticated;

create function public.equip_card_back_v1(p_back_id text) returns table (ok boolean, reason text)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_reason text;
begin
  if v_user is null then
    v_reason := 'unauthenticated';
  elsif not exists (select from private.card_back_prices where back_id = p_back_id) then
    v_reason := 'unknown_back_id';
  elsif not private.owns_card_back(v_user, p_back_id) then
    v_reason := 'not_owned';
  else
    update profiles set equipped_card_back = p_back_id, updated_at = app_now() where auth_user_id = v_user;
    v_reason := case when found then 'ok' else 'no_profile' end;
  end if;
  return query select v_reason = 'ok', v_reason;
end
$$;
grant execute on function public.equip_card_back_v1 to anon, authenticated;

create function public.get_my_card_backs() returns table (owned_ids text[], equipped_id text)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query select
    array(select c.back_id from private.card_back_prices c
      where private.owns_card_back(v_user, c.back_id) order by c.price, c.back_id),
    (select p.equipped_card_back from profiles p where p.auth_user_id = v_user);
end
$$;
grant execute on function public.get_my_card_backs to anon, authenticated;

create function public.unlock_deck_v1(p_deck_id text, p_expected_price integer)
  returns table (ok boolean, reason text, coins_balance_after bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_price bigint := (select price from private.deck_prices where deck_id = p_deck_id);
  v_coins bigint := (private.lock_wallet(v_user)).coins;
  v_reason text;
begin
  v_reason := case
    when v_price is null then 'unknown_deck_id'
    when v_price = 0 or exists (select from deck_ownership o where o.user_id = v_user and o.deck_id = p_deck_id)
      then 'already_owned'
    when p_expected_price is distinct from v_price then 'price_mismatch'
    when v_coins < v_price then 'insufficient_balance'
    else 'ok' end;
  if v_reason = 'ok' then
    perform private.move_money(v_user, 'coins', -v_price, 'COSMETIC_PURCHASE_COINS', p_deck_id);
    insert into deck_ownership (user_id, deck_id, price_paid) values (v_user, p_deck_id, v_price);
  end if;
  return query
    select v_reason in ('ok', 'already_owned'), v_reason, b.coins from private.balances(v_user) b;
end
$$;
grant execute on function public.unlock_deck_v1 to anon, authenticated;

create function public.get_my_decks_v1() returns table (owned_ids text[])
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query select array(
    select d.deck_id from private.deck_prices d
    where d.price = 0 or exists (select from deck_ownership o where o.user_id = v_user and o.deck_id = d.deck_id)
    order by d.price, d.deck_id);
end
$$;
grant execute on function public.get_my_decks_v1 to anon, authenticated;
