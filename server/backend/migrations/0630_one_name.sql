-- An account has one name, the one that its player has chosen. The profile, which others see, follows it.

create or replace function private.name_for_new_user(p_metadata jsonb, p_email text) returns text
language sql immutable as $$
  with part as (select (regexp_split_to_array(split_part(trim(coalesce(p_email, '')), '@', 1), '[._+-]'))[1] as token)
  select coalesce(
    -- Providers write their own name over the others with each sign-in.
    nullif(trim(p_metadata ->> 'chosen_name'), ''),
    nullif(trim(p_metadata ->> 'name'), ''),
    nullif(trim(p_metadata ->> 'full_name'), ''),
    nullif(trim(p_metadata ->> 'display_name'), ''),
    nullif(upper(left(token, 1)) || substr(token, 2), ''),
    'Player')
  from part
$$;

create function private.follow_account_name() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_name text := private.name_for_new_user(new.raw_user_meta_data, new.email);
begin
  if v_name <> private.name_for_new_user(old.raw_user_meta_data, old.email) then
    update profiles set display_name = v_name, updated_at = app_now() where auth_user_id = new.id;
  end if;
  return null;
end
$$;

create trigger follow_account_name after update of raw_user_meta_data on auth.users
  for each row execute function private.follow_account_name();

update public.profiles p set display_name = u.raw_user_meta_data ->> 'chosen_name'
from auth.users u
where u.id = p.auth_user_id and trim(u.raw_user_meta_data ->> 'chosen_name') <> ''
  and p.display_name <> private.visible_text(u.raw_user_meta_data ->> 'chosen_name');
