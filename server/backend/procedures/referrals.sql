create function private.draw_referral_code() returns text
language sql as $$
  select string_agg(substr('23456789ABCDEFGHJKMNPQRSTVWXYZ', 1 + floor(30 * private.secure_random())::integer, 1), '')
  from generate_series(1, 8)
$$;

create function public.get_referral_stats_v1()
  returns table (referral_code text, total_invited bigint, total_coins_earned bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  -- Repeated if the code already belongs to another player.
  while not exists (select from referral_codes where user_id = v_user) loop
    insert into referral_codes (user_id, code) values (v_user, private.draw_referral_code()) on conflict do nothing;
  end loop;
  return query
    select c.code, count(r.invitee_id), coalesce(sum(r.coins), 0)::bigint
    from referral_codes c left join referral_redemptions r on r.inviter_id = c.user_id
    where c.user_id = v_user
    group by c.code;
end
$$;
grant execute on function public.get_referral_stats_v1 to anon, authenticated;

create function public.apply_referral_v1(p_code text)
  returns table (status text, invitee_coins_delta bigint, invitee_coins_balance_after bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_code text := upper(trim(p_code));
  v_inviter uuid := (select user_id from referral_codes where code = v_code);
  v_status text;
  v_coins bigint := private.amount('referral_coins');
  v_earned bigint := v_coins;
begin
  if v_user is null then
    return query select 'unauthenticated', 0::bigint, 0::bigint;
    return;
  end if;
  -- The wallets are always locked in the same order. Otherwise two players who redeem each other's codes would cause a
  -- deadlock.
  perform private.lock_wallet(u) from (
    select u from unnest(array[v_user, v_inviter]) u where u is not null order by u) both_sides;
  v_status := case
    when v_code is null or v_code !~ '^[2-9A-HJKMNP-TV-Z]{8}$' then 'invalid_code'
    when exists (select from referral_redemptions where invitee_id = v_user) then 'already_redeemed'
    when v_inviter is null then 'code_not_found'
    when v_inviter = v_user then 'self_referral'
    -- Newcomers often play before their code arrives, for example because they have signed up on another device.
    when exists (select from match_results where user_id = v_user and awarded_at < app_now() - interval '1 day')
      then 'invitee_already_played'
    else 'granted' end;
  if v_status = 'granted' then
    if 10 <= (
      select count(*) from referral_redemptions
      where inviter_id = v_inviter and coins > 0 and created_at >= private.utc_midnight(private.today()))
    then
      v_earned := 0;
    end if;
    insert into referral_redemptions (invitee_id, inviter_id, coins) values (v_user, v_inviter, v_earned);
    perform private.move_money(v_user, 'coins', v_coins, 'REFERRAL_COINS', 'invited');
    if v_earned > 0 then
      perform private.move_money(v_inviter, 'coins', v_earned, 'REFERRAL_COINS', v_user::text);
    end if;
  end if;
  return query
    select v_status, case v_status when 'granted' then v_coins else 0 end, b.coins
    from private.balances(v_user) b;
end
$$;
grant execute on function public.apply_referral_v1 to anon, authenticated;
