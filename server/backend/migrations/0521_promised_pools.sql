-- Pays the four pairs of the final table: 50, 25 and 15 percent of the pool, and the rest to the fourth. The pool is what
-- pages have promised since the draw, also when somebody who paid for it deletes the account.
create or replace function public.server_tournament_settle_v1(p_event_slug text)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_pool bigint;
  v_prize record;
  v_paid integer := 0;
begin
  select coalesce(prize_pool, private.prize_pool(p_event_slug)) into v_pool from tournament_event_brackets
  where event_slug = p_event_slug and phase_key = 'final' and status = 'completed' for update;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_finished');
  end if;

  for v_prize in
    with places as (
      select 2 * m.match_index + case when pair.side = m.winner_pair then 1 else 2 end as place, pair.*
      from tournament_event_matches m cross join lateral (values
        ('p1', m.p1_user_id, m.p1_partner_user_id), ('p2', m.p2_user_id, m.p2_partner_user_id)
      ) as pair (side, first_user, second_user)
      where m.event_slug = p_event_slug and m.phase_key = 'final' and m.round_index = 1
    ), prizes as (
      select *, case when place < 4 then v_pool * percent / 100
        else v_pool - (
          select sum(v_pool * percent / 100)::bigint from private.prize_shares where place < 4) end as coins
      from places join private.prize_shares using (place)
    )
    -- An odd coin goes to the player named first.
    select p.user_id, p.coins from prizes cross join lateral (values
      (first_user, coins - coins / 2), (second_user, coins / 2)) as p (user_id, coins)
    where p.user_id is not null order by p.user_id
  loop
    if private.move_money(v_prize.user_id, 'coins', v_prize.coins, 'TOURNAMENT_PRIZE_COINS', p_event_slug) then
      v_paid := v_paid + 1;
    end if;
  end loop;
  return jsonb_build_object('ok', true, 'pool', v_pool, 'players_paid', v_paid);
end
$$;
