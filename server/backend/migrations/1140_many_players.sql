-- Searches for players and clubs by a part of their name. The extension may already be installed in another schema.
create schema if not exists extensions;
create extension if not exists pg_trgm schema extensions;
do $$
declare
  v_operators text := (select extnamespace::regnamespace || '.gin_trgm_ops' from pg_extension where extname = 'pg_trgm');
begin
  execute format('create index profiles_name_search on public.profiles using gin (display_name %s)', v_operators);
  execute format('create index clubs_name_search on public.clubs using gin (name %1$s, slug %1$s)', v_operators);
end
$$;

-- Counts the active players of a long time without sorting.
create index on public.user_activity (user_id, last_at);

-- Photos that wait for their review, and rooms that a game server may have lost.
create index on public.photo_reviews (created_at) where status = 'pending';
create index rooms_not_over on public.rooms (opened_at) where status in ('playing', 'lobby');

-- Pages only follow the friend requests of their player. With this, they also notice deleted ones.
alter table public.friend_requests replica identity full;
