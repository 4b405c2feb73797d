-- The name that other players see. It is never derived from the e-mail address or the sign-in provider, because players
-- must have seen their public name. Until they have chosen one, the page stores the guest's name in `interim_name`.
create function private.public_name(p_metadata jsonb) returns text
language sql immutable as $$
  select coalesce(
    nullif(trim(p_metadata ->> 'chosen_name'), ''), nullif(trim(p_metadata ->> 'interim_name'), ''), 'Player')
$$;

create function private.create_profile() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  insert into profiles (auth_user_id, display_name)
  values (new.id, private.public_name(new.raw_user_meta_data))
  on conflict (auth_user_id) do nothing;
  return new;
end
$$;

create trigger create_profile after insert on auth.users
  for each row execute function private.create_profile();

create function private.follow_account_name() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_name text := private.public_name(new.raw_user_meta_data);
begin
  if v_name <> private.public_name(old.raw_user_meta_data) then
    update profiles set display_name = v_name, updated_at = app_now() where auth_user_id = new.id;
  end if;
  return null;
end
$$;

create trigger follow_account_name after update of raw_user_meta_data on auth.users
  for each row execute function private.follow_account_name();

create function private.show_profile_name() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.display_name := private.visible_text(new.display_name);
  return new;
end
$$;

-- Triggers run in the order of their names. This one runs before guard_profile, which checks the length.
create trigger a_visible_name before insert or update of display_name on public.profiles
  for each row execute function private.show_profile_name();

create function private.guard_profile() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.display_name := coalesce(nullif(left(trim(new.display_name), 60), ''), 'Player');
  return new;
end
$$;

create trigger guard_profile before insert or update on public.profiles
  for each row execute function private.guard_profile();

-- Photos --------------------------------------------------------------------------------------------------------------

-- All players can read `profiles.avatar_url`, so new photos are added to it only after their approval. Until then, they
-- are in `photo_reviews`, where the function avatar_moderate_v1 sets their status to "approved" or "rejected". Before
-- it approves a photo, it stores a copy of what it has checked as `approved_file`. Other players see only this copy,
-- because the player can still change the own file, for example with an upload that began before. An
-- operator rejects a player's photo, for example after a complaint, with
--
--   update photo_reviews set status = 'rejected' where user_id = '<auth_user_id of the profile>';
--
-- The photo then disappears from the game, and the player cannot use it again. Only the file service can delete files,
-- so avatar_moderate_v1 lets it delete those of server_unneeded_photos_v1.
create function private.submit_photo() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_url text := split_part(new.avatar_url, '?', 1);
  v_file text := private.photo_file(v_url);
  v_etag text;
  v_approved_url text;
begin
  select private.approved_url(url, approved_file) into v_approved_url from photo_reviews
  where user_id = new.auth_user_id and status = 'approved'
    and v_url in (url, private.approved_url(url, approved_file));
  if found then
    new.avatar_url := v_approved_url;
    new.avatar_moderation_status := 'approved';
    return new;
  end if;

  -- This also runs for an insert that then changes nothing, because the player has a profile.
  if tg_op = 'UPDATE' then
    delete from photo_reviews where user_id = new.auth_user_id and status <> 'rejected';
  end if;
  if new.avatar_url is not null then
    if not private.is_own_photo(new.auth_user_id, new.avatar_url) then
      raise exception 'A profile photo must come from your own photo folder.' using errcode = '23514';
    end if;
    v_etag := private.photo_etag(v_file);
    if exists (
      select from photo_reviews
      where user_id = new.auth_user_id and status = 'rejected' and (file = v_file or etag = v_etag))
    then
      raise exception 'This photo was rejected.' using errcode = '23514';
    end if;
    perform private.count_photo(new.auth_user_id, v_file);
    insert into photo_reviews (user_id, url, file, etag, approved_file)
    values (new.auth_user_id, v_url, v_file, v_etag, new.auth_user_id || '/approved/' || gen_random_uuid() || '.jpg');
  end if;
  new.avatar_url := null;
  new.avatar_moderation_status := (
    select status from photo_reviews where user_id = new.auth_user_id order by created_at desc limit 1);
  return new;
end
$$;

-- Limits the photos of a player, because the operator may pay for each check.
create function private.count_photo(p_user uuid, p_file text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  photos_a_day constant integer := 30;
begin
  -- Simultaneous submissions would not count each other.
  perform pg_advisory_xact_lock(hashtextextended('photo ' || p_user, 0));
  delete from private.photo_submissions where user_id = p_user and submitted_at <= app_now() - interval '1 day';
  if photos_a_day <= (select count(*) from private.photo_submissions where user_id = p_user) then
    -- The page recognises the words "photos a day".
    raise exception 'Only % photos a day can be checked.', photos_a_day using errcode = '23514';
  end if;
  insert into private.photo_submissions values (p_user, p_file, app_now());
end
$$;

create trigger submit_photo before insert or update of avatar_url on public.profiles
  for each row execute function private.submit_photo();

-- The player may have changed the file since it was submitted. The copy shows what was really approved.
create function private.check_approved_photo() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not exists (select from storage.objects where bucket_id = 'avatars' and name = new.approved_file) then
    raise exception 'Store the photo that you have checked as % before you approve it.', new.approved_file;
  end if;
  new.etag := private.photo_etag(new.approved_file);
  if exists (select from photo_reviews where user_id = new.user_id and status = 'rejected' and etag = new.etag) then
    new.status := 'rejected';
  end if;
  return new;
end
$$;

create trigger check_approved_photo before update of status on public.photo_reviews
  for each row when (new.status = 'approved' and old.status <> 'approved')
  execute function private.check_approved_photo();

create function private.apply_photo_review() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if new.status = 'rejected' then
    update room_players set avatar_url = null
    where avatar_url is not null and profile_id = (select id from profiles where auth_user_id = new.user_id);
  end if;
  update profiles
  set avatar_url = case new.status when 'approved' then private.approved_url(new.url, new.approved_file) end
  where auth_user_id = new.user_id;
  return null;
end
$$;

create trigger apply_photo_review after update of status on public.photo_reviews
  for each row when (new.status <> old.status) execute function private.apply_photo_review();

-- The local backend then does what avatar_moderate_v1 does. Hosted backends have a webhook for it.
create function private.announce_photo_reviews() returns trigger
language plpgsql as $$
begin
  perform pg_notify('photo_reviews', '');
  return null;
end
$$;

create trigger announce_photo_reviews after insert or update or delete on public.photo_reviews
  for each statement execute function private.announce_photo_reviews();

-- The names of files that nobody needs any more: photos of deleted accounts, rejected and replaced photos with their
-- copies, and, after a day, other uploads. The day leaves time to submit a new photo. Reads the files of one player, or,
-- without an id, those of all players, which takes seconds in a large database.
create function public.server_unneeded_photos_v1(p_user_id uuid default null) returns setof text
language plpgsql stable security definer set search_path = public, pg_temp set plan_cache_mode = force_custom_plan as $$
begin
  return query
    select o.name from storage.objects o
      left join auth.users u on u.id::text = split_part(o.name, '/', 1) and u.id = coalesce(p_user_id, u.id)
    where o.bucket_id = 'avatars' and (p_user_id is null or o.name like p_user_id || '/%')
      and not exists (
        select from photo_reviews r
        where r.user_id = u.id and r.status <> 'rejected' and o.name in (r.file, r.approved_file))
      and (u.id is null or o.name like '%/approved/%' or o.created_at < app_now() - interval '1 day'
        or exists (select from photo_reviews r where r.user_id = u.id and r.file = o.name)
        or exists (select from private.photo_submissions s where s.user_id = u.id and s.file = o.name))
    limit 1000;
end
$$;

-- The name of a photo in the bucket.
create function private.photo_file(p_url text) returns text
language sql immutable as $$ select substring(split_part(p_url, '?', 1) from '/avatars/(.*)$') $$;

-- The URL of the copy that other players see.
create function private.approved_url(p_url text, p_approved_file text) returns text
language sql immutable as $$ select left(p_url, -length(private.photo_file(p_url))) || p_approved_file $$;

-- A hash of the content, if the storage has one.
create function private.photo_etag(p_file text) returns text
language sql stable as $$
  select to_jsonb(o) -> 'metadata' ->> 'eTag' from storage.objects o where o.bucket_id = 'avatars' and o.name = p_file
$$;

-- Other players load the photo from this URL, so it must not lead to another site, which could show them any picture
-- and log their addresses. A local backend accepts URLs without a host, and the hosts in `app.photo_hosts`, which are
-- separated by spaces. Hosted backends have public_storage_url instead: `npm run migrate` stores it in private.settings,
-- and older deployments may have the parameter `app.public_storage_url`. The player's folder must be directly in the
-- bucket: within the folder of another player, that player could replace the photo after it was approved.
create function private.is_own_photo(p_user uuid, p_url text) returns boolean
language sql stable as $$
  select length(p_url) <= 2048
    and p_url ~ ('^(https?://[^/?#@\s]+)?/((?!avatars/)[A-Za-z0-9_-]+/)*avatars/' || p_user || '/[A-Za-z0-9_.-]+(\?[^#\s]*)?$')
    and starts_with(p_url, coalesce(current_setting('app.public_storage_url', true), ''))
    and not exists (
      select from private.settings
      where name = 'public_storage_url' and not starts_with(p_url, rtrim(value, '/') || '/'))
    and (coalesce(current_setting('app.photo_hosts', true), '') = '' or starts_with(p_url, '/')
      or lower(regexp_replace(p_url, '^https?://\[?([^/\]]+?)\]?(:[0-9]+)?/.*$', '\1'))
        = any (string_to_array(current_setting('app.photo_hosts', true), ' ')))
$$;

-- A submitted photo may not be replaced. Photos that earlier versions approved have no copy and depend on this.
create function private.is_submitted_photo(p_name text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from photo_reviews where user_id = auth.uid() and file = p_name)
$$;
grant execute on function private.is_submitted_photo to authenticated;

create function private.has_room_for_photo() returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  -- The database only uses the index of the names if the pattern is known before the query.
  v_photos text := auth.uid() || '/%';
begin
  return 20 > (select count(*) from storage.objects where bucket_id = 'avatars' and name like v_photos);
end
$$;
grant execute on function private.has_room_for_photo to authenticated;

-- The account with an e-mail address or phone number, and the names of its photos, for `npm run delete-account`.
create function public.server_find_account_v1(p_contact text) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('user_id', u.id, 'photos', (
    select coalesce(jsonb_agg(o.name), '[]') from storage.objects o
    where o.bucket_id = 'avatars' and split_part(o.name, '/', 1) = u.id::text))
  from auth.users u
  where case when p_contact like '%@%'
    then u.email = lower(trim(p_contact))
    else regexp_replace(u.phone, '\D', '', 'g') = nullif(regexp_replace(p_contact, '\D', '', 'g'), '') end
$$;

create function public.server_delete_account_v1(p_user_id uuid) returns boolean
language sql security definer set search_path = public, pg_temp as $$
  with deleted as (delete from auth.users where id = p_user_id returning 1)
  select exists (select from deleted)
$$;

create function public.get_public_profile_v1(p_target_user_id text) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform private.require_user();
  return (
    select jsonb_build_object(
      'auth_user_id', p.auth_user_id,
      'display_name', p.display_name,
      -- Photos from earlier versions may not be approved yet.
      'avatar_url', case when p.avatar_moderation_status = 'approved' then p.avatar_url end,
      'updated_at', p.updated_at,
      'profile_level', b.xp / 500 + 1,
      'xp_total', b.xp,
      'games_played', coalesce(s.games_played, 0),
      'games_won', coalesce(s.games_won, 0),
      'games_lost', coalesce(s.games_lost, 0),
      'coins_balance', b.coins)
    from profiles p
      cross join lateral private.balances(p.auth_user_id) b
      left join player_stats s on s.user_id = p.auth_user_id
    where p.auth_user_id = private.uuid_or_null(p_target_user_id));
end
$$;
grant execute on function public.get_public_profile_v1 to anon, authenticated;

-- The caller's own name and photo. Players see their own photo even before its approval.
create function public.get_my_profile_v1() returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return (
    select jsonb_build_object('display_name', p.display_name, 'avatar_url', coalesce(r.url, p.avatar_url))
    from profiles p left join photo_reviews r on r.user_id = p.auth_user_id and r.status <> 'rejected'
    where p.auth_user_id = v_user);
end
$$;
grant execute on function public.get_my_profile_v1 to anon, authenticated;

-- The caller's own matches by game, for new devices. Other players only see those of 304.
create function public.get_my_career_v1()
  returns table (game text, matches_played integer, matches_won integer, hands_played integer)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query
    select 'velmora304', s.games_played, s.games_won, s.hands_played from player_stats s where s.user_id = v_user
    union all
    select 'kestani29', k.total_matches, k.total_wins, greatest(k.total_hands_played, k.hands_on_device)
    from kestani29_user_stats k where k.user_id = v_user;
end
$$;
grant execute on function public.get_my_career_v1 to anon, authenticated;

-- Players see the files whose names begin with their id and a slash. The upper limit ends with "0", because this is the
-- next character after the slash. With `like`, the database would read the files of all players, because a policy can
-- only use the index with these operators.
create policy "a player lists own photos" on storage.objects for select to authenticated
  using (
    bucket_id = 'avatars' and name ~>=~ ((select auth.uid()) || '/') and name ~<~ ((select auth.uid()) || '0'));
-- Approved copies are in a subfolder, where players cannot write. Players cannot create signed upload links either: a
-- hosted storage checks these rules only when it creates such a link, but not when the file is uploaded.
create policy "a player adds own photos" on storage.objects for insert to authenticated
  with check (
    bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text and name not like '%/%/%'
    and (select private.has_room_for_photo()) and not private.is_submitted_photo(name)
    and coalesce(current_setting('storage.operation', true), '') not like '%sign%');
create policy "a player replaces own photos" on storage.objects for update to authenticated
  using (
    bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text and name not like '%/%/%'
    and not private.is_submitted_photo(name))
  with check (
    bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text and name not like '%/%/%'
    and not private.is_submitted_photo(name));
create policy "a player removes own photos" on storage.objects for delete to authenticated
  using (bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text);

grant insert (auth_user_id, display_name, avatar_url) on public.profiles to authenticated;
grant update (display_name, avatar_url, updated_at) on public.profiles to authenticated;
grant select (id, auth_user_id, display_name, avatar_url) on public.profiles to anon, authenticated;
create policy "players see each other" on public.profiles for select to authenticated
  using (true);
create policy "a player makes the own profile" on public.profiles for insert to authenticated
  with check (auth_user_id = (select auth.uid()));
create policy "a player changes the own profile" on public.profiles for update to authenticated
  using (auth_user_id = (select auth.uid())) with check (auth_user_id = (select auth.uid()));
