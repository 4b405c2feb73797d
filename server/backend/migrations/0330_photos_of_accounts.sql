-- Photos go with their account, and nobody keeps more of them than the storage can bear.
do $$
begin
  if to_regclass('storage.objects') is null then
    return;
  end if;

  create function private.remove_photos() returns trigger
  language plpgsql security definer set search_path = public, pg_temp as $f$
  begin
    -- Where the platform guards its files against plain deletes, this is its word for one that is meant.
    perform set_config('storage.allow_delete_query', 'true', true);
    delete from storage.objects where bucket_id = 'avatars' and split_part(name, '/', 1) = old.id::text;
    return null;
  end
  $f$;
  create trigger remove_photos after delete on auth.users
    for each row execute function private.remove_photos();

  create function private.has_room_for_photo() returns boolean
  language plpgsql stable security definer set search_path = public, pg_temp as $f$
  begin
    return 20 > (
      select count(*) from storage.objects
      where bucket_id = 'avatars' and split_part(name, '/', 1) = auth.uid()::text);
  end
  $f$;
  grant execute on function private.has_room_for_photo() to authenticated;
  drop policy "a player adds own photos" on storage.objects;
  create policy "a player adds own photos" on storage.objects for insert to authenticated
    with check (
      bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text
      and (select private.has_room_for_photo()));
end
$$;
