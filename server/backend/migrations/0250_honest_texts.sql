-- What players write stays short and shows what it holds.

-- Without characters that show nothing or turn the direction of the text after them. Joiners make Sinhala letters and
-- many emoji; after Latin letters they only make two names look the same.
create function private.visible_text(p_text text) returns text
language sql immutable as $$
  select regexp_replace(
    regexp_replace(p_text,
      '[\u00AD\u034F\u061C\u115F\u1160\u17B4\u17B5\u180B-\u180F\u200B\u200E\u200F\u2028-\u202E\u2060-\u206F\u2800\u3164\uFE00-\uFE0E\uFEFF\uFFA0\uFFF0-\uFFFB\U000E0000-\U000E0FFF]',
      '', 'g'),
    '(^|[\u0001-\u024F])[\u200C\u200D\uFE0F]+', '\1', 'g')
$$;

create function private.show_profile_name() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.display_name := private.visible_text(new.display_name);
  return new;
end
$$;
-- Comes before the guard of the profile, which looks at the length.
create trigger a_visible_name before insert or update of display_name on public.profiles
  for each row execute function private.show_profile_name();

alter function public.create_club_v1(text, text, text, text, text) set schema private;
create function public.create_club_v1(
  p_name text, p_motto text default null, p_emblem_seed text default null, p_language_code text default null,
  p_join_policy text default 'open'
) returns jsonb
language sql security definer set search_path = public, pg_temp as $$
  select private.create_club_v1(
    private.visible_text(p_name), private.visible_text(p_motto), p_emblem_seed, p_language_code, p_join_policy)
$$;
grant execute on function public.create_club_v1(text, text, text, text, text) to anon, authenticated;

alter table public.rooms add check (length(ruleset_version) <= 100) not valid;
alter table public.room_players
  add check (length(display_name) <= 60) not valid, add check (length(avatar_url) <= 2048) not valid;

-- Devices send their reports in batches; a larger one comes from somebody else.
create function private.limit_quality_batch() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if (select count(*) from added) > 32 then
    raise exception 'One request takes 32 reports.' using errcode = '23514';
  end if;
  return null;
end
$$;
create trigger limit_quality_batch after insert on public.client_quality_events
  referencing new table as added for each statement execute function private.limit_quality_batch();
