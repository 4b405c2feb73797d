-- Any site can have a folder of that name, and whoever sees the picture calls there. `app.photo_hosts` names the hosts
-- that are this backend's own, with blanks between them; where it is not set, `app.public_storage_url` pins the address.
-- The folder stands right below that of all photos: one inside a helper's folder is the helper's, who could put another
-- picture there once the first had been approved.
create or replace function private.is_own_photo(p_user uuid, p_url text) returns boolean language sql stable as $$
  select length(p_url) <= 2048
    and p_url ~ ('^https?://[^/?#@\s]+/((?!avatars/)[A-Za-z0-9_-]+/)*avatars/' || p_user || '/[A-Za-z0-9_.-]+(\?[^#\s]*)?$')
    and starts_with(p_url, coalesce(current_setting('app.public_storage_url', true), ''))
    and (coalesce(current_setting('app.photo_hosts', true), '') = ''
      or lower(regexp_replace(p_url, '^https?://\[?([^/\]]+?)\]?(:[0-9]+)?/.*$', '\1'))
        = any (string_to_array(current_setting('app.photo_hosts', true), ' ')))
$$;
