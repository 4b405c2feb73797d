-- As before, but the language is one: pages show it as a mark beside the club's name, where "OFFICIAL" could stand.
create or replace function public.create_club_v1(
  p_name text, p_motto text default null, p_emblem_seed text default null, p_language_code text default null,
  p_join_policy text default 'open'
) returns jsonb
language sql security definer set search_path = public, pg_temp as $$
  select private.create_club_v1(
    private.visible_text(p_name), private.visible_text(p_motto), p_emblem_seed,
    case when p_language_code ~ '^[a-z]{2}(-[A-Z]{2})?$' then p_language_code end, p_join_policy)
$$;

update public.clubs set language_code = 'en' where language_code !~ '^[a-z]{2}(-[A-Z]{2})?$';
