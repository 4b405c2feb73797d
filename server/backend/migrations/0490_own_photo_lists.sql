-- Photos are read by their public addresses, for which no rule is asked. This one only says whose files somebody may list:
-- with those of everybody, visitors would find every account, and the photos that were refused.
do $$
begin
  if to_regclass('storage.objects') is null then
    return;
  end if;
  drop policy "anyone sees photos" on storage.objects;
  create policy "a player lists own photos" on storage.objects for select to authenticated
    using (bucket_id = 'avatars' and split_part(name, '/', 1) = (select auth.uid())::text);
end
$$;
