-- Tournament events: an open round that anybody may enter, a cup of the best pairs, and a final table.

create table public.tournament_events (
  event_slug text not null,
  phase_key text not null check (phase_key in ('open', 'cup', 'final')),
  starts_at timestamptz not null,
  -- The last moment that still belongs to the phase.
  ends_at timestamptz not null,
  entry_coins bigint not null default 0,
  -- Null: the pool is 95 % of the entries.
  guaranteed_pool bigint,
  primary key (event_slug, phase_key)
);
insert into public.tournament_events values
  ('grand-opening', 'open', '2026-06-13 00:00Z', '2026-06-17 23:59Z', 2500, 500000),
  ('grand-opening', 'cup', '2026-06-18 14:00Z', '2026-06-18 22:00Z', 0, 500000),
  ('grand-opening', 'final', '2026-06-19 18:00Z', '2026-06-19 22:00Z', 0, 500000),
  ('fathers-day', 'open', '2026-06-21 06:00Z', '2026-06-21 13:59Z', 2500, null),
  ('fathers-day', 'cup', '2026-06-21 15:00Z', '2026-06-21 17:59Z', 0, null),
  ('fathers-day', 'final', '2026-06-21 19:00Z', '2026-06-21 22:00Z', 0, null),
  ('poson-heritage', 'open', '2026-06-29 06:00Z', '2026-06-29 13:59Z', 2500, null),
  ('poson-heritage', 'cup', '2026-06-29 15:00Z', '2026-06-29 17:59Z', 0, null),
  ('poson-heritage', 'final', '2026-06-29 19:00Z', '2026-06-29 22:00Z', 0, null);

create table public.tournament_entries (
  id uuid primary key default gen_random_uuid(),
  event_slug text not null,
  phase_key text not null,
  user_id uuid not null references auth.users on delete cascade,
  partner_user_id uuid references auth.users on delete set null,
  coins_paid bigint not null,
  entered_at timestamptz not null default app_now(),
  refunded_at timestamptz,
  unique (event_slug, phase_key, user_id),
  foreign key (event_slug, phase_key) references public.tournament_events
);

create table public.tournament_event_brackets (
  event_slug text not null,
  phase_key text not null,
  participant_count integer not null,
  total_rounds integer not null,
  status text not null,
  primary key (event_slug, phase_key)
);

create table public.tournament_event_matches (
  id uuid primary key default gen_random_uuid(),
  event_slug text not null,
  phase_key text not null,
  round_index integer not null,
  match_index integer not null,
  status text not null default 'scheduled' check (status in ('scheduled', 'live', 'completed', 'forfeited', 'bye')),
  winner_pair text check (winner_pair in ('p1', 'p2')),
  p1_user_id uuid references auth.users on delete set null,
  p1_partner_user_id uuid references auth.users on delete set null,
  p2_user_id uuid references auth.users on delete set null,
  p2_partner_user_id uuid references auth.users on delete set null,
  score_data jsonb,
  unique (event_slug, phase_key, round_index, match_index)
);

create table public.tournament_event_leaderboards (
  event_slug text not null,
  phase_key text not null,
  user_id uuid not null references auth.users on delete cascade,
  rank integer,
  score bigint not null default 0,
  matches_won integer not null default 0,
  matches_played integer not null default 0,
  primary key (event_slug, phase_key, user_id)
);

alter table public.tournament_events enable row level security;
alter table public.tournament_entries enable row level security;
alter table public.tournament_event_brackets enable row level security;
alter table public.tournament_event_matches enable row level security;
alter table public.tournament_event_leaderboards enable row level security;
grant select on public.tournament_event_brackets, public.tournament_event_matches, public.tournament_event_leaderboards
  to anon, authenticated;
create policy "everyone follows brackets" on public.tournament_event_brackets for select using (true);
create policy "everyone follows matches" on public.tournament_event_matches for select using (true);
create policy "everyone follows standings" on public.tournament_event_leaderboards for select using (true);

create function public.tournament_enter_v1(
  p_event_slug text, p_phase_key text, p_entry_coins integer,
  p_partner_user_id uuid default null, p_idempotency_key text default null
) returns table (
  reason_code text, event_slug text, phase_key text, entry_id text, entry_coins_paid bigint, coins_balance bigint,
  entered_at timestamptz
)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
  v_coins bigint := (private.lock_wallet(v_user)).coins;
  v_phase tournament_events;
  v_entry tournament_entries;
  v_paid bigint := 0;
  v_reason text;
begin
  select * into v_phase from tournament_events where event_slug = p_event_slug and phase_key = p_phase_key;
  select * into v_entry from tournament_entries
  where event_slug = p_event_slug and phase_key = p_phase_key and user_id = v_user;
  v_reason := case
    when v_phase.event_slug is null or p_entry_coins is distinct from v_phase.entry_coins then 'INVALID_INPUT'
    when p_partner_user_id = v_user
      or p_partner_user_id is not null and not exists (select from profiles where auth_user_id = p_partner_user_id)
      then 'INVALID_PARTNER'
    when v_entry.id is not null then 'ALREADY_ENTERED'
    -- Qualified pairs advance by themselves.
    when p_phase_key <> 'open' and exists (
      select from tournament_event_matches
      where event_slug = p_event_slug and phase_key = p_phase_key
        and v_user in (p1_user_id, p1_partner_user_id, p2_user_id, p2_partner_user_id)) then 'ALREADY_ENTERED'
    when p_phase_key <> 'open' or app_now() not between v_phase.starts_at and v_phase.ends_at then 'INVALID_PHASE'
    when v_coins < v_phase.entry_coins then 'INSUFFICIENT_COINS'
    else 'ENTERED' end;
  if v_reason = 'ENTERED' then
    v_paid := v_phase.entry_coins;
    perform private.move_money(
      v_user, 'coins', -v_paid, 'TOURNAMENT_ENTRY_COINS', p_event_slug || ':' || p_phase_key, 'play');
    insert into tournament_entries (event_slug, phase_key, user_id, partner_user_id, coins_paid)
    values (p_event_slug, p_phase_key, v_user, p_partner_user_id, v_paid)
    returning * into v_entry;
  end if;
  return query
    select v_reason, p_event_slug, p_phase_key, v_entry.id::text, v_paid, b.coins, v_entry.entered_at
    from private.balances(v_user) b;
end
$$;
grant execute on function public.tournament_enter_v1(text, text, integer, uuid, text) to anon, authenticated;
