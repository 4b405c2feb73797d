-- Somebody looks at a photo once, so the file that a profile shows stays as it is: another photo gets another name.
do $$
begin
  if to_regclass('storage.objects') is null then
    return;
  end if;

  -- By the last part of its name alone: the parts before it can be written in many ways in an address.
  create function private.is_shown_photo(p_name text) returns boolean
  language sql stable security definer set search_path = public, pg_temp as $f$
    select exists (
      select from profiles
      where auth_user_id = auth.uid()
        and regexp_replace(split_part(avatar_url, '?', 1), '^.*/', '') = regexp_replace(p_name, '^.*/', ''))
  $f$;
  grant execute on function private.is_shown_photo(text) to authenticated;

  alter policy "a player adds own photos" on storage.objects
    with check (
      bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text
      and (select private.has_room_for_photo()) and not private.is_shown_photo(name));
  alter policy "a player replaces own photos" on storage.objects
    using (
      bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text
      and not private.is_shown_photo(name))
    with check (
      bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text
      and not private.is_shown_photo(name));
end
$$;
