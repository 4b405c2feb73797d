-- Earlier accounts had public names from the e-mail address or the sign-in provider. Their players are now guests until
-- they have chosen a name, like those of new accounts.

-- First, names that players have entered are kept. Before `chosen_name`, they were stored in `display_name`, which
-- providers never write, or in the `name` of an account without a provider.
update auth.users u
set raw_user_meta_data = u.raw_user_meta_data || jsonb_build_object('chosen_name', p.display_name)
from public.profiles p
where p.auth_user_id = u.id
  and coalesce(trim(u.raw_user_meta_data ->> 'chosen_name'), '') = ''
  and p.display_name in (
    u.raw_user_meta_data ->> 'display_name',
    case when not u.raw_app_meta_data -> 'providers' ?| '{google,facebook}' then u.raw_user_meta_data ->> 'name' end);

-- Accounts with a phone number got a name such as "Player 0042" automatically. They keep it until the player has chosen.
with guests as (
  update auth.users u
  set raw_user_meta_data = (coalesce(u.raw_user_meta_data, '{}') - 'chosen_name') || jsonb_build_object('interim_name',
    coalesce(substring(p.display_name from '^(?:Player|Guest) \d{4}$'), 'Guest ' || to_char(random() * 9998 + 1, 'FM0000')))
  from public.profiles p
  where p.auth_user_id = u.id
    and (coalesce(trim(u.raw_user_meta_data ->> 'chosen_name'), '') = ''
      or u.phone is not null and u.raw_user_meta_data ->> 'chosen_name' ~ '^Player \d{4}$')
  returning u.id, u.raw_user_meta_data ->> 'interim_name' as name
)
update public.profiles p set display_name = guests.name from guests where p.auth_user_id = guests.id;
