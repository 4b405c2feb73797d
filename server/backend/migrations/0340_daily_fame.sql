-- Accounts and matches can be made by a script, so a day of them earns no more than so much.

-- As before, but an inviter is paid for ten friends a day. The friends always are.
create or replace function public.apply_referral_v1(p_code text) returns table (
  status text, invitee_coins_delta bigint, invitee_coins_balance_after bigint
)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_code text := upper(trim(p_code));
  v_inviter uuid := (select user_id from referral_codes where code = v_code);
  v_status text;
  v_earned bigint := 2000;
begin
  if v_user is null then
    return query select 'unauthenticated', 0::bigint, 0::bigint;
    return;
  end if;
  -- Both wallets, always in the same order: two players who redeem each other's code must not wait forever.
  perform private.lock_wallet(u) from (
    select u from unnest(array[v_user, v_inviter]) u where u is not null order by u) both_sides;
  v_status := case
    when v_code is null or v_code !~ '^[2-9A-HJKMNP-TV-Z]{8}$' then 'invalid_code'
    when exists (select from referral_redemptions where invitee_id = v_user) then 'already_redeemed'
    when v_inviter is null then 'code_not_found'
    when v_inviter = v_user then 'self_referral'
    when exists (select from match_results where user_id = v_user) then 'invitee_already_played'
    else 'granted' end;
  if v_status = 'granted' then
    if 10 <= (
      select count(*) from referral_redemptions
      where inviter_id = v_inviter and coins > 0 and created_at >= private.utc_midnight(private.today()))
    then
      v_earned := 0;
    end if;
    insert into referral_redemptions (invitee_id, inviter_id, coins) values (v_user, v_inviter, v_earned);
    perform private.move_money(v_user, 'coins', 2000, 'REFERRAL_COINS', 'invited');
    if v_earned > 0 then
      perform private.move_money(v_inviter, 'coins', v_earned, 'REFERRAL_COINS', v_user::text);
    end if;
  end if;
  return query
    select v_status, case v_status when 'granted' then 2000::bigint else 0 end, b.coins
    from private.balances(v_user) b;
end
$$;

-- As before, but forty matches a day count for figures and rating.
create or replace function public.kestani29_close_match_v1(
  p_match_id text, p_winner_team text, p_hands_played integer, p_match_points_a integer, p_match_points_b integer
) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_id uuid := private.uuid_or_null(p_match_id);
  v_won boolean := p_winner_team = 'A';
begin
  if p_winner_team is null or p_winner_team not in ('A', 'B') or coalesce(p_hands_played, 0) < 1
    or p_match_points_a is null or p_match_points_a not between 0 and 10
    or p_match_points_b is null or p_match_points_b not between 0 and 10
  then
    raise exception 'This result is not valid.' using errcode = '22023';
  end if;
  update kestani29_matches set
    finished_at = app_now(),
    winner_team = p_winner_team,
    total_hands_played = p_hands_played,
    final_match_points_a = p_match_points_a,
    final_match_points_b = p_match_points_b
  where id = v_id and user_id = v_user and finished_at is null;
  if not found then
    if exists (select from kestani29_matches where id = v_id and user_id = v_user) then
      return;
    end if;
    raise exception 'This is not one of your matches.' using errcode = '42501';
  end if;
  insert into kestani29_user_stats (user_id) values (v_user) on conflict do nothing;
  -- The row is held: matches that end at the same time are counted one after another.
  perform from kestani29_user_stats where user_id = v_user for update;
  if 40 < (
    select count(*) from kestani29_matches
    where user_id = v_user and finished_at >= private.utc_midnight(private.today()))
  then
    return;
  end if;
  update kestani29_user_stats set
    total_matches = total_matches + 1,
    total_wins = total_wins + v_won::integer,
    total_hands_played = total_hands_played + p_hands_played,
    rating_mu = least(50, greatest(0, rating_mu
      + case when v_won then 0.15 * rating_sigma + 0.2 else -0.15 * rating_sigma end)),
    rating_sigma = greatest(1, 0.95 * rating_sigma),
    updated_at = app_now()
  where user_id = v_user;
end
$$;

-- As before, and the player's list of open matches ends.
create or replace function public.kestani29_open_match_v1(
  p_mode text, p_seed integer, p_client_version text default null, p_client_build text default null
) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_id uuid;
begin
  if p_mode is distinct from 'quick_match' or p_seed is null or p_seed not between 0 and 999999999 then
    raise exception 'This match cannot be opened.' using errcode = '22023';
  end if;
  insert into kestani29_matches (user_id, match_mode, seed, client_version, client_build)
  values (v_user, p_mode, p_seed, left(p_client_version, 100), left(p_client_build, 100))
  returning id into v_id;
  -- A page opens a match each time it is loaded; those that were never played out need not stay for ever.
  delete from kestani29_matches where user_id = v_user and finished_at is null and id not in (
    select id from kestani29_matches where user_id = v_user and finished_at is null
    order by created_at desc, id = v_id desc limit 50);
  return v_id;
end
$$;
