-- Public faces of the players: name and photo. One row for each account, made with the account.

create table public.profiles (
  id uuid primary key default gen_random_uuid(),
  auth_user_id uuid not null unique references auth.users on delete cascade,
  display_name text not null default 'Player',
  avatar_url text,
  avatar_moderation_status text check (avatar_moderation_status in ('pending', 'approved', 'rejected')),
  equipped_card_back text,
  created_at timestamptz not null default app_now(),
  updated_at timestamptz not null default app_now()
);

alter table public.profiles enable row level security;
-- Visitors may ask as well, for the names in a club, and get no rows.
grant select (id, auth_user_id, display_name, avatar_url) on public.profiles to anon, authenticated;
grant insert (auth_user_id, display_name, avatar_url) on public.profiles to authenticated;
grant update (display_name, avatar_url, updated_at) on public.profiles to authenticated;

create policy "players see each other" on public.profiles for select to authenticated
  using (true);
create policy "a player makes the own profile" on public.profiles for insert to authenticated
  with check (auth_user_id = (select auth.uid()));
create policy "a player changes the own profile" on public.profiles for update to authenticated
  using (auth_user_id = (select auth.uid())) with check (auth_user_id = (select auth.uid()));

-- Other players load this picture, so it may only point into the owner's folder of the photo storage.
-- A deployment can pin the storage address too: alter database … set app.public_storage_url = 'https://…'.
create function private.is_own_photo(p_user uuid, p_url text) returns boolean
language sql stable as $$
  select length(p_url) <= 2048
    and p_url ~ ('^https?://[^/?#@\s]+/([^?#\s]+/)?avatars/' || p_user || '/[A-Za-z0-9_.-]+(\?[^#\s]*)?$')
    and starts_with(p_url, coalesce(current_setting('app.public_storage_url', true), ''))
$$;

create function private.guard_profile() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.display_name := coalesce(nullif(left(trim(new.display_name), 60), ''), 'Player');
  if new.avatar_url is not null and (tg_op = 'INSERT' or new.avatar_url is distinct from old.avatar_url) then
    if not private.is_own_photo(new.auth_user_id, new.avatar_url) then
      raise exception 'A profile photo must come from your own photo folder.' using errcode = '23514';
    end if;
    new.avatar_moderation_status := 'pending';
  elsif new.avatar_moderation_status = 'rejected' then
    -- Other players read the address without its status.
    new.avatar_url := null;
  elsif new.avatar_url is null then
    new.avatar_moderation_status := null;
  end if;
  return new;
end
$$;

create trigger guard_profile before insert or update on public.profiles
  for each row execute function private.guard_profile();

create function private.name_for_new_user(p_metadata jsonb, p_email text) returns text
language sql immutable as $$
  with part as (select (regexp_split_to_array(split_part(trim(coalesce(p_email, '')), '@', 1), '[._+-]'))[1] as token)
  select coalesce(
    nullif(trim(p_metadata ->> 'name'), ''),
    nullif(trim(p_metadata ->> 'full_name'), ''),
    nullif(trim(p_metadata ->> 'display_name'), ''),
    nullif(upper(left(token, 1)) || substr(token, 2), ''),
    'Player')
  from part
$$;

create function private.create_profile() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  insert into profiles (auth_user_id, display_name)
  values (new.id, private.name_for_new_user(new.raw_user_meta_data, new.email))
  on conflict (auth_user_id) do nothing;
  return new;
end
$$;

create trigger create_profile after insert on auth.users
  for each row execute function private.create_profile();

-- Photos are kept by the platform's file storage. Where it is ruled by tables, its rules stand here.
do $$
begin
  if to_regclass('storage.buckets') is null or to_regclass('storage.objects') is null then
    return;
  end if;
  insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
  values ('avatars', 'avatars', true, 5 * 1024 * 1024, array['image/jpeg'])
  on conflict (id) do nothing;
  create policy "anyone sees photos" on storage.objects for select
    using (bucket_id = 'avatars');
  create policy "a player adds own photos" on storage.objects for insert to authenticated
    with check (bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text);
  create policy "a player replaces own photos" on storage.objects for update to authenticated
    using (bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text)
    with check (bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text);
  create policy "a player removes own photos" on storage.objects for delete to authenticated
    using (bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text);
end
$$;
