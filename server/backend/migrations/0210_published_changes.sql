-- Tables whose changes pages follow live. A deleted row travels whole: the page looks for it by its phase.
alter table public.tournament_event_brackets replica identity full;
alter table public.tournament_event_matches replica identity full;
alter table public.tournament_event_leaderboards replica identity full;

do $$
begin
  if exists (select from pg_publication where pubname = 'supabase_realtime') then
    alter publication supabase_realtime add table
      public.profiles, public.tournament_event_brackets, public.tournament_event_matches,
      public.tournament_event_leaderboards;
  end if;
end
$$;
