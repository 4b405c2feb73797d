-- Decks that players own. One is bought once, so a request that is repeated costs nothing.

create table private.deck_prices (deck_id text primary key, price bigint not null);
alter table private.deck_prices enable row level security;
-- A deck that costs nothing belongs to everybody.
insert into private.deck_prices values
  ('emerald_gold', 0), ('sapphire_brass', 0), ('onyx_platinum', 0),
  ('ruby_rose_gold', 1500), ('midnight_indigo', 1500), ('monsoon_teal', 1800), ('garnet_imperial', 1800),
  ('cognac_brass', 2000), ('forest_antique', 2000), ('jade_pavilion', 2000), ('twilight_lavender', 2000),
  ('saffron_festival', 2500), ('ivory_champagne', 4500), ('caravan_bronze', 4500);

create table public.deck_ownership (
  user_id uuid not null references auth.users on delete cascade,
  deck_id text not null references private.deck_prices,
  price_paid bigint not null,
  created_at timestamptz not null default app_now(),
  primary key (user_id, deck_id)
);
alter table public.deck_ownership enable row level security;

create function public.unlock_deck_v1(p_deck_id text, p_expected_price integer) returns table (
  ok boolean, reason text, coins_balance_after bigint
)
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

revoke all on function public.unlock_deck_v1(text, integer), public.get_my_decks_v1() from public;
grant execute on function public.unlock_deck_v1(text, integer), public.get_my_decks_v1() to anon, authenticated;
