-- Players who have never chosen a name keep the one that others know, until they answer the question about it. Accounts
-- with a phone number got a name such as "Player 0042" automatically.
update auth.users u
set raw_user_meta_data = (coalesce(u.raw_user_meta_data, '{}') - 'chosen_name')
  || jsonb_build_object('interim_name', p.display_name)
from public.profiles p
where p.auth_user_id = u.id
  and (coalesce(trim(u.raw_user_meta_data ->> 'chosen_name'), '') = ''
    or u.phone is not null and u.raw_user_meta_data ->> 'chosen_name' ~ '^Player \d{4}$');
