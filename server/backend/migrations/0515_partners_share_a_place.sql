-- In the order of bracket and prizes: who had nobody to play against has won that round, and the grand final counts more
-- than the match for third place. Partners share their place, as they share its prize.
create or replace function private.refresh_standings(p_event_slug text, p_phase_key text) returns void
language sql as $$
  insert into public.tournament_event_leaderboards as l
    (event_slug, phase_key, user_id, rank, score, matches_won, matches_played)
  select p_event_slug, p_phase_key, user_id, dense_rank() over (order by points desc), points, won, played
  from (
    select p.user_id, count(*) filter (where m.winner_pair = p.side) as won, count(*) as played,
      sum(case when m.winner_pair = p.side then 3 else 1 end
        + case when m.phase_key = 'final' and m.round_index = 1 and m.match_index = 0
          then case when m.winner_pair = p.side then 3 else 2 end else 0 end) as points
    from public.tournament_event_matches m cross join lateral (values
      ('p1', m.p1_user_id), ('p1', m.p1_partner_user_id), ('p2', m.p2_user_id), ('p2', m.p2_partner_user_id)
    ) as p (side, user_id)
    where m.event_slug = p_event_slug and m.phase_key = p_phase_key
      and m.status in ('completed', 'forfeited', 'bye') and p.user_id is not null
    group by p.user_id) results
  on conflict (event_slug, phase_key, user_id) do update set
    rank = excluded.rank, score = excluded.score,
    matches_won = excluded.matches_won, matches_played = excluded.matches_played
  where (l.rank, l.score, l.matches_won, l.matches_played)
    is distinct from (excluded.rank, excluded.score, excluded.matches_won, excluded.matches_played)
$$;

select private.refresh_standings(event_slug, phase_key) from public.tournament_event_brackets
where status <> 'cancelled';
