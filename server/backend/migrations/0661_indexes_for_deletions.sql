-- Deleting an account or a room looks for its rows in every table that refers to it, and read these from end to end.
create index on public.ad_funnel_events (user_id);
create index on public.ad_serve_config_audit (operator_id);
create index on public.guest_abandons (room_id);
create index on public.notification_outbox (user_id);
create index on public.ranked_ratings (user_id);
create index on public.tournament_entries (user_id);
create index on public.tournament_entries (partner_user_id);
create index on public.tournament_event_leaderboards (user_id);
create index on public.tournament_event_matches (p1_user_id);
create index on public.tournament_event_matches (p1_partner_user_id);
create index on public.tournament_event_matches (p2_user_id);
create index on public.tournament_event_matches (p2_partner_user_id);
