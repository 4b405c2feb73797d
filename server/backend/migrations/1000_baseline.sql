-- The tables of December 2026, with the rows that the game itself needs. Later files add tables and columns. Pages can
-- access a table only through the functions, policies and grants in ../procedures/.

-- Clients have no access to this schema. Functions with the rights of their owner use it.
create schema private;
revoke all on schema private from public;

-- Hosted platforms give clients all rights to new tables.
alter default privileges in schema public revoke all on tables from anon, authenticated;
alter default privileges in schema public revoke all on sequences from anon, authenticated;
alter default privileges in schema public grant all on tables to service_role;
alter default privileges in schema public grant all on sequences to service_role;

-- The current time. The local backend has a clock that can be set.
do $$
begin
  if to_regprocedure('public.app_now()') is null then
    create function public.app_now() returns timestamptz language sql stable as 'select now()';
  end if;
end
$$;
revoke all on function public.app_now() from public;
grant execute on function public.app_now() to anon, authenticated, service_role;

-- Settings ------------------------------------------------------------------------------------------------------------

-- Set by the operator: public_storage_url, the URL from which the platform serves files, and reports_an_hour, the
-- number of reports per hour that are stored. Hosted platforms do not allow own parameters of the database.
create table private.settings (
  name text primary key,
  value text not null
);
alter table private.settings enable row level security;

-- Accounts ------------------------------------------------------------------------------------------------------------

-- What players see of each other: name and photo. Each account has one row, which is created with the account.
create table public.profiles (
  id uuid primary key default gen_random_uuid(),
  auth_user_id uuid not null references auth.users on delete cascade unique,
  display_name text not null default 'Player',
  avatar_url text,
  avatar_moderation_status text check (avatar_moderation_status in ('pending', 'approved', 'rejected')),
  equipped_card_back text,
  created_at timestamptz not null default public.app_now(),
  updated_at timestamptz not null default public.app_now(),
  -- Determines the slot of the daily wheel for each day. A random slot could be drawn again and again: a hosted backend
  -- rolls a request back if the response does not match its filter, such as "the spin that won 6,000 coins".
  wheel_seed uuid not null default gen_random_uuid()
);
alter table public.profiles enable row level security;
alter publication supabase_realtime add table public.profiles;

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('avatars', 'avatars', true, 5242880, array['image/jpeg'])
on conflict (id) do nothing;

-- Prices and rewards --------------------------------------------------------------------------------------------------

-- To change a price or a reward, update its row in a new migration. The XP for missions and season tiers are in the
-- function private.progress_xp.

create table private.amounts (
  name text primary key,
  amount bigint not null
);
alter table private.amounts enable row level security;
insert into private.amounts values
  ('daily_bonus_xp', 50),
  ('first_steps_coins', 1000),
  ('first_steps_xp', 500),
  ('leaving_penalty_coins', 1500),
  ('match_win_xp', 100),
  ('match_xp', 50),
  ('referral_coins', 2000),
  ('starter_coins', 3000),
  ('starter_gems', 50),
  ('starter_xp', 100);

-- Coins by table tier; '' is a match without one. A tier pays only players who have the balance that it needs.
create table private.match_prices (
  tier text primary key,
  coins_win bigint not null,
  coins_other bigint not null,
  balance_needed bigint not null
);
alter table private.match_prices enable row level security;
insert into private.match_prices values
  ('', 150, 50, 0),
  ('classic_felt', 200, 80, 0),
  ('colombo_night', 2000, 450, 50000),
  ('kandy_gold', 1000, 250, 25000),
  ('royal_green', 500, 150, 2500),
  ('sapphire_table', 5000, 1050, 100000);

create table private.daily_bonuses (
  streak_day integer primary key,
  coins bigint not null
);
alter table private.daily_bonuses enable row level security;
insert into private.daily_bonuses values
  (1, 500),
  (2, 750),
  (3, 1000),
  (4, 1250),
  (5, 1500),
  (6, 2000),
  (7, 3000);

-- The daily wheel, clockwise from the top. The percentages add up to 100.
create table private.wheel_slots (
  slot integer primary key,
  coins bigint not null,
  xp bigint not null,
  percent integer not null
);
alter table private.wheel_slots enable row level security;
insert into private.wheel_slots values
  (0, 200, 0, 25),
  (1, 400, 0, 25),
  (2, 600, 0, 22),
  (3, 1000, 0, 13),
  (4, 1500, 0, 7),
  (5, 3000, 0, 4),
  (6, 0, 500, 3),
  (7, 6000, 0, 1);

create table private.card_back_prices (
  back_id text primary key,
  price bigint not null
);
alter table private.card_back_prices enable row level security;
insert into private.card_back_prices values
  ('back_classic', 0),
  ('back_crimson_lacquer', 1500),
  ('back_emerald', 0),
  ('back_gold_trim', 4000),
  ('back_kolam', 3500),
  ('back_night', 8000),
  ('back_onyx_platinum', 0),
  ('back_royal', 2000),
  ('back_royal_tiger', 6000);

create table private.deck_prices (
  deck_id text primary key,
  price bigint not null
);
alter table private.deck_prices enable row level security;
insert into private.deck_prices values
  ('caravan_bronze', 4500),
  ('cognac_brass', 2000),
  ('emerald_gold', 0),
  ('forest_antique', 2000),
  ('garnet_imperial', 1800),
  ('ivory_champagne', 4500),
  ('jade_pavilion', 2000),
  ('midnight_indigo', 1500),
  ('monsoon_teal', 1800),
  ('onyx_platinum', 0),
  ('ruby_rose_gold', 1500),
  ('saffron_festival', 2500),
  ('sapphire_brass', 0),
  ('twilight_lavender', 2000);

-- 'store' is the button in the store, which sends no placement.
create table private.ad_placements (
  placement_id text primary key,
  coins bigint not null,
  daily_cap integer not null,
  minutes_between integer not null
);
alter table private.ad_placements enable row level security;
insert into private.ad_placements values
  ('lobby_daily_chest', 500, 1, 1440),
  ('lobby_double_wheel_spin', 300, 1, 1440),
  ('post_match_coin_boost', 100, 6, 8),
  ('post_match_loss_consolation', 100, 3, 30),
  ('store', 100, 5, 5);

-- The shares of a cup's prize pool for the pairs of its final. The last place also gets the remainder from rounding.
create table private.prize_shares (
  place integer primary key,
  percent integer not null
);
alter table private.prize_shares enable row level security;
insert into private.prize_shares values
  (1, 50),
  (2, 25),
  (3, 15),
  (4, 10);

-- Wallet --------------------------------------------------------------------------------------------------------------

-- Only the function private.move_money changes balances, and it adds a row to the ledger for every change.
create table public.wallets (
  user_id uuid primary key references auth.users on delete cascade,
  coins bigint not null default 0 check (coins >= 0),
  gems bigint not null default 0 check (gems >= 0),
  xp bigint not null default 0 check (xp >= 0),
  trophies bigint not null default 0 check (trophies >= 0),
  created_at timestamptz not null default public.app_now(),
  updated_at timestamptz not null default public.app_now()
);
alter table public.wallets enable row level security;

create table public.wallet_ledger (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  currency text not null check (currency in ('coins', 'gems', 'xp', 'trophies')),
  delta bigint not null,
  balance_after bigint not null,
  reason_code text not null,
  source text not null check (source in ('system', 'play', 'support', 'test')),
  ref text not null,
  created_at timestamptz not null default public.app_now(),
  unique (user_id, currency, reason_code, ref)
);
create index on public.wallet_ledger (created_at);
alter table public.wallet_ledger enable row level security;

create table public.user_activity (
  user_id uuid references auth.users on delete cascade,
  day date,
  last_at timestamptz not null,
  primary key (user_id, day)
);
create index on public.user_activity (last_at);
alter table public.user_activity enable row level security;

-- Daily bonus and wheel -----------------------------------------------------------------------------------------------

-- Players get the bonus and spin the wheel once per UTC day. Both have a streak of seven days, which starts again after
-- the seventh day, and 48 hours after the last claim.
create table public.daily_claims (
  user_id uuid references auth.users on delete cascade,
  claim_date date,
  streak_day integer not null check (streak_day between 1 and 7),
  coins bigint not null,
  xp bigint not null,
  primary key (user_id, claim_date)
);
alter table public.daily_claims enable row level security;

create table public.daily_spins (
  user_id uuid references auth.users on delete cascade,
  spin_date date,
  streak_day integer not null check (streak_day between 1 and 7),
  slot_index integer not null check (slot_index between 0 and 7),
  base_coins bigint not null,
  base_xp bigint not null,
  multiplier integer not null,
  awarded_coins bigint not null,
  awarded_xp bigint not null,
  primary key (user_id, spin_date)
);
alter table public.daily_spins enable row level security;

-- Matches -------------------------------------------------------------------------------------------------------------

-- What players received for finished matches.
create table public.match_results (
  user_id uuid references auth.users on delete cascade,
  match_id text,
  mode text not null,
  outcome text not null check (outcome in ('win', 'loss', 'draw')),
  match_type text not null,
  hands_played integer not null,
  table_tier text,
  reason_code text not null,
  coins bigint not null,
  xp bigint not null,
  trophies bigint not null default 0,
  awarded_at timestamptz not null default public.app_now(),
  stats_at timestamptz,
  game text not null default 'velmora304' check (game in ('velmora304', 'kestani29')),
  primary key (user_id, match_id)
);
create index on public.match_results (user_id, awarded_at);
create index on public.match_results (awarded_at);
alter table public.match_results enable row level security;

create table public.player_stats (
  user_id uuid primary key references auth.users on delete cascade,
  games_played integer not null default 0,
  games_won integer not null default 0,
  games_lost integer not null default 0,
  hands_played integer not null default 0
);
alter table public.player_stats enable row level security;

-- Ranked ladder -------------------------------------------------------------------------------------------------------

-- One season is active at a time, and all players start it with a rating of 1000.
create table public.ranked_seasons (
  id uuid primary key default gen_random_uuid(),
  slug text not null unique,
  display_name text not null,
  subtitle text,
  starts_at timestamptz not null,
  ends_at timestamptz not null,
  is_active boolean not null default false,
  check (starts_at < ends_at)
);
create unique index one_active_season on public.ranked_seasons (is_active) where is_active;
alter table public.ranked_seasons enable row level security;

create table public.ranked_ratings (
  season_id uuid references public.ranked_seasons on delete cascade,
  user_id uuid references auth.users on delete cascade,
  rating integer not null default 1000 check (rating >= 0),
  rating_peak integer not null default 1000,
  games_played integer not null default 0,
  games_won integer not null default 0,
  updated_at timestamptz not null default public.app_now(),
  primary key (season_id, user_id)
);
create index ladder_order on public.ranked_ratings (season_id, rating desc, games_won desc, updated_at, user_id);
create index on public.ranked_ratings (user_id);
alter table public.ranked_ratings enable row level security;

-- Onboarding ----------------------------------------------------------------------------------------------------------

-- The progress of a player in the onboarding, and its single reward.
create table public.onboarding_state (
  user_id uuid primary key references auth.users on delete cascade,
  current_step_id text not null default 'welcome',
  step_index integer not null default 0,
  total_elapsed_ms bigint not null default 0,
  completed_at timestamptz,
  skipped_at timestamptz,
  bundle_granted_at timestamptz,
  updated_at timestamptz not null default public.app_now()
);
alter table public.onboarding_state enable row level security;

-- Card backs and decks ------------------------------------------------------------------------------------------------

create table public.card_back_ownership (
  user_id uuid references auth.users on delete cascade,
  back_id text references private.card_back_prices,
  price_paid bigint not null,
  idempotency_key text unique,
  created_at timestamptz not null default public.app_now(),
  primary key (user_id, back_id)
);
alter table public.card_back_ownership enable row level security;

create table public.deck_ownership (
  user_id uuid references auth.users on delete cascade,
  deck_id text references private.deck_prices,
  price_paid bigint not null,
  created_at timestamptz not null default public.app_now(),
  primary key (user_id, deck_id)
);
alter table public.deck_ownership enable row level security;

-- Referrals -----------------------------------------------------------------------------------------------------------

-- A player who invites a friend and the friend both get coins, once.
create table public.referral_codes (
  user_id uuid primary key references auth.users on delete cascade,
  code text not null unique check (code ~ '^[2-9A-HJKMNP-TV-Z]{8}$'),
  created_at timestamptz not null default public.app_now()
);
alter table public.referral_codes enable row level security;

create table public.referral_redemptions (
  invitee_id uuid primary key references auth.users on delete cascade,
  -- Null after the inviter has deleted the account. The row remains, because the friend may not redeem a second code.
  inviter_id uuid references auth.users on delete set null,
  coins bigint not null,
  created_at timestamptz not null default public.app_now()
);
create index on public.referral_redemptions (inviter_id);
alter table public.referral_redemptions enable row level security;

-- Friends -------------------------------------------------------------------------------------------------------------

-- A friendship is an accepted request.
create table public.friend_requests (
  id uuid primary key default gen_random_uuid(),
  from_user_id uuid not null references auth.users on delete cascade,
  to_user_id uuid not null references auth.users on delete cascade,
  status text not null default 'pending' check (status in ('pending', 'accepted', 'declined', 'cancelled')),
  created_at timestamptz not null default public.app_now(),
  updated_at timestamptz not null default public.app_now(),
  constraint not_to_oneself check (from_user_id <> to_user_id)
);
create unique index one_live_request_a_pair on public.friend_requests (
  least(from_user_id, to_user_id), greatest(from_user_id, to_user_id))
  where status in ('pending', 'accepted');
create index on public.friend_requests (from_user_id, status);
create index on public.friend_requests (to_user_id, status);
create index on public.friend_requests (from_user_id, created_at);
alter table public.friend_requests enable row level security;
alter publication supabase_realtime add table public.friend_requests;

-- Clubs ---------------------------------------------------------------------------------------------------------------

create table public.clubs (
  id uuid primary key default gen_random_uuid(),
  slug text not null unique,
  name text not null,
  motto text,
  emblem_seed text not null,
  language_code text not null,
  join_policy text not null check (join_policy in ('open', 'invite_only')),
  member_count integer not null default 0,
  max_members integer not null default 50,
  -- If the owner leaves or deletes the account, the trigger of the memberships makes another member the owner.
  owner_auth_user_id uuid not null,
  created_at timestamptz not null default public.app_now(),
  updated_at timestamptz not null default public.app_now()
);
create index on public.clubs (member_count desc, created_at desc);
alter table public.clubs enable row level security;

create table public.club_memberships (
  id uuid primary key default gen_random_uuid(),
  club_id uuid not null references public.clubs on delete cascade,
  auth_user_id uuid not null references auth.users on delete cascade unique,
  role text not null default 'member' check (role in ('owner', 'member')),
  joined_at timestamptz not null default public.app_now()
);
create index on public.club_memberships (club_id, joined_at);
alter table public.club_memberships enable row level security;

-- Rooms ---------------------------------------------------------------------------------------------------------------

-- Codes are never used twice: this table keeps all of them, so that a code identifies a single match.
create table public.rooms (
  id text primary key,
  room_code text not null unique check (room_code ~ '^[A-Z0-9]{6}$'),
  status text not null default 'lobby' check (status in ('lobby', 'playing', 'closed', 'abandoned')),
  host_profile_id uuid references public.profiles on delete set null,
  visibility text not null default 'private' check (visibility = 'private'),
  max_players integer not null default 4 check (max_players between 1 and 4),
  ruleset_version text not null default 'VELMORA_304_STANDARD_V1' check (length(ruleset_version) <= 100),
  opened_at timestamptz,
  created_at timestamptz not null default public.app_now(),
  check (id = room_code)
);
create index on public.rooms (host_profile_id);
alter table public.rooms enable row level security;

create table public.room_players (
  room_id text not null references public.rooms on delete cascade,
  seat_id text not null check (seat_id in ('P1', 'P2', 'P3', 'P4')),
  profile_id uuid not null references public.profiles on delete cascade,
  display_name text not null check (length(display_name) <= 60),
  team_id text not null,
  role text not null default 'player' check (role in ('host', 'player')),
  ready boolean not null default false,
  connected boolean not null default true,
  avatar_url text check (length(avatar_url) <= 2048),
  left_at timestamptz,
  last_seen_at timestamptz,
  check (team_id = case when seat_id in ('P1', 'P3') then 'A' else 'B' end)
);
create unique index one_player_a_seat on public.room_players (room_id, seat_id) where left_at is null;
create index on public.room_players (profile_id);
create index on public.room_players (room_id);
alter table public.room_players enable row level security;

create table public.room_matches (
  room_id text primary key references public.rooms on delete cascade,
  started_at timestamptz not null default public.app_now(),
  finished_at timestamptz,
  abandoned boolean not null default false,
  penalty_active boolean not null default false,
  hands_played integer not null default 0,
  winner_team text check (winner_team in ('A', 'B')),
  lifelines_a integer,
  lifelines_b integer
);
alter table public.room_matches enable row level security;

create table public.room_match_seats (
  room_id text references public.room_matches on delete cascade,
  seat_id text check (seat_id in ('P1', 'P2', 'P3', 'P4')),
  -- The match stays on record for the others when one of them deletes the account.
  user_id uuid references auth.users on delete set null,
  is_bot boolean not null default false,
  -- True if the player had not left before the end. Pages that were offline at the end find such matches later, so
  -- that their players get the reward.
  stayed boolean not null default false,
  primary key (room_id, seat_id)
);
create index on public.room_match_seats (user_id);
alter table public.room_match_seats enable row level security;

-- Leaving a match -----------------------------------------------------------------------------------------------------

-- Players with an account pay coins for leaving a private match. Guests have to wait, so their devices are stored.
create table public.guest_abandons (
  device_id text,
  room_id text references public.rooms on delete cascade,
  created_at timestamptz not null default public.app_now(),
  primary key (device_id, room_id)
);
create index on public.guest_abandons (room_id);
alter table public.guest_abandons enable row level security;

-- Kestani 29 ----------------------------------------------------------------------------------------------------------

create table public.kestani29_matches (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  created_at timestamptz not null default public.app_now(),
  finished_at timestamptz,
  match_mode text not null,
  seed integer not null,
  client_version text,
  client_build text,
  -- The player is always team A.
  winner_team text check (winner_team in ('A', 'B')),
  total_hands_played integer,
  final_match_points_a integer,
  final_match_points_b integer
);
create index on public.kestani29_matches (user_id, created_at desc);
alter table public.kestani29_matches enable row level security;

create table public.kestani29_user_stats (
  user_id uuid primary key references auth.users on delete cascade,
  total_matches integer not null default 0,
  total_wins integer not null default 0,
  total_hands_played integer not null default 0,
  rating_mu double precision not null default 25,
  rating_sigma double precision not null default 25.0 / 3,
  updated_at timestamptz not null default public.app_now()
);
create index on public.kestani29_user_stats (total_wins desc, total_matches, updated_at, user_id);
alter table public.kestani29_user_stats enable row level security;

-- Cups ----------------------------------------------------------------------------------------------------------------

-- Each event has an open round for all players, a cup for the best pairs, and a final.
create table public.tournament_events (
  event_slug text,
  phase_key text check (phase_key in ('open', 'cup', 'final')),
  starts_at timestamptz not null,
  -- The last moment of the phase.
  ends_at timestamptz not null,
  entry_coins bigint not null default 0,
  -- If null, the prize pool is 95% of the entry fees.
  guaranteed_pool bigint,
  primary key (event_slug, phase_key)
);
alter table public.tournament_events enable row level security;
insert into public.tournament_events values
  ('fathers-day', 'open', '2026-06-21T06:00:00Z', '2026-06-21T13:59:00Z', 2500, null),
  ('fathers-day', 'cup', '2026-06-21T15:00:00Z', '2026-06-21T17:59:00Z', 0, null),
  ('fathers-day', 'final', '2026-06-21T19:00:00Z', '2026-06-21T22:00:00Z', 0, null),
  ('grand-opening', 'open', '2026-06-13T00:00:00Z', '2026-06-17T23:59:00Z', 2500, 500000),
  ('grand-opening', 'cup', '2026-06-18T14:00:00Z', '2026-06-18T22:00:00Z', 0, 500000),
  ('grand-opening', 'final', '2026-06-19T18:00:00Z', '2026-06-19T22:00:00Z', 0, 500000),
  ('poson-heritage', 'open', '2026-06-29T06:00:00Z', '2026-06-29T13:59:00Z', 2500, null),
  ('poson-heritage', 'cup', '2026-06-29T15:00:00Z', '2026-06-29T17:59:00Z', 0, null),
  ('poson-heritage', 'final', '2026-06-29T19:00:00Z', '2026-06-29T22:00:00Z', 0, null);

create table public.tournament_entries (
  id uuid primary key default gen_random_uuid(),
  event_slug text not null,
  phase_key text not null,
  user_id uuid not null references auth.users on delete cascade,
  partner_user_id uuid references auth.users on delete set null,
  coins_paid bigint not null,
  entered_at timestamptz not null default public.app_now(),
  refunded_at timestamptz,
  foreign key (event_slug, phase_key) references public.tournament_events,
  unique (event_slug, phase_key, user_id)
);
create index on public.tournament_entries (user_id);
create index on public.tournament_entries (partner_user_id);
alter table public.tournament_entries enable row level security;

create table public.tournament_event_brackets (
  event_slug text,
  phase_key text,
  participant_count integer not null,
  total_rounds integer not null,
  status text not null,
  -- The time at which the prizes or refunds of the event were paid. Only set in the row of the cup.
  closed_at timestamptz,
  -- Set when the pairs are drawn, because nobody can enter after that.
  prize_pool bigint,
  primary key (event_slug, phase_key)
);
alter table public.tournament_event_brackets enable row level security;
alter publication supabase_realtime add table public.tournament_event_brackets;
alter table public.tournament_event_brackets replica identity full;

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
create index on public.tournament_event_matches (p1_user_id);
create index on public.tournament_event_matches (p1_partner_user_id);
create index on public.tournament_event_matches (p2_user_id);
create index on public.tournament_event_matches (p2_partner_user_id);
alter table public.tournament_event_matches enable row level security;
alter publication supabase_realtime add table public.tournament_event_matches;
alter table public.tournament_event_matches replica identity full;

create table public.tournament_event_leaderboards (
  event_slug text,
  phase_key text,
  user_id uuid references auth.users on delete cascade,
  rank integer,
  score bigint not null default 0,
  matches_won integer not null default 0,
  matches_played integer not null default 0,
  primary key (event_slug, phase_key, user_id)
);
create index on public.tournament_event_leaderboards (user_id);
alter table public.tournament_event_leaderboards enable row level security;
alter publication supabase_realtime add table public.tournament_event_leaderboards;
alter table public.tournament_event_leaderboards replica identity full;

-- Advertisements ------------------------------------------------------------------------------------------------------

-- The operators' settings for advertisements, in a single row.
create table public.ad_serve_config (
  id boolean primary key default true check (id),
  kill_switch_global boolean not null default false,
  kill_switch_per_placement jsonb not null default '{}' check (jsonb_typeof(kill_switch_per_placement) = 'object'),
  holdout_percent integer not null default 0 check (holdout_percent between 0 and 100),
  operator_notes text,
  updated_at timestamptz not null default public.app_now()
);
alter table public.ad_serve_config enable row level security;
insert into public.ad_serve_config default values;

create table public.ad_serve_config_audit (
  id uuid primary key default gen_random_uuid(),
  operator_id uuid references auth.users on delete set null,
  created_at timestamptz not null default public.app_now(),
  change_reason text,
  operator_notes text,
  old_values jsonb not null,
  new_values jsonb not null
);
create index on public.ad_serve_config_audit (operator_id);
alter table public.ad_serve_config_audit enable row level security;

create table public.ad_reward_grants (
  transaction_id text primary key,
  user_id uuid not null references auth.users on delete cascade,
  placement_id text not null,
  -- 0 if the advertisement was not paid, for example because of the daily limit.
  coins bigint not null,
  result jsonb not null,
  created_at timestamptz not null default public.app_now()
);
create index on public.ad_reward_grants (user_id, placement_id, created_at) where coins > 0;
create index on public.ad_reward_grants (created_at);
create index on public.ad_reward_grants (user_id, created_at);
alter table public.ad_reward_grants enable row level security;

create table public.ad_funnel_events (
  id bigint generated always as identity primary key,
  user_id uuid references auth.users on delete cascade,
  placement_id text not null,
  event_kind text not null,
  platform text not null,
  transaction_id text,
  coins_credited bigint not null default 0,
  metadata jsonb not null default '{}',
  created_at timestamptz not null default public.app_now()
);
create index on public.ad_funnel_events (created_at);
create index on public.ad_funnel_events (transaction_id);
create index on public.ad_funnel_events (user_id);
alter table public.ad_funnel_events enable row level security;

-- Notifications -------------------------------------------------------------------------------------------------------

create table public.notification_tokens (
  id bigint generated always as identity primary key,
  user_id uuid not null references auth.users on delete cascade,
  platform text not null check (platform in ('apns-ios', 'fcm-android', 'fcm-web')),
  token text not null unique,
  device_label text,
  created_at timestamptz not null default public.app_now()
);
create index on public.notification_tokens (user_id);
alter table public.notification_tokens enable row level security;

create table public.notification_outbox (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  title text not null,
  body text not null,
  -- Devices open this path without a check, so it must not lead to another site.
  deep_link text check (deep_link ~ '^/([^/\\]|$)'),
  status text not null default 'queued' check (status in ('queued', 'sent', 'failed')),
  created_at timestamptz not null default public.app_now(),
  sent_at timestamptz,
  opened_at timestamptz
);
create index on public.notification_outbox (created_at);
create index on public.notification_outbox (user_id);
alter table public.notification_outbox enable row level security;

-- Testers -------------------------------------------------------------------------------------------------------------

-- Internal testers can open the operator pages. Closed testers try the game before its release.
create table public.internal_testers (
  user_id uuid primary key references auth.users on delete cascade,
  added_at timestamptz not null default public.app_now(),
  note text
);
alter table public.internal_testers enable row level security;

create table public.closed_testers (
  user_id uuid primary key references auth.users on delete cascade,
  added_at timestamptz not null default public.app_now(),
  note text
);
alter table public.closed_testers enable row level security;

-- Figures for operators -----------------------------------------------------------------------------------------------

-- Errors and loading times, reported by pages.
create table public.client_quality_events (
  id uuid primary key default gen_random_uuid(),
  created_at timestamptz not null default public.app_now(),
  session_id text not null check (length(session_id) <= 200),
  user_id text check (length(user_id) <= 200),
  event_kind text not null check (length(event_kind) <= 200),
  error_signature text check (length(error_signature) <= 200),
  error_message text check (length(error_message) <= 1000),
  latency_ms integer check (latency_ms >= 0),
  app_version text check (length(app_version) <= 200),
  platform text not null check (platform in ('android', 'web')),
  url_path text check (length(url_path) <= 512),
  metadata jsonb default '{}' check (length(metadata::text) <= 10000)
);
create index on public.client_quality_events (session_id, created_at);
create index on public.client_quality_events (created_at);
alter table public.client_quality_events enable row level security;

-- A cache of the operators' figures, because other requests wait while they are counted.
create table private.founder_figures (
  window_days integer primary key,
  counted_at timestamptz not null,
  figures jsonb not null
);

-- The number of reports per hour. It is limited in total, because visitors can report without an account.
create table private.report_counts (
  table_name text primary key,
  hour timestamptz not null,
  reports integer not null
);
alter table private.report_counts enable row level security;

-- Live messages -------------------------------------------------------------------------------------------------------

-- Counts the invitations of each player on hosted platforms. The local backend limits them in its realtime service.
do $$
begin
  if to_regprocedure('realtime.send(jsonb,text,text,boolean)') is not null then
    create table private.invite_messages (
      user_id uuid not null references auth.users on delete cascade,
      sent_at timestamptz not null
    );
    create index on private.invite_messages (user_id, sent_at);
    alter table private.invite_messages enable row level security;
  end if;
end
$$;
