-- The rating of Kestani 29 used to climb with every match, so regular players reached the highest division however often
-- they lost. All ratings are calculated anew, as if each player's wins had been spread evenly over the matches.
do $$
declare
  v_player record;
  v_mu double precision;
  v_sigma double precision;
begin
  for v_player in
    select user_id, total_matches, total_wins::double precision / total_matches as win_share
    from public.kestani29_user_stats where total_matches > 0
  loop
    v_mu := 25;
    v_sigma := 25.0 / 3;
    -- After 2,000 matches, the rating no longer changes.
    for n in 1 .. least(v_player.total_matches, 2000) loop
      v_mu := v_mu + 0.3 * v_sigma * (v_player.win_share - 1 / (1 + exp((25 - v_mu) / 17)));
      v_sigma := greatest(1, 0.95 * v_sigma);
    end loop;
    update public.kestani29_user_stats set rating_mu = least(50, greatest(0, v_mu)) where user_id = v_player.user_id;
  end loop;
end
$$;
