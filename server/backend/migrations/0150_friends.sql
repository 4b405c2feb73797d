-- Friendships, from the request to the end.

create table public.friend_requests (
  id uuid primary key default gen_random_uuid(),
  from_user_id uuid not null references auth.users on delete cascade,
  to_user_id uuid not null references auth.users on delete cascade,
  status text not null default 'pending' check (status in ('pending', 'accepted', 'declined', 'cancelled')),
  created_at timestamptz not null default app_now(),
  updated_at timestamptz not null default app_now(),
  constraint not_to_oneself check (from_user_id <> to_user_id)
);
-- One live request or friendship a pair, whoever asked; two would list the friend twice.
create unique index one_live_request_a_pair on public.friend_requests
  (least(from_user_id, to_user_id), greatest(from_user_id, to_user_id)) where status in ('pending', 'accepted');
create index on public.friend_requests (from_user_id, status);
create index on public.friend_requests (to_user_id, status);

alter table public.friend_requests enable row level security;
grant select on public.friend_requests to authenticated;
grant insert (from_user_id, to_user_id, status) on public.friend_requests to authenticated;
grant update (status) on public.friend_requests to authenticated;

create policy "both sides see a request" on public.friend_requests for select to authenticated
  using ((select auth.uid()) in (from_user_id, to_user_id));
create policy "a player asks in the own name" on public.friend_requests for insert to authenticated
  with check (from_user_id = (select auth.uid()) and status = 'pending');
create policy "both sides may answer" on public.friend_requests for update to authenticated
  using ((select auth.uid()) in (from_user_id, to_user_id));

-- Who may take which step; the row rules above see only one state at a time.
create function private.guard_friend_request() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := auth.uid();
begin
  if v_user is not null and not coalesce(case old.status || ' to ' || new.status
    when 'pending to accepted' then v_user = old.to_user_id
    when 'pending to declined' then v_user = old.to_user_id
    when 'pending to cancelled' then v_user = old.from_user_id
    when 'accepted to cancelled' then true
  end, false) then
    raise exception 'This request cannot be changed that way.' using errcode = '42501';
  end if;
  new.updated_at := app_now();
  return new;
end
$$;
create trigger guard_friend_request before update on public.friend_requests
  for each row execute function private.guard_friend_request();
