-- Both people of a friend request follow it live.
do $$
begin
  if exists (select from pg_publication where pubname = 'supabase_realtime') then
    alter publication supabase_realtime add table public.friend_requests;
  end if;
end
$$;
