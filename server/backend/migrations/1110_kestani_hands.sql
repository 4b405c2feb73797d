-- The highest number of hands of 29 that one of the player's devices has counted. `total_hands_played` does not contain the
-- hands of matches that the player has left.
alter table public.kestani29_user_stats add column hands_on_device integer not null default 0;
