-- Checks who may change which status. Policies cannot do this, because they see either the old or the new row.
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

create function private.limit_friend_requests() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Servers have no limit. Requests in the name of another player are rejected by the policy, and get no information
  -- here.
  if auth.uid() is distinct from new.from_user_id then
    return new;
  end if;
  -- Requests between the same players wait for each other, always in the same order to avoid a deadlock.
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

grant select on public.friend_requests to authenticated;
grant insert (from_user_id, to_user_id, status) on public.friend_requests to authenticated;
grant update (status) on public.friend_requests to authenticated;
create policy "both sides see a request" on public.friend_requests for select to authenticated
  using ((select auth.uid()) in (from_user_id, to_user_id));
create policy "a player asks in the own name" on public.friend_requests for insert to authenticated
  with check (from_user_id = (select auth.uid()) and status = 'pending');
create policy "both sides may answer" on public.friend_requests for update to authenticated
  using ((select auth.uid()) in (from_user_id, to_user_id));

-- Finds the player who sent an invitation by its code. The name is not sufficient, because many players can share it.
create function public.find_player_by_invite_v1(p_code text)
  returns table (auth_user_id uuid, display_name text, avatar_url text)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query
    select p.auth_user_id, p.display_name, p.avatar_url
    from referral_codes c join profiles p on p.auth_user_id = c.user_id
    where c.code = upper(trim(p_code)) and c.user_id <> v_user;
end
$$;
grant execute on function public.find_player_by_invite_v1 to anon, authenticated;

-- Finds players whose name contains the text, and first those with exactly this name. This is a function, because the
-- database does not use its statistics about names when players read the table themselves. It would then read all names
-- instead of the index.
create function public.find_players_by_name_v1(p_text text)
  returns table (auth_user_id uuid, display_name text, avatar_url text)
language plpgsql stable security definer set search_path = public, pg_temp set plan_cache_mode = force_custom_plan as $$
declare
  v_user uuid := private.require_user();
  v_name text := regexp_replace(p_text, '([\\%_])', '\\\1', 'g');
begin
  return query
    select p.auth_user_id, p.display_name, p.avatar_url from profiles p
    where p.display_name ilike v_name and p.auth_user_id <> v_user limit 25;
  -- A separate query, because "ann" is also part of many other names, which could reach the limit.
  return query
    select p.auth_user_id, p.display_name, p.avatar_url from profiles p
    where p.display_name ilike '%' || v_name || '%' and p.auth_user_id <> v_user limit 25;
end
$$;
grant execute on function public.find_players_by_name_v1 to anon, authenticated;
