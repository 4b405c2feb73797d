-- Players see what they have entered, so that no page sells them a seat they hold.
grant select on public.tournament_entries to authenticated;
create policy "players see their own entries" on public.tournament_entries for select to authenticated
  using (user_id = (select auth.uid()));
