-- Pages show rating_mu - 3 * rating_sigma. rating_sigma used to shrink with every match, so the shown rating could rise after
-- a defeat. It now shrinks with every victory, and all players get the value to which their victories lead.
update public.kestani29_user_stats set rating_sigma = greatest(1, 25.0 / 3 * power(0.9, least(total_wins, 21)));
