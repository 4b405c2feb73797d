-- The photos that players have submitted. A new one is added to `profiles.avatar_url`, which all players can read, when it
-- is approved. A player has at most one photo that is not rejected.
create table public.photo_reviews (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  url text not null,
  -- The photo's name in the bucket, since several URLs can lead to the same file.
  file text not null,
  -- A hash of the content, if the storage has one.
  etag text,
  status text not null default 'pending' check (status in ('pending', 'approved', 'rejected')),
  created_at timestamptz not null default public.app_now()
);
create index on public.photo_reviews (user_id);
create unique index one_photo_per_player on public.photo_reviews (user_id) where status <> 'rejected';
alter table public.photo_reviews enable row level security;

-- Earlier versions showed photos in lists before their approval. These photos stay visible there until they are reviewed.
insert into public.photo_reviews (user_id, url, file, etag, status)
select p.auth_user_id, split_part(p.avatar_url, '?', 1), f.file,
  (select to_jsonb(o) -> 'metadata' ->> 'eTag' from storage.objects o where o.bucket_id = 'avatars' and o.name = f.file),
  case p.avatar_moderation_status when 'approved' then 'approved' else 'pending' end
from public.profiles p
  cross join lateral (select substring(split_part(p.avatar_url, '?', 1) from '/avatars/(.*)$')) f (file)
where f.file is not null;
