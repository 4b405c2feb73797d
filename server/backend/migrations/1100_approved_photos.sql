-- Other players see a copy of a photo that only services can write, because a player can change the own files even
-- after their approval. Photos that were already approved have no copy and are protected by the policies of the
-- storage.
alter table public.photo_reviews add column if not exists approved_file text;
update public.photo_reviews
set approved_file = case status when 'approved' then file else user_id || '/approved/' || gen_random_uuid() || '.jpg' end
where approved_file is null;
alter table public.photo_reviews alter column approved_file set not null;
