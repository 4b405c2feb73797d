-- Everybody follows a cup, so everybody may know who plays in it: visitors cannot read profiles.
create function public.get_cup_names_v1(p_event_slug text) returns table (auth_user_id uuid, display_name text)
language sql stable security definer set search_path = public, pg_temp as $$
  select p.auth_user_id, p.display_name from profiles p
  where p.auth_user_id in (
    select l.user_id from tournament_event_leaderboards l where l.event_slug = p_event_slug
    union
    select player from tournament_event_matches m
      cross join lateral unnest(array[m.p1_user_id, m.p1_partner_user_id, m.p2_user_id, m.p2_partner_user_id]) player
    where m.event_slug = p_event_slug)
$$;
grant execute on function public.get_cup_names_v1 to anon, authenticated;
