-- A request shows its sender's name to somebody who never asked for it, so nobody may send them by the hundred.
create index on public.friend_requests (from_user_id, created_at);

create function private.limit_friend_requests() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Servers may do as they please, and the row rules refuse whoever asks in another's name: they learn nothing here.
  if auth.uid() is distinct from new.from_user_id then
    return new;
  end if;
  -- Requests that concern the same people are counted one after another, always in the same order.
  perform from profiles where auth_user_id in (new.from_user_id, new.to_user_id)
  order by auth_user_id for no key update;
  if 30 <= (
    select count(*) from friend_requests
    where from_user_id = new.from_user_id and created_at > app_now() - interval '1 hour')
  then
    raise exception 'You have sent many requests. Please wait an hour.' using errcode = '23514';
  elsif exists (
    select from friend_requests
    where from_user_id = new.from_user_id and to_user_id = new.to_user_id and status = 'declined'
      and updated_at > app_now() - interval '1 day')
  then
    raise exception 'This player has declined your request. Please wait a day.' using errcode = '23514';
  elsif 200 <= (select count(*) from friend_requests where to_user_id = new.to_user_id and status = 'pending') then
    raise exception 'This player has too many open requests.' using errcode = '23514';
  end if;
  return new;
end
$$;
create trigger limit_friend_requests before insert on public.friend_requests
  for each row execute function private.limit_friend_requests();
