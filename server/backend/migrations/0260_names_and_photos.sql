-- As before, and without control characters; blanks of every kind and new lines become plain blanks, so that a name made
-- of them is an empty one.
create or replace function private.visible_text(p_text text) returns text
language sql immutable as $$
  select trim(regexp_replace(
    regexp_replace(
      regexp_replace(
        regexp_replace(p_text, '[\u0009-\u000D\u0020\u0085\u00A0\u1680\u2000-\u200A\u2028\u2029\u202F\u205F\u3000]+', ' ', 'g'),
        '[\u0001-\u001F\u007F-\u009F\u00AD\u034F\u061C\u115F\u1160\u17B4\u17B5\u180B-\u180F\u200B\u200E\u200F\u202A-\u202E\u2060-\u206F\u2800\u3164\uFE00-\uFE0E\uFEFF\uFFA0\uFFF0-\uFFFB\U000E0000-\U000E0FFF]',
        '', 'g'),
      '(^|[\u0001-\u024F])[\u200C\u200D\uFE0F]+', '\1', 'g'),
    ' +', ' ', 'g'))
$$;

-- Any site can have a folder of that name, and whoever sees the picture calls there. `app.photo_hosts` names the hosts
-- that are this backend's own, with blanks between them; where it is not set, `app.public_storage_url` pins the address.
create or replace function private.is_own_photo(p_user uuid, p_url text) returns boolean
language sql stable as $$
  select length(p_url) <= 2048
    and p_url ~ ('^https?://[^/?#@\s]+/([^?#\s]+/)?avatars/' || p_user || '/[A-Za-z0-9_.-]+(\?[^#\s]*)?$')
    and starts_with(p_url, coalesce(current_setting('app.public_storage_url', true), ''))
    and (coalesce(current_setting('app.photo_hosts', true), '') = ''
      or lower(regexp_replace(p_url, '^https?://\[?([^/\]]+?)\]?(:[0-9]+)?/.*$', '\1'))
        = any (string_to_array(current_setting('app.photo_hosts', true), ' ')))
$$;
