-- What hosted platforms store about each file, such as the hash of its content (eTag).
alter table storage.objects add column metadata jsonb;
