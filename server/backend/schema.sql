-- What the database holds now, by subject. The migrations beside this file make it; `npm run schema` writes it anew.
-- For reading, not for running. Each table is guarded by row level security, and where no policy and no grant stands,
-- pages reach it only through functions. The game server (service_role) may do everything in the schema "public".

-- Contents, with the tables of each subject:
--   Common ground            report_counts, settings
--   Accounts                 users, buckets, objects, profiles
--   Prices                   match_prices, card_back_prices, ad_placements, deck_prices, amounts, daily_bonuses,
--                            wheel_slots, prize_shares
--   Wallet                   wallets, wallet_ledger, user_activity
--   Daily bonus and wheel    daily_claims, daily_spins
--   Matches and ranks        ranked_seasons, ranked_ratings, match_results, player_stats
--   First steps              onboarding_state
--   Card backs and decks     card_back_ownership, deck_ownership
--   Referrals                referral_codes, referral_redemptions
--   Friends                  friend_requests
--   Clubs                    clubs, club_memberships
--   Rooms                    rooms, room_players, room_matches, room_match_seats
--   Leaving a match          guest_abandons
--   Kestani 29               kestani29_matches, kestani29_user_stats
--   Cups                     tournament_events, tournament_entries, tournament_event_brackets,
--                            tournament_event_matches, tournament_event_leaderboards
--   Advertisements           ad_serve_config, ad_serve_config_audit, ad_reward_grants, ad_funnel_events
--   Notifications            notification_tokens
--   Figures for operators    client_quality_events, notification_outbox, founder_figures
--   Testers                  internal_testers, closed_testers

-- Common ground -------------------------------------------------------------------------------------------------------

-- Visitors report without an account, under ids that their devices make up. So what they can fill is limited as a whole:
-- by the hour, by the size of a report, and by the 90 days that the operators' figures reach back.
create table private.report_counts (
  table_name text primary key,
  hour timestamptz not null,
  reports integer not null
);

-- Hosted platforms let nobody but themselves set parameters of the database, so what a deployment has to say stands in a
-- table: public_storage_url is the address at which the platform serves files.
create table private.settings (
  name text primary key,
  value text not null
);

-- The one clock. `app.clock_offset_ms` moves it, so that a dated event can be played on any day.
create function public.app_now() returns timestamptz
language sql stable as $$
  select now() + coalesce(nullif(current_setting('app.clock_offset_ms', true), ''), '0')::double precision
    * interval '1 millisecond'
$$;
grant execute on function public.app_now to anon, authenticated;

create function private.utc_day(p_at timestamptz) returns date
language sql immutable as $$ select (p_at at time zone 'UTC')::date $$;

create function private.utc_midnight(p_day date) returns timestamptz
language sql immutable as $$ select p_day::timestamp at time zone 'UTC' $$;

create function private.today() returns date
language sql stable as $$ select private.utc_day(public.app_now()) $$;

-- The caller's user id. A session outlives a deleted account, so the account is looked up too.
create function private.signed_in_user() returns uuid
language sql stable as $$ select id from auth.users where id = auth.uid() $$;

create function private.require_user() returns uuid
language plpgsql stable as $$
declare
  v_user uuid := (select id from auth.users where id = auth.uid());
begin
  if v_user is null then
    raise exception 'not authenticated' using errcode = '42501';
  end if;
  return v_user;
end
$$;

create function private.uuid_or_null(p_text text) returns uuid
language sql immutable as $$
  select case
    when p_text ~* '^\s*[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}\s*$' then trim(p_text)::uuid
  end
$$;

-- A number in [0, 1) that nobody can foresee; random() could be.
create function private.secure_random() returns double precision
language sql as $$
  select ('x' || left(gen_random_uuid()::text, 8))::bit(32)::bigint / 4294967296.0::double precision
$$;

-- Without characters that show nothing or turn the direction of the text after them. Joiners make Sinhala letters and
-- many emoji; after Latin letters they only make two names look the same.
-- Without control characters; blanks of every kind and new lines become plain blanks, so that a name made
-- of them is an empty one.
-- Only the beginning of an endless text is looked at: no name comes near it, and others would wait.
-- No letter carries more than four accents, as at the tables: a pile of them covers the lines above and below.
create function private.visible_text(p_text text) returns text
language sql immutable as $$
  select trim(regexp_replace(
    regexp_replace(
      regexp_replace(
        regexp_replace(
          regexp_replace(left(p_text, 1000), '[\u0009-\u000D\u0020\u0085\u00A0\u1680\u2000-\u200A\u2028\u2029\u202F\u205F\u3000]+', ' ', 'g'),
          '[\u0001-\u001F\u007F-\u009F\u00AD\u034F\u061C\u115F\u1160\u17B4\u17B5\u180B-\u180F\u200B\u200E\u200F\u202A-\u202E\u2060-\u206F\u2800\u3164\uFE00-\uFE0E\uFEFF\uFFA0\uFFF0-\uFFFB\U000E0000-\U000E0FFF]',
          '', 'g'),
        '(^|[\u0001-\u024F])[\u200C\u200D\uFE0F]+', '\1', 'g'),
      '([\u0300-\u036F\u1AB0-\u1AFF\u1DC0-\u1DFF\u20D0-\u20FF]{4})[\u0300-\u036F\u1AB0-\u1AFF\u1DC0-\u1DFF\u20D0-\u20FF]+', '\1', 'g'),
    ' +', ' ', 'g'))
$$;

-- What a few hundred players report in an hour. A house with more of them raises the setting reports_an_hour, or the
-- operators' figures lack what came after.
create function private.limit_reports() returns trigger
language plpgsql security definer set search_path = public, pg_temp set TimeZone = UTC as $$
begin
  if octet_length(new.metadata::text) > 2048 then
    new.metadata := '{}';
  end if;
  if coalesce((select value::integer from private.settings where name = 'reports_an_hour'), 2000) <= (
    select reports from private.report_counts
    where table_name = tg_table_name and hour = date_trunc('hour', app_now()))
  then
    return null;
  end if;
  return new;
end
$$;

-- Counts once for each request, and clears out once an hour.
create function private.count_reports() returns trigger
language plpgsql security definer set search_path = public, pg_temp set TimeZone = UTC as $$
declare
  v_added integer := (select count(*) from added);
  v_reports integer;
begin
  if v_added = 0 then
    return null;
  end if;
  insert into private.report_counts as c (table_name, hour, reports)
  values (tg_table_name, date_trunc('hour', app_now()), v_added)
  on conflict (table_name) do update set
    reports = excluded.reports + case when c.hour = excluded.hour then c.reports else 0 end,
    hour = excluded.hour
  returning reports into v_reports;
  if v_reports = v_added then
    execute format('delete from public.%I where created_at < app_now() - interval ''90 days''', tg_table_name);
  end if;
  return null;
end
$$;

create function private.limit_daily_rows() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_rows integer;
begin
  execute format(
    'select count(*) from public.%I where user_id = $1 and created_at > app_now() - interval ''1 day''', tg_table_name)
  into v_rows using new.user_id;
  if v_rows >= 300 then
    raise exception 'That is enough for one day.' using errcode = '23514';
  end if;
  return new;
end
$$;

create function private.follow_account_name() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_name text := private.name_for_new_user(new.raw_user_meta_data, new.email);
begin
  if v_name <> private.name_for_new_user(old.raw_user_meta_data, old.email) then
    update profiles set display_name = v_name, updated_at = app_now() where auth_user_id = new.id;
  end if;
  return null;
end
$$;

-- Accounts ------------------------------------------------------------------------------------------------------------

-- auth.users is the platform's. These are added to it:
create trigger create_profile after insert on auth.users
  for each row execute function private.create_profile();
create trigger remove_photos after delete on auth.users
  for each row execute function private.remove_photos();
create trigger follow_account_name after update of raw_user_meta_data on auth.users
  for each row execute function private.follow_account_name();

-- storage.buckets is the platform's. These are added to it:
grant select on storage.buckets to anon, authenticated;
create policy "everyone sees the public buckets" on storage.buckets for select
  using (public);

-- storage.objects is the platform's. These are added to it:
grant delete, insert, select, update on storage.objects to authenticated;
grant select on storage.objects to anon;
create policy "a player replaces own photos" on storage.objects for update to authenticated
  using (bucket_id = 'avatars' and split_part(name, '/', 1) = ((select auth.uid())::text)
    and not private.is_shown_photo(name))
  with check (bucket_id = 'avatars' and split_part(name, '/', 1) = ((select auth.uid())::text)
    and not private.is_shown_photo(name));
create policy "a player removes own photos" on storage.objects for delete to authenticated
  using (bucket_id = 'avatars' and split_part(name, '/', 1) = ((select auth.uid())::text));
create policy "a player adds own photos" on storage.objects for insert to authenticated
  with check (bucket_id = 'avatars' and split_part(name, '/', 1) = ((select auth.uid())::text)
    and (select private.has_room_for_photo()) and not private.is_shown_photo(name));
create policy "a player lists own photos" on storage.objects for select to authenticated
  using (bucket_id = 'avatars' and split_part(name, '/', 1) = ((select auth.uid())::text));

-- Public faces of the players: name and photo. One row for each account, made with the account.
create table public.profiles (
  id uuid default gen_random_uuid() primary key,
  auth_user_id uuid not null references auth.users(id) on delete cascade unique,
  display_name text not null default 'Player',
  avatar_url text,
  avatar_moderation_status text check (avatar_moderation_status in ('pending', 'approved', 'rejected')),
  equipped_card_back text,
  created_at timestamptz not null default app_now(),
  updated_at timestamptz not null default app_now(),
  -- A hosted backend takes a request back when its answer is not the one row that was asked for, and a player may ask
  -- for "the spin that won 6,000 coins". So the slot of a day is settled before: trying again draws nothing new.
  wheel_seed uuid not null default gen_random_uuid()
);
grant insert (auth_user_id, display_name, avatar_url) on public.profiles to authenticated;
grant update (display_name, avatar_url, updated_at) on public.profiles to authenticated;
grant select (id, auth_user_id, display_name, avatar_url) on public.profiles to anon, authenticated;
create policy "players see each other" on public.profiles for select to authenticated
  using (true);
create policy "a player makes the own profile" on public.profiles for insert to authenticated
  with check (auth_user_id = (select auth.uid()));
create policy "a player changes the own profile" on public.profiles for update to authenticated
  using (auth_user_id = (select auth.uid()))
  with check (auth_user_id = (select auth.uid()));
create trigger guard_profile before insert or update on public.profiles
  for each row execute function private.guard_profile();
-- Comes before the guard of the profile, which looks at the length.
create trigger a_visible_name before insert or update of display_name on public.profiles
  for each row execute function private.show_profile_name();
alter publication supabase_realtime add table public.profiles;

-- Any site can have a folder of that name, and whoever sees the picture calls there. `app.photo_hosts` names the hosts
-- that are this backend's own, with blanks between them; where it is not set, public_storage_url pins the address, as a
-- row of private.settings or as the parameter `app.public_storage_url`.
-- The folder stands right below that of all photos: one inside a helper's folder is the helper's, who could put another
-- picture there once the first had been approved.
create function private.is_own_photo(p_user uuid, p_url text) returns boolean
language sql stable as $$
  select length(p_url) <= 2048
    and p_url ~ ('^https?://[^/?#@\s]+/((?!avatars/)[A-Za-z0-9_-]+/)*avatars/' || p_user || '/[A-Za-z0-9_.-]+(\?[^#\s]*)?$')
    and starts_with(p_url, coalesce(current_setting('app.public_storage_url', true), ''))
    and not exists (
      select from private.settings
      where name = 'public_storage_url' and not starts_with(p_url, rtrim(value, '/') || '/'))
    and (coalesce(current_setting('app.photo_hosts', true), '') = ''
      or lower(regexp_replace(p_url, '^https?://\[?([^/\]]+?)\]?(:[0-9]+)?/.*$', '\1'))
        = any (string_to_array(current_setting('app.photo_hosts', true), ' ')))
$$;

create function private.guard_profile() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.display_name := coalesce(nullif(left(trim(new.display_name), 60), ''), 'Player');
  if new.avatar_url is not null and (tg_op = 'INSERT' or new.avatar_url is distinct from old.avatar_url) then
    if not private.is_own_photo(new.auth_user_id, new.avatar_url) then
      raise exception 'A profile photo must come from your own photo folder.' using errcode = '23514';
    end if;
    new.avatar_moderation_status := 'pending';
  elsif new.avatar_moderation_status = 'rejected' then
    -- Other players read the address without its status.
    new.avatar_url := null;
  elsif new.avatar_url is null then
    new.avatar_moderation_status := null;
  end if;
  return new;
end
$$;

create function private.name_for_new_user(p_metadata jsonb, p_email text) returns text
language sql immutable as $$
  with part as (select (regexp_split_to_array(split_part(trim(coalesce(p_email, '')), '@', 1), '[._+-]'))[1] as token)
  select coalesce(
    -- Providers write their own name over the others with each sign-in.
    nullif(trim(p_metadata ->> 'chosen_name'), ''),
    nullif(trim(p_metadata ->> 'name'), ''),
    nullif(trim(p_metadata ->> 'full_name'), ''),
    nullif(trim(p_metadata ->> 'display_name'), ''),
    nullif(upper(left(token, 1)) || substr(token, 2), ''),
    'Player')
  from part
$$;

create function private.create_profile() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  insert into profiles (auth_user_id, display_name)
  values (new.id, private.name_for_new_user(new.raw_user_meta_data, new.email))
  on conflict (auth_user_id) do nothing;
  return new;
end
$$;

create function private.my_profile() returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select id from profiles where auth_user_id = auth.uid()
$$;
grant execute on function private.my_profile to authenticated;

-- A player's own matches by game, for the devices that have not seen them. Others read of 304 alone, as before 0460.
create function public.get_public_profile_v1(p_target_user_id text) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform private.require_user();
  return (
    select jsonb_build_object(
      'auth_user_id', p.auth_user_id,
      'display_name', p.display_name,
      'avatar_url', case when p.avatar_moderation_status = 'approved' then p.avatar_url end,
      'updated_at', p.updated_at,
      'profile_level', b.xp / 500 + 1,
      'xp_total', b.xp,
      'games_played', coalesce(s.games_played, 0),
      'games_won', coalesce(s.games_won, 0),
      'games_lost', coalesce(s.games_lost, 0),
      'coins_balance', b.coins)
    from profiles p
      cross join lateral private.balances(p.auth_user_id) b
      left join player_stats s on s.user_id = p.auth_user_id
    where p.auth_user_id = private.uuid_or_null(p_target_user_id));
end
$$;
grant execute on function public.get_public_profile_v1 to anon, authenticated;

create function private.show_profile_name() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.display_name := private.visible_text(new.display_name);
  return new;
end
$$;

create function private.remove_photos() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
  begin
    -- Where the platform guards its files against plain deletes, this is its word for one that is meant.
    perform set_config('storage.allow_delete_query', 'true', true);
    delete from storage.objects where bucket_id = 'avatars' and split_part(name, '/', 1) = old.id::text;
    return null;
  end
  $$;

create function private.has_room_for_photo() returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
  begin
    return 20 > (
      select count(*) from storage.objects
      where bucket_id = 'avatars' and split_part(name, '/', 1) = auth.uid()::text);
  end
  $$;
grant execute on function private.has_room_for_photo to authenticated;

create function private.is_shown_photo(p_name text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
    select exists (
      select from profiles
      where auth_user_id = auth.uid()
        and regexp_replace(split_part(avatar_url, '?', 1), '^.*/', '') = regexp_replace(p_name, '^.*/', ''))
  $$;
grant execute on function private.is_shown_photo to authenticated;

create function public.get_my_career_v1()
  returns table (game text, matches_played integer, matches_won integer, hands_played integer)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query
    select 'velmora304', s.games_played, s.games_won, s.hands_played from player_stats s where s.user_id = v_user
    union all
    select 'kestani29', k.total_matches, k.total_wins, k.total_hands_played
    from kestani29_user_stats k where k.user_id = v_user;
end
$$;
grant execute on function public.get_my_career_v1 to anon, authenticated;

-- Prices --------------------------------------------------------------------------------------------------------------

-- Coins by table tier; '' is a match without one. A tier pays only players who hold its balance.
create table private.match_prices (
  tier text primary key,
  coins_win bigint not null,
  coins_other bigint not null,
  balance_needed bigint not null
);
insert into private.match_prices values
  ('', 150, 50, 0),
  ('classic_felt', 200, 80, 0),
  ('colombo_night', 2000, 450, 50000),
  ('kandy_gold', 1000, 250, 25000),
  ('royal_green', 500, 150, 2500),
  ('sapphire_table', 5000, 1050, 100000);

create table private.card_back_prices (
  back_id text primary key,
  price bigint not null
);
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

-- 'store' is the store's own button, which names no placement.
create table private.ad_placements (
  placement_id text primary key,
  coins bigint not null,
  daily_cap integer not null,
  minutes_between integer not null
);
insert into private.ad_placements values
  ('lobby_daily_chest', 500, 1, 1440),
  ('lobby_double_wheel_spin', 300, 1, 1440),
  ('post_match_coin_boost', 100, 6, 8),
  ('post_match_loss_consolation', 100, 3, 30),
  ('store', 100, 5, 5);

create table private.deck_prices (
  deck_id text primary key,
  price bigint not null
);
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

-- What things cost and pay stands in tables of the schema "private", as that of card backs, decks, matches and
-- advertisements did already. To change it, update the row in a new migration. XP for missions and season tiers follows
-- a rule, private.progress_xp.
create table private.amounts (
  name text primary key,
  amount bigint not null
);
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

create table private.daily_bonuses (
  streak_day integer primary key,
  coins bigint not null
);
insert into private.daily_bonuses values
  (1, 500),
  (2, 750),
  (3, 1000),
  (4, 1250),
  (5, 1500),
  (6, 2000),
  (7, 3000);

-- The daily wheel, clockwise from the top. Together the slots have 100 percent.
create table private.wheel_slots (
  slot integer primary key,
  coins bigint not null,
  xp bigint not null,
  percent integer not null
);
insert into private.wheel_slots values
  (0, 200, 0, 25),
  (1, 400, 0, 25),
  (2, 600, 0, 22),
  (3, 1000, 0, 13),
  (4, 1500, 0, 7),
  (5, 3000, 0, 4),
  (6, 0, 500, 3),
  (7, 6000, 0, 1);

-- Of a cup's pool, for the pairs of its final table. The last place takes what rounding leaves over.
create table private.prize_shares (
  place integer primary key,
  percent integer not null
);
insert into private.prize_shares values
  (1, 50),
  (2, 25),
  (3, 15),
  (4, 10);

create function private.bonus_coins(p_streak_day integer) returns bigint
language sql stable as $$ select coins from private.daily_bonuses where streak_day = p_streak_day $$;

create function private.wheel_slot(p_drawn double precision) returns integer
language sql stable as $$
  select slot from (select slot, sum(percent) over (order by slot) as reached from private.wheel_slots) slots
  where reached > p_drawn * 100 order by slot limit 1
$$;

create function private.progress_xp(p_claim text, out reason text, out xp bigint) returns record
language plpgsql as $$
declare
  v_part text[] := string_to_array(p_claim, '/');
  v_tier integer;
begin
  if p_claim ~ '^mission/\d{4}-\d\d-\d\d/\w+$' then
    -- The device's own day, also when it was long without a connection.
    if v_part[2] in (select (private.today() + days)::text from generate_series(-7, 1) as days) then
      reason := 'MISSION_COMPLETE';
      xp := case v_part[3] when 'complete_one_match' then 100 when 'win_one_match' then 150 when 'play_three_hands' then 75 end;
    end if;
  elsif p_claim ~ '^season/s1/(free|premium)/[1-4]?[1-9]$' then
    v_tier := v_part[4]::integer;
    reason := case v_part[3] when 'free' then 'SEASON_FREE_REWARD' else 'SEASON_PREMIUM_REWARD' end;
    xp := case when v_tier % 5 = 0 then null when v_part[3] = 'free' then 100 when v_tier % 2 = 1 then 200 end;
  end if;
end
$$;

create function private.prize_pool(p_event_slug text) returns bigint
language sql stable as $$
  select coalesce(e.guaranteed_pool, (
    select coalesce(sum(coins_paid), 0) * 95 / 100 from public.tournament_entries
    where event_slug = p_event_slug and refunded_at is null))
  from public.tournament_events e where e.event_slug = p_event_slug and e.phase_key = 'final'
$$;

-- An amount that is missing must not become nothing.
create function private.amount(p_name text) returns bigint
language plpgsql stable as $$
declare
  v_amount bigint;
begin
  select amount into strict v_amount from private.amounts where name = p_name;
  return v_amount;
end
$$;

-- Wallet --------------------------------------------------------------------------------------------------------------

-- Money. Balances change in one place, private.move_money, and every change leaves a line in the ledger.
create table public.wallets (
  user_id uuid primary key references auth.users(id) on delete cascade,
  coins bigint not null default 0 check (coins >= 0),
  gems bigint not null default 0 check (gems >= 0),
  xp bigint not null default 0 check (xp >= 0),
  trophies bigint not null default 0 check (trophies >= 0),
  created_at timestamptz not null default app_now(),
  updated_at timestamptz not null default app_now()
);

create table public.wallet_ledger (
  id uuid default gen_random_uuid() primary key,
  user_id uuid not null references auth.users(id) on delete cascade,
  currency text not null check (currency in ('coins', 'gems', 'xp', 'trophies')),
  delta bigint not null,
  balance_after bigint not null,
  reason_code text not null,
  source text not null check (source in ('system', 'play', 'support', 'test')),
  ref text not null,
  created_at timestamptz not null default app_now(),
  unique (user_id, currency, reason_code, ref)
);
create index on public.wallet_ledger (created_at);

create table public.user_activity (
  user_id uuid references auth.users(id) on delete cascade,
  day date,
  last_at timestamptz not null,
  primary key (user_id, day)
);
create index on public.user_activity (last_at);

-- Every visited screen stamps the day; a stamp less than a minute old stays, so that most visits write nothing.
create function private.stamp_activity(p_user uuid) returns void
language plpgsql as $$
begin
  if not exists (
    select from public.user_activity
    where user_id = p_user and day = private.today() and last_at > public.app_now() - interval '1 minute'
  ) then
    insert into public.user_activity as seen (user_id, day, last_at)
    values (p_user, private.today(), public.app_now())
    on conflict (user_id, day) do update set last_at = excluded.last_at where seen.last_at < excluded.last_at;
  end if;
end
$$;

-- Makes the wallet with its starter grant; true for the one call that made it.
create function private.open_wallet(p_user uuid) returns boolean
language plpgsql as $$
begin
  if exists (select from public.wallets where user_id = p_user) then
    return false;
  end if;
  insert into public.wallets (user_id) values (p_user) on conflict do nothing;
  if not found then
    return false;
  end if;
  perform private.move_money(p_user, 'coins', private.amount('starter_coins'), 'ONBOARDING_GRANT_COINS', 'starter');
  perform private.move_money(p_user, 'gems', private.amount('starter_gems'), 'ONBOARDING_GRANT_GEMS', 'starter');
  perform private.move_money(p_user, 'xp', private.amount('starter_xp'), 'ONBOARDING_GRANT_XP', 'starter');
  return true;
end
$$;

-- Holding the wallet row makes simultaneous requests of one player wait for each other. A procedure that pays
-- or charges takes it first, and looks for what it has already done only afterwards.
create function private.lock_wallet(p_user uuid) returns wallets
language plpgsql as $$
declare
  v_wallet public.wallets;
begin
  select * into v_wallet from public.wallets where user_id = p_user for update;
  if not found then
    perform private.open_wallet(p_user);
    select * into v_wallet from public.wallets where user_id = p_user for update;
  end if;
  return v_wallet;
end
$$;

-- Moves an amount once for each (user, currency, reason, ref); false when that has been done before.
-- More than the balance cannot be taken: the caller checks first, and the table refuses otherwise.
create function private.move_money(p_user uuid, p_currency text, p_delta bigint, p_reason text, p_ref text,
  p_source text default 'system')
  returns boolean
language plpgsql as $$
declare
  v_balance bigint;
begin
  perform private.lock_wallet(p_user);
  if exists (
    select from public.wallet_ledger
    where user_id = p_user and currency = p_currency and reason_code = p_reason and ref = p_ref
  ) then
    return false;
  end if;
  update public.wallets set
    coins = coins + case p_currency when 'coins' then p_delta else 0 end,
    gems = gems + case p_currency when 'gems' then p_delta else 0 end,
    xp = xp + case p_currency when 'xp' then p_delta else 0 end,
    trophies = trophies + case p_currency when 'trophies' then p_delta else 0 end,
    updated_at = public.app_now()
  where user_id = p_user
  returning case p_currency when 'coins' then coins when 'gems' then gems when 'xp' then xp else trophies end
  into v_balance;
  insert into public.wallet_ledger (user_id, currency, delta, balance_after, reason_code, source, ref)
  values (p_user, p_currency, p_delta, v_balance, p_reason, p_source, p_ref);
  if p_user = auth.uid() then
    perform private.stamp_activity(p_user);
  end if;
  return true;
end
$$;

-- A player whose wallet is still to be made sees what it will hold: the lobby asks for everything at once,
-- and the answers arrive in any order.
create function private.balances(p_user uuid) returns table (coins bigint, gems bigint, xp bigint, trophies bigint)
language sql stable as $$
  select coalesce(w.coins, private.amount('starter_coins')), coalesce(w.gems, private.amount('starter_gems')),
    coalesce(w.xp, private.amount('starter_xp')), coalesce(w.trophies, 0)
  from (select) as one left join public.wallets w on w.user_id = p_user
$$;

create function public.init_signed_in_wallet_v1()
  returns table (user_id uuid, coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint,
    grant_applied_now boolean)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_new boolean := private.open_wallet(v_user);
begin
  perform private.stamp_activity(v_user);
  return query select v_user, b.coins, b.gems, b.xp, b.trophies, v_new from private.balances(v_user) b;
end
$$;
grant execute on function public.init_signed_in_wallet_v1 to anon, authenticated;

create function public.claim_progress_xp_v1(p_claim text) returns table (xp_awarded bigint, xp_total bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_due record;
  v_paid bigint := 0;
begin
  select * into v_due from private.progress_xp(p_claim);
  if v_due.xp is not null and private.move_money(v_user, 'xp', v_due.xp, v_due.reason, p_claim) then
    v_paid := v_due.xp;
  end if;
  return query select v_paid, b.xp from private.balances(v_user) b;
end
$$;
grant execute on function public.claim_progress_xp_v1 to anon, authenticated;

create function public.get_my_progress_claims_v1() returns table (claims text[])
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query
    select coalesce(array_agg(ref order by ref), '{}') from wallet_ledger
    where user_id = v_user and currency = 'xp' and (
      reason_code = 'MISSION_COMPLETE' and ref >= 'mission/' || (private.today() - 2)
      or reason_code in ('SEASON_FREE_REWARD', 'SEASON_PREMIUM_REWARD'));
end
$$;
grant execute on function public.get_my_progress_claims_v1 to anon, authenticated;

-- Daily bonus and wheel -----------------------------------------------------------------------------------------------

-- Once a UTC day: the bonus and the wheel. Both count a streak of seven days that starts over after the
-- seventh day and after a missed one.
create table public.daily_claims (
  user_id uuid references auth.users(id) on delete cascade,
  claim_date date,
  streak_day integer not null check (streak_day >= 1 and streak_day <= 7),
  coins bigint not null,
  xp bigint not null,
  primary key (user_id, claim_date)
);

create table public.daily_spins (
  user_id uuid references auth.users(id) on delete cascade,
  spin_date date,
  streak_day integer not null check (streak_day >= 1 and streak_day <= 7),
  slot_index integer not null check (slot_index >= 0 and slot_index <= 7),
  base_coins bigint not null,
  base_xp bigint not null,
  multiplier integer not null,
  awarded_coins bigint not null,
  awarded_xp bigint not null,
  primary key (user_id, spin_date)
);

create function private.streak_day_after(p_last_day date, p_last_streak integer, p_day date) returns integer
language sql immutable as $$ select case when p_last_day = p_day - 1 then p_last_streak % 7 + 1 else 1 end $$;

create function public.get_daily_claim_status_v1()
  returns table (user_id uuid, claim_date_utc text, can_claim boolean, already_claimed_today boolean,
    current_streak_day integer, next_streak_day integer, coins_available bigint, xp_available bigint,
    coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_today date := private.today();
  v_last daily_claims;
  v_claimed boolean;
  v_next integer;
begin
  select c.* into v_last from daily_claims c
  where c.user_id = v_user and c.claim_date <= v_today order by c.claim_date desc limit 1;
  v_claimed := coalesce(v_last.claim_date = v_today, false);
  v_next := private.streak_day_after(v_last.claim_date, v_last.streak_day, v_today + v_claimed::integer);
  return query
    select v_user, v_today::text, not v_claimed, v_claimed,
      case when v_last.claim_date >= v_today - 1 then v_last.streak_day else 0 end,
      v_next, private.bonus_coins(v_next), private.amount('daily_bonus_xp'),
      b.coins, b.gems, b.xp, b.trophies
    from private.balances(v_user) b;
end
$$;
grant execute on function public.get_daily_claim_status_v1 to anon, authenticated;

create function public.claim_daily_bonus_v1()
  returns table (user_id uuid, claim_date_utc text, can_claim boolean, already_claimed_today boolean,
    current_streak_day integer, next_streak_day integer, coins_available bigint, xp_available bigint,
    coins_balance bigint, gems_balance bigint, xp_total bigint, trophies_balance bigint, claimed_now boolean)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_now boolean := false;
  v_status record;
  v_base bigint := private.bonus_coins(1);
begin
  perform private.lock_wallet(v_user);
  select * into v_status from get_daily_claim_status_v1();
  if v_status.can_claim then
    v_now := true;
    insert into daily_claims (user_id, claim_date, streak_day, coins, xp)
    values (
      v_user, v_status.claim_date_utc::date, v_status.next_streak_day, v_status.coins_available, v_status.xp_available);
    perform private.move_money(v_user, 'coins', v_base, 'DAILY_LOGIN_BASE', v_status.claim_date_utc);
    if v_status.coins_available > v_base then
      perform private.move_money(
        v_user, 'coins', v_status.coins_available - v_base, 'DAILY_LOGIN_STREAK', v_status.claim_date_utc);
    end if;
    perform private.move_money(v_user, 'xp', v_status.xp_available, 'DAILY_LOGIN_XP', v_status.claim_date_utc);
  end if;
  return query select s.*, v_now from get_daily_claim_status_v1() s;
end
$$;
grant execute on function public.claim_daily_bonus_v1 to anon, authenticated;

create function public.get_daily_spin_status_v1()
  returns table (user_id uuid, spin_date_utc text, can_spin boolean, already_spun_today boolean,
    last_slot_index integer, last_base_coins bigint, last_base_xp bigint, last_multiplier integer,
    last_awarded_coins bigint, last_awarded_xp bigint, streak_day integer, coins_balance bigint, gems_balance bigint,
    xp_total bigint, trophies_balance bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_today date := private.today();
  v_last daily_spins;
  v_spun boolean;
begin
  select s.* into v_last from daily_spins s
  where s.user_id = v_user and s.spin_date <= v_today order by s.spin_date desc limit 1;
  v_spun := coalesce(v_last.spin_date = v_today, false);
  return query
    select v_user, v_today::text, not v_spun, v_spun,
      v_last.slot_index, coalesce(v_last.base_coins, 0), coalesce(v_last.base_xp, 0), coalesce(v_last.multiplier, 1),
      coalesce(v_last.awarded_coins, 0), coalesce(v_last.awarded_xp, 0),
      case when v_spun then v_last.streak_day
        else private.streak_day_after(v_last.spin_date, v_last.streak_day, v_today) end,
      b.coins, b.gems, b.xp, b.trophies
    from private.balances(v_user) b;
end
$$;
grant execute on function public.get_daily_spin_status_v1 to anon, authenticated;

create function public.spin_daily_wheel_v1()
  returns table (user_id uuid, spin_date_utc text, can_spin boolean, already_spun_today boolean,
    last_slot_index integer, last_base_coins bigint, last_base_xp bigint, last_multiplier integer,
    last_awarded_coins bigint, last_awarded_xp bigint, streak_day integer, coins_balance bigint, gems_balance bigint,
    xp_total bigint, trophies_balance bigint, spun_now boolean)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_now boolean := false;
  v_status record;
  v_slot integer := private.wheel_slot(private.wheel_draw(v_user, private.today()));
  v_coins bigint := (select coins from private.wheel_slots where slot = v_slot);
  v_xp bigint := (select xp from private.wheel_slots where slot = v_slot);
  v_multiplier integer;
begin
  perform private.lock_wallet(v_user);
  select * into v_status from get_daily_spin_status_v1();
  if v_status.can_spin then
    v_now := true;
    v_multiplier := case v_status.streak_day when 7 then 2 else 1 end;
    insert into daily_spins values (
      v_user, v_status.spin_date_utc::date, v_status.streak_day, v_slot,
      v_coins, v_xp, v_multiplier, v_coins * v_multiplier, v_xp * v_multiplier);
    if v_coins > 0 then
      perform private.move_money(
        v_user, 'coins', v_coins * v_multiplier, 'DAILY_WHEEL_COINS', v_status.spin_date_utc);
    else
      perform private.move_money(v_user, 'xp', v_xp * v_multiplier, 'DAILY_WHEEL_XP', v_status.spin_date_utc);
    end if;
  end if;
  return query select s.*, v_now from get_daily_spin_status_v1() s;
end
$$;
grant execute on function public.spin_daily_wheel_v1 to anon, authenticated;

-- In [0, 1), the same all day. Nobody can foresee it, since no page may read the seed.
create function private.wheel_draw(p_user uuid, p_day date) returns double precision
language sql stable as $$
  select ('x' || left(encode(sha256(convert_to(
      coalesce((select wheel_seed from public.profiles where auth_user_id = p_user), p_user) || '/' || p_day, 'UTF8')),
    'hex'), 8))::bit(32)::bigint / 4294967296.0::double precision
$$;

-- Matches and ranks ---------------------------------------------------------------------------------------------------

-- The ranked ladder: one season at a time, everybody starts it at 1000.
create table public.ranked_seasons (
  id uuid default gen_random_uuid() primary key,
  slug text not null unique,
  display_name text not null,
  subtitle text,
  starts_at timestamptz not null,
  ends_at timestamptz not null,
  is_active boolean not null default false,
  check (starts_at < ends_at)
);
create unique index on public.ranked_seasons (is_active) where is_active;

create table public.ranked_ratings (
  season_id uuid references ranked_seasons(id) on delete cascade,
  user_id uuid references auth.users(id) on delete cascade,
  rating integer not null default 1000 check (rating >= 0),
  rating_peak integer not null default 1000,
  games_played integer not null default 0,
  games_won integer not null default 0,
  updated_at timestamptz not null default app_now(),
  primary key (season_id, user_id)
);
create index on public.ranked_ratings (season_id, rating desc, games_won desc, updated_at, user_id);
create index on public.ranked_ratings (user_id);

-- What a finished match pays, and the statistics counted from it.
create table public.match_results (
  user_id uuid references auth.users(id) on delete cascade,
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
  awarded_at timestamptz not null default app_now(),
  stats_at timestamptz,
  game text not null default 'velmora304' check (game in ('velmora304', 'kestani29')),
  primary key (user_id, match_id)
);
create index on public.match_results (user_id, awarded_at);
create index on public.match_results (awarded_at);
create trigger note_game before insert on public.match_results
  for each row execute function private.note_game_of_match();

create table public.player_stats (
  user_id uuid primary key references auth.users(id) on delete cascade,
  games_played integer not null default 0,
  games_won integer not null default 0,
  games_lost integer not null default 0,
  hands_played integer not null default 0
);

-- The running season. The first caller after its end opens the next one, so that nobody has to be awake for it.
create function private.current_season() returns ranked_seasons
language plpgsql set TimeZone = UTC as $$
declare
  v_now timestamptz := public.app_now();
  v_season public.ranked_seasons;
  v_start timestamptz;
  v_number integer;
begin
  select * into v_season from public.ranked_seasons where is_active;
  if v_season.ends_at > v_now then
    return v_season;
  end if;
  perform pg_advisory_xact_lock(hashtext('ranked_seasons'));
  select * into v_season from public.ranked_seasons where is_active;
  if v_season.ends_at > v_now then
    return v_season;
  end if;
  v_start := coalesce(v_season.ends_at, private.utc_midnight(private.today()));
  v_start := v_start + interval '90 days'
    * floor(extract(epoch from v_now - v_start) / extract(epoch from interval '90 days'));
  select count(*) + 1 into v_number from public.ranked_seasons;
  update public.ranked_seasons set is_active = false where is_active;
  insert into public.ranked_seasons (slug, display_name, starts_at, ends_at, is_active)
  values ('season-' || v_number, 'Season ' || v_number, v_start, v_start + interval '90 days', true)
  returning * into v_season;
  return v_season;
end
$$;

create function private.rate_match(p_user uuid, p_won boolean) returns void
language sql as $$
  insert into public.ranked_ratings as r (season_id, user_id, rating, rating_peak, games_played, games_won)
  values ((private.current_season()).id, p_user,
    case when p_won then 1020 else 985 end, case when p_won then 1020 else 1000 end, 1, p_won::integer)
  on conflict (season_id, user_id) do update set
    rating = greatest(0, r.rating + case when p_won then 20 else -15 end),
    rating_peak = greatest(r.rating_peak, r.rating + case when p_won then 20 else 0 end),
    games_played = r.games_played + 1,
    games_won = r.games_won + p_won::integer,
    updated_at = public.app_now()
$$;

create function public.get_active_ranked_season_v1() returns jsonb
language sql security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('ok', true, 'season', to_jsonb(s)) from private.current_season() s
$$;
grant execute on function public.get_active_ranked_season_v1 to anon, authenticated;

create function public.get_my_rank_v1() returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_season uuid;
  v_mine ranked_ratings;
begin
  if v_user is null then
    return jsonb_build_object('ok', false, 'error', 'unauthenticated', 'rank', null);
  end if;
  v_season := (private.current_season()).id;
  select * into v_mine from ranked_ratings where season_id = v_season and user_id = v_user;
  return jsonb_build_object('ok', true, 'rank', case when v_mine.user_id is not null then jsonb_build_object(
    'rating', v_mine.rating,
    'rating_peak', v_mine.rating_peak,
    'games_played', v_mine.games_played,
    'games_won', v_mine.games_won,
    'rank', 1 + (
      select count(*) from ranked_ratings r
      where r.season_id = v_season
        and (-r.rating, -r.games_won, r.updated_at, r.user_id)
          < (-v_mine.rating, -v_mine.games_won, v_mine.updated_at, v_mine.user_id)),
    'total_ranked', (select count(*) from ranked_ratings r where r.season_id = v_season)) end);
end
$$;
grant execute on function public.get_my_rank_v1 to anon, authenticated;

create function public.get_ranked_leaderboard_v1(p_limit integer default 100)
  returns table (user_id uuid, display_name text, avatar_url text, rating integer, rating_peak integer,
    games_played integer, games_won integer, rank bigint)
language sql security definer set search_path = public, pg_temp as $$
  select r.user_id, p.display_name, case when p.avatar_moderation_status = 'approved' then p.avatar_url end,
    r.rating, r.rating_peak, r.games_played, r.games_won,
    row_number() over (order by r.rating desc, r.games_won desc, r.updated_at, r.user_id)
  from ranked_ratings r join profiles p on p.auth_user_id = r.user_id
  where r.season_id = (select id from private.current_season())
  order by r.rating desc, r.games_won desc, r.updated_at, r.user_id
  limit least(greatest(coalesce(p_limit, 100), 1), 200)
$$;
grant execute on function public.get_ranked_leaderboard_v1 to anon, authenticated;

-- The match as the server knows it: what the page said, overruled by the records held here.
-- refusal is null when the match may be paid.
-- It takes the ids of 29, too.
create function private.judge_match(p_user uuid, p_match_id text, p_mode text, p_outcome text, p_match_type text,
  p_hands numeric, out outcome text, out hands integer, out refusal text)
  returns record
language plpgsql as $$
declare
  v_match public.room_matches;
  v_seat text;
  v_29 public.kestani29_matches;
begin
  if coalesce(p_match_id, '') = '' then
    refusal := 'INVALID_INPUT';
  elsif p_mode is null or p_mode not in ('quickplay', 'pro', 'private') then
    refusal := 'INELIGIBLE_MODE';
  elsif p_match_id !~ (case p_mode
    when 'private' then '^[A-Z0-9]{6}$'
    else '^((k29-)?[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}|qp-[0-9]{1,16}-[0-9a-z]{1,8})$' end)
    or p_outcome is null or p_outcome not in ('win', 'loss', 'draw')
  then
    refusal := 'INVALID_INPUT';
  elsif p_match_type is null or p_match_type not in ('completed', 'tournament') then
    refusal := 'INELIGIBLE_MATCH_TYPE';
  end if;
  if refusal is not null then
    return;
  end if;

  outcome := p_outcome;
  hands := least(greatest(floor(coalesce(p_hands, 0)), 0), 1000);
  if p_mode = 'private' then
    select m.* into v_match from public.room_matches m
    where m.room_id = p_match_id and m.finished_at is not null and not m.abandoned;
    select s.seat_id into v_seat from public.room_match_seats s
    where s.room_id = v_match.room_id and s.user_id = p_user;
    if v_seat is null then
      refusal := 'NOT_IN_MATCH';
      return;
    end if;
    outcome := case when v_match.winner_team is null then 'draw'
      when v_match.winner_team = private.team_of(v_seat) then 'win' else 'loss' end;
    hands := v_match.hands_played;
  else
    select * into v_29 from public.kestani29_matches where id = private.uuid_or_null(p_match_id);
    if v_29.user_id <> p_user then
      refusal := 'NOT_IN_MATCH';
      return;
    elsif v_29.finished_at is not null then
      outcome := case v_29.winner_team when 'A' then 'win' else 'loss' end;
      hands := v_29.total_hands_played;
    end if;
  end if;
  if hands < 1 then
    refusal := 'INELIGIBLE_PROGRESS';
  end if;
end
$$;

-- With forty paid matches a day at private tables, too.
-- A private match pays what private matches pay, whatever tier somebody names.
create function public.grant_match_reward_v2(p_match_id text, p_mode text, p_outcome text, p_match_type text,
  p_hands_played numeric, p_table_tier text)
  returns table (user_id uuid, match_id text, reason_code text, already_granted boolean, granted_now boolean,
    coins_awarded bigint, xp_awarded bigint, trophies_delta bigint, coins_balance bigint, xp_total bigint,
    trophies_balance bigint, awarded_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
  v_mode text := lower(trim(p_mode));
  v_id text := case when v_mode = 'private' then upper(trim(p_match_id)) else lower(trim(p_match_id)) end;
  v_match record;
  v_first match_results;
  v_tier text;
  v_price private.match_prices;
  v_coins bigint;
  v_reason text;
begin
  select * into v_match
  from private.judge_match(v_user, v_id, v_mode, lower(trim(p_outcome)), lower(trim(p_match_type)), p_hands_played);
  v_reason := v_match.refusal;

  if v_reason is null then
    v_coins := (private.lock_wallet(v_user)).coins;
    select * into v_first from match_results where user_id = v_user and match_id = v_id;
    if found then
      v_reason := 'ALREADY_GRANTED';
    elsif 40 <= (
      -- Of each kind: for matches on the device only its word stands, and friends can lose at a private table on
      -- purpose.
      select count(*) from match_results
      where user_id = v_user and awarded_at >= private.utc_midnight(private.today())
        and (mode = 'private') = (v_mode = 'private')
    ) then
      v_reason := 'DAILY_LIMIT';
    end if;
  end if;

  if v_reason is null then
    -- Private tables have none.
    select tier into v_tier from private.match_prices
    where tier = lower(trim(p_table_tier)) and tier <> '' and v_mode <> 'private';
    select * into v_price from private.match_prices
    where tier in ('', v_tier) and balance_needed <= v_coins
    order by balance_needed desc, tier desc limit 1;

    perform private.move_money(v_user, 'coins', v_price.coins_other, 'MATCH_COMPLETE_COINS', v_id, 'play');
    perform private.move_money(v_user, 'xp', private.amount('match_xp'), 'MATCH_COMPLETE_XP', v_id, 'play');
    if v_match.outcome = 'win' then
      perform private.move_money(
        v_user, 'coins', v_price.coins_win - v_price.coins_other, 'MATCH_WIN_COINS', v_id, 'play');
      perform private.move_money(v_user, 'xp', private.amount('match_win_xp'), 'MATCH_WIN_XP', v_id, 'play');
    end if;
    insert into match_results (
      user_id, match_id, mode, outcome, match_type, hands_played, table_tier, reason_code, coins, xp)
    values (
      v_user, v_id, v_mode, v_match.outcome, lower(trim(p_match_type)), v_match.hands, v_tier, 'GRANTED',
      case v_match.outcome when 'win' then v_price.coins_win else v_price.coins_other end,
      private.amount('match_xp') + case v_match.outcome when 'win' then private.amount('match_win_xp') else 0 end)
    returning * into v_first;
    v_reason := 'GRANTED';
  end if;

  return query
    select v_user, v_id, v_reason, v_reason = 'ALREADY_GRANTED', v_reason = 'GRANTED',
      coalesce(v_first.coins, 0), coalesce(v_first.xp, 0), coalesce(v_first.trophies, 0),
      b.coins, b.xp, b.trophies, v_first.awarded_at
    from private.balances(v_user) b;
end
$$;
grant execute on function public.grant_match_reward_v2 to anon, authenticated;

create function public.grant_match_reward_v1(p_match_id text, p_mode text, p_outcome text, p_match_type text,
  p_hands_played numeric)
  returns table (user_id uuid, match_id text, reason_code text, already_granted boolean, granted_now boolean,
    coins_awarded bigint, xp_awarded bigint, trophies_delta bigint, coins_balance bigint, xp_total bigint,
    trophies_balance bigint, awarded_at timestamptz)
language sql security definer set search_path = public, pg_temp as $$
  select * from grant_match_reward_v2(p_match_id, p_mode, p_outcome, p_match_type, p_hands_played, null)
$$;
grant execute on function public.grant_match_reward_v1 to anon, authenticated;

-- Counts a paid match once; outcome and hands come from the payment, not from the page. A match on the device is paid by
-- the hands before its last one, which the player has played as well.
-- Matches of 29 touch neither the figures nor the rating of 304; 29 has its own.
create function public.record_player_stats_v1(p_match_id text, p_outcome text default null,
  p_hands_played integer default 0, p_card_points_for integer default 0, p_card_points_against integer default 0)
  returns table (match_id text, already_recorded boolean, games_played integer, games_won integer, games_lost integer)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
  v_id text := trim(p_match_id);
  v_match match_results;
  v_counted boolean := false;
  v_rated_today integer;
begin
  perform from wallets where user_id = v_user for update;
  select * into v_match from match_results
  where user_id = v_user and match_id in (lower(v_id), upper(v_id)) and reason_code = 'GRANTED';
  if v_match.stats_at is null and v_match.match_id is not null then
    if v_match.outcome <> 'draw' and v_match.game = 'velmora304' then
      insert into player_stats as s (user_id, games_played, games_won, games_lost, hands_played)
      values (v_user, 1, (v_match.outcome = 'win')::integer, (v_match.outcome = 'loss')::integer,
        v_match.hands_played + (v_match.mode in ('quickplay', 'pro'))::integer)
      on conflict (user_id) do update set
        games_played = s.games_played + 1,
        games_won = s.games_won + excluded.games_won,
        games_lost = s.games_lost + excluded.games_lost,
        hands_played = s.hands_played + excluded.hands_played;
      if v_match.mode in ('quickplay', 'pro') then
        select count(*) into v_rated_today from match_results
        where user_id = v_user and stats_at >= private.utc_midnight(private.today())
          and mode in ('quickplay', 'pro') and outcome <> 'draw' and game = 'velmora304';
        if v_rated_today < 20 then
          perform private.rate_match(v_user, v_match.outcome = 'win');
        end if;
      end if;
    end if;
    update match_results set stats_at = app_now() where user_id = v_user and match_id = v_match.match_id;
    v_counted := true;
  end if;
  return query
    select v_id, v_match.match_id is not null and not v_counted,
      coalesce(s.games_played, 0), coalesce(s.games_won, 0), coalesce(s.games_lost, 0)
    from (select) as one left join player_stats s on s.user_id = v_user;
end
$$;
grant execute on function public.record_player_stats_v1 to anon, authenticated;

-- A page that got no record of a match of 29 pays it under an id of its own, 'k29-' and a UUID.
create function private.note_game_of_match() returns trigger
language plpgsql as $$
begin
  if new.match_id like 'k29-%'
    or exists (select from public.kestani29_matches where id = private.uuid_or_null(new.match_id))
  then
    new.game := 'kestani29';
  end if;
  return new;
end
$$;

-- The player's matches at private tables that nobody has claimed yet, the newest first. Those beyond the forty that a day
-- pays are no longer waiting for anything.
create function public.get_my_unclaimed_matches_v1()
  returns table (match_id text, seat_id text, hands_played integer, lifelines_a integer, lifelines_b integer)
language plpgsql stable security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
begin
  return query
    select m.room_id, s.seat_id, m.hands_played, m.lifelines_a, m.lifelines_b
    from room_match_seats s join room_matches m on m.room_id = s.room_id,
      date_trunc('day', m.finished_at, 'UTC') as day
    where s.user_id = v_user and s.stayed and not m.abandoned and m.hands_played > 0
      and m.finished_at > app_now() - interval '30 days'
      and not exists (select from match_results r where r.user_id = v_user and r.match_id = m.room_id)
      and 40 > (
        select count(*) from match_results r
        where r.user_id = v_user and r.mode = 'private' and r.awarded_at >= day and r.awarded_at < day + interval '1 day')
    order by m.finished_at desc limit 5;
end
$$;
grant execute on function public.get_my_unclaimed_matches_v1 to anon, authenticated;

-- First steps ---------------------------------------------------------------------------------------------------------

-- How far a player is in the first-steps lesson, and its one-time reward.
create table public.onboarding_state (
  user_id uuid primary key references auth.users(id) on delete cascade,
  current_step_id text not null default 'welcome',
  step_index integer not null default 0,
  total_elapsed_ms bigint not null default 0,
  completed_at timestamptz,
  skipped_at timestamptz,
  bundle_granted_at timestamptz,
  updated_at timestamptz not null default app_now()
);

create function public.get_onboarding_status_v1()
  returns table (user_id uuid, current_step_id text, step_index integer, total_steps integer, total_elapsed_ms bigint,
    completed_at timestamptz, skipped_at timestamptz, reward_granted boolean, has_seen boolean, updated_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
begin
  insert into onboarding_state (user_id) values (v_user) on conflict do nothing;
  return query
    select o.user_id, o.current_step_id, o.step_index, 6, o.total_elapsed_ms, o.completed_at, o.skipped_at,
      o.bundle_granted_at is not null, coalesce(o.completed_at, o.skipped_at) is not null, o.updated_at
    from onboarding_state o where o.user_id = v_user;
end
$$;
grant execute on function public.get_onboarding_status_v1 to anon, authenticated;

create function public.update_onboarding_step_v1(p_step_id text, p_step_index integer, p_elapsed_ms_delta integer)
  returns table (user_id uuid, current_step_id text, step_index integer, total_steps integer, total_elapsed_ms bigint,
    completed_at timestamptz, skipped_at timestamptz, reward_granted boolean, has_seen boolean, updated_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  -- The step names its own place, so the two cannot disagree.
  v_index integer := array_position(
    array['welcome', 'deal_demo', 'first_bid', 'first_play', 'first_win', 'complete'], p_step_id) - 1;
begin
  perform get_onboarding_status_v1();
  update onboarding_state set
    current_step_id = p_step_id,
    step_index = v_index,
    total_elapsed_ms = total_elapsed_ms + least(greatest(coalesce(p_elapsed_ms_delta, 0), 0), 3600000),
    updated_at = app_now()
  where user_id = auth.uid() and v_index is not null;
  return query select * from get_onboarding_status_v1();
end
$$;
grant execute on function public.update_onboarding_step_v1 to anon, authenticated;

create function public.complete_onboarding_v1(p_skipped boolean default false)
  returns table (user_id uuid, current_step_id text, step_index integer, total_steps integer, total_elapsed_ms bigint,
    completed_at timestamptz, skipped_at timestamptz, reward_granted boolean, has_seen boolean, updated_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
begin
  perform get_onboarding_status_v1();
  update onboarding_state set
    completed_at = case when p_skipped then completed_at else coalesce(completed_at, app_now()) end,
    skipped_at = case when p_skipped then coalesce(skipped_at, app_now()) else skipped_at end,
    updated_at = app_now()
  where user_id = auth.uid();
  return query select * from get_onboarding_status_v1();
end
$$;
grant execute on function public.complete_onboarding_v1 to anon, authenticated;

create function public.reset_onboarding_state_v1()
  returns table (user_id uuid, current_step_id text, step_index integer, total_steps integer, total_elapsed_ms bigint,
    completed_at timestamptz, skipped_at timestamptz, reward_granted boolean, has_seen boolean, updated_at timestamptz)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
begin
  perform get_onboarding_status_v1();
  update onboarding_state set
    current_step_id = 'welcome', step_index = 0, total_elapsed_ms = 0,
    completed_at = null, skipped_at = null, updated_at = app_now()
  where user_id = auth.uid();
  return query select * from get_onboarding_status_v1();
end
$$;
grant execute on function public.reset_onboarding_state_v1 to anon, authenticated;

-- Asked for shortly before the lesson is reported complete, so the lesson's state does not matter here.
create function public.grant_onboarding_completion_v1()
  returns table (reason text, coins_balance_after bigint, xp_total_after bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_now boolean;
begin
  v_now := private.move_money(v_user, 'coins', private.amount('first_steps_coins'), 'ONBOARDING_GRANT_COINS', 'lesson');
  if v_now then
    perform private.move_money(v_user, 'xp', private.amount('first_steps_xp'), 'ONBOARDING_GRANT_XP', 'lesson');
    insert into card_back_ownership (user_id, back_id, price_paid) values (v_user, 'back_crimson_lacquer', 0)
    on conflict do nothing;
    insert into onboarding_state (user_id, bundle_granted_at) values (v_user, app_now())
    on conflict (user_id) do update set bundle_granted_at = excluded.bundle_granted_at;
  end if;
  return query
    select case when v_now then 'granted' else 'already_granted' end, b.coins, b.xp from private.balances(v_user) b;
end
$$;
grant execute on function public.grant_onboarding_completion_v1 to anon, authenticated;

-- Card backs and decks ------------------------------------------------------------------------------------------------

-- Card backs that players own, and the one each plays with.
create table public.card_back_ownership (
  user_id uuid references auth.users(id) on delete cascade,
  back_id text references private.card_back_prices(back_id),
  price_paid bigint not null,
  idempotency_key text unique,
  created_at timestamptz not null default app_now(),
  primary key (user_id, back_id)
);

-- Decks that players own. One is bought once, so a request that is repeated costs nothing.
create table public.deck_ownership (
  user_id uuid references auth.users(id) on delete cascade,
  deck_id text references private.deck_prices(deck_id),
  price_paid bigint not null,
  created_at timestamptz not null default app_now(),
  primary key (user_id, deck_id)
);

create function public.unlock_card_back_v1(p_back_id text, p_expected_price integer, p_idempotency_key text)
  returns table (ok boolean, reason text, coins_balance_after bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_price bigint := (select price from private.card_back_prices where back_id = p_back_id);
  v_coins bigint;
  v_reason text;
begin
  if v_user is null then
    return query select false, 'unauthenticated', 0::bigint;
    return;
  end if;
  select coins into v_coins from wallets where user_id = v_user for update;
  v_reason := case
    when v_price is null then 'unknown_back_id'
    when v_price = 0 then 'starter_back_implicit'
    when exists (
      select from card_back_ownership o
      where o.user_id = v_user and (o.back_id = p_back_id or o.idempotency_key = p_idempotency_key)
    ) then 'already_processed'
    when v_coins is null then 'no_wallet'
    when p_expected_price is distinct from v_price then 'price_mismatch'
    when v_coins < v_price then 'insufficient_balance'
    else 'ok' end;
  if v_reason = 'ok' then
    perform private.move_money(v_user, 'coins', -v_price, 'COSMETIC_PURCHASE_COINS', p_back_id);
    insert into card_back_ownership (user_id, back_id, price_paid, idempotency_key)
    values (v_user, p_back_id, v_price, p_idempotency_key);
  end if;
  return query
    select v_reason in ('ok', 'starter_back_implicit', 'already_processed'), v_reason,
      coalesce((select w.coins from wallets w where w.user_id = v_user), 0);
end
$$;
grant execute on function public.unlock_card_back_v1 to anon, authenticated;

create function private.owns_card_back(p_user uuid, p_back_id text) returns boolean
language sql stable as $$
  select exists (select from private.card_back_prices where back_id = p_back_id and price = 0)
    or exists (select from public.card_back_ownership where user_id = p_user and back_id = p_back_id)
$$;

create function public.equip_card_back_v1(p_back_id text) returns table (ok boolean, reason text)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_reason text;
begin
  if v_user is null then
    v_reason := 'unauthenticated';
  elsif not exists (select from private.card_back_prices where back_id = p_back_id) then
    v_reason := 'unknown_back_id';
  elsif not private.owns_card_back(v_user, p_back_id) then
    v_reason := 'not_owned';
  else
    update profiles set equipped_card_back = p_back_id, updated_at = app_now() where auth_user_id = v_user;
    v_reason := case when found then 'ok' else 'no_profile' end;
  end if;
  return query select v_reason = 'ok', v_reason;
end
$$;
grant execute on function public.equip_card_back_v1 to anon, authenticated;

create function public.get_my_card_backs() returns table (owned_ids text[], equipped_id text)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query select
    array(select c.back_id from private.card_back_prices c
      where private.owns_card_back(v_user, c.back_id) order by c.price, c.back_id),
    (select p.equipped_card_back from profiles p where p.auth_user_id = v_user);
end
$$;
grant execute on function public.get_my_card_backs to anon, authenticated;

create function public.unlock_deck_v1(p_deck_id text, p_expected_price integer)
  returns table (ok boolean, reason text, coins_balance_after bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_price bigint := (select price from private.deck_prices where deck_id = p_deck_id);
  v_coins bigint := (private.lock_wallet(v_user)).coins;
  v_reason text;
begin
  v_reason := case
    when v_price is null then 'unknown_deck_id'
    when v_price = 0 or exists (select from deck_ownership o where o.user_id = v_user and o.deck_id = p_deck_id)
      then 'already_owned'
    when p_expected_price is distinct from v_price then 'price_mismatch'
    when v_coins < v_price then 'insufficient_balance'
    else 'ok' end;
  if v_reason = 'ok' then
    perform private.move_money(v_user, 'coins', -v_price, 'COSMETIC_PURCHASE_COINS', p_deck_id);
    insert into deck_ownership (user_id, deck_id, price_paid) values (v_user, p_deck_id, v_price);
  end if;
  return query
    select v_reason in ('ok', 'already_owned'), v_reason, b.coins from private.balances(v_user) b;
end
$$;
grant execute on function public.unlock_deck_v1 to anon, authenticated;

create function public.get_my_decks_v1() returns table (owned_ids text[])
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query select array(
    select d.deck_id from private.deck_prices d
    where d.price = 0 or exists (select from deck_ownership o where o.user_id = v_user and o.deck_id = d.deck_id)
    order by d.price, d.deck_id);
end
$$;
grant execute on function public.get_my_decks_v1 to anon, authenticated;

-- Referrals -----------------------------------------------------------------------------------------------------------

-- A player brings a friend: both are paid once.
create table public.referral_codes (
  user_id uuid primary key references auth.users(id) on delete cascade,
  code text not null unique check (code ~ '^[2-9A-HJKMNP-TV-Z]{8}$'),
  created_at timestamptz not null default app_now()
);

create table public.referral_redemptions (
  invitee_id uuid primary key references auth.users(id) on delete cascade,
  -- A friend keeps the mark of having redeemed when the inviter deletes the account.
  inviter_id uuid references auth.users(id) on delete set null,
  coins bigint not null,
  created_at timestamptz not null default app_now()
);
create index on public.referral_redemptions (inviter_id);

create function public.apply_referral_v1(p_code text)
  returns table (status text, invitee_coins_delta bigint, invitee_coins_balance_after bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_code text := upper(trim(p_code));
  v_inviter uuid := (select user_id from referral_codes where code = v_code);
  v_status text;
  v_coins bigint := private.amount('referral_coins');
  v_earned bigint := v_coins;
begin
  if v_user is null then
    return query select 'unauthenticated', 0::bigint, 0::bigint;
    return;
  end if;
  -- Both wallets, always in the same order: two players who redeem each other's code must not wait forever.
  perform private.lock_wallet(u) from (
    select u from unnest(array[v_user, v_inviter]) u where u is not null order by u) both_sides;
  v_status := case
    when v_code is null or v_code !~ '^[2-9A-HJKMNP-TV-Z]{8}$' then 'invalid_code'
    when exists (select from referral_redemptions where invitee_id = v_user) then 'already_redeemed'
    when v_inviter is null then 'code_not_found'
    when v_inviter = v_user then 'self_referral'
    when exists (select from match_results where user_id = v_user) then 'invitee_already_played'
    else 'granted' end;
  if v_status = 'granted' then
    if 10 <= (
      select count(*) from referral_redemptions
      where inviter_id = v_inviter and coins > 0 and created_at >= private.utc_midnight(private.today()))
    then
      v_earned := 0;
    end if;
    insert into referral_redemptions (invitee_id, inviter_id, coins) values (v_user, v_inviter, v_earned);
    perform private.move_money(v_user, 'coins', v_coins, 'REFERRAL_COINS', 'invited');
    if v_earned > 0 then
      perform private.move_money(v_inviter, 'coins', v_earned, 'REFERRAL_COINS', v_user::text);
    end if;
  end if;
  return query
    select v_status, case v_status when 'granted' then v_coins else 0 end, b.coins
    from private.balances(v_user) b;
end
$$;
grant execute on function public.apply_referral_v1 to anon, authenticated;

create function private.draw_referral_code() returns text
language sql as $$
  select string_agg(substr('23456789ABCDEFGHJKMNPQRSTVWXYZ', 1 + floor(30 * private.secure_random())::integer, 1), '')
  from generate_series(1, 8)
$$;

create function public.get_referral_stats_v1()
  returns table (referral_code text, total_invited bigint, total_coins_earned bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  -- A drawn code may be another player's already; then the next draw decides.
  while not exists (select from referral_codes where user_id = v_user) loop
    insert into referral_codes (user_id, code) values (v_user, private.draw_referral_code()) on conflict do nothing;
  end loop;
  return query
    select c.code, count(r.invitee_id), coalesce(sum(r.coins), 0)::bigint
    from referral_codes c left join referral_redemptions r on r.inviter_id = c.user_id
    where c.user_id = v_user
    group by c.code;
end
$$;
grant execute on function public.get_referral_stats_v1 to anon, authenticated;

-- Friends -------------------------------------------------------------------------------------------------------------

-- Friendships, from the request to the end.
create table public.friend_requests (
  id uuid default gen_random_uuid() primary key,
  from_user_id uuid not null references auth.users(id) on delete cascade,
  to_user_id uuid not null references auth.users(id) on delete cascade,
  status text not null default 'pending' check (status in ('pending', 'accepted', 'declined', 'cancelled')),
  created_at timestamptz not null default app_now(),
  updated_at timestamptz not null default app_now(),
  check (from_user_id <> to_user_id)
);
create unique index on public.friend_requests (least(from_user_id, to_user_id), greatest(from_user_id,
    to_user_id)) where (status in ('pending', 'accepted'));
create index on public.friend_requests (from_user_id, status);
create index on public.friend_requests (to_user_id, status);
create index on public.friend_requests (from_user_id, created_at);
grant select on public.friend_requests to authenticated;
grant insert (from_user_id, to_user_id, status) on public.friend_requests to authenticated;
grant update (status) on public.friend_requests to authenticated;
create policy "both sides see a request" on public.friend_requests for select to authenticated
  using ((select auth.uid()) = from_user_id or (select auth.uid()) = to_user_id);
create policy "a player asks in the own name" on public.friend_requests for insert to authenticated
  with check (from_user_id = (select auth.uid()) and status = 'pending');
create policy "both sides may answer" on public.friend_requests for update to authenticated
  using ((select auth.uid()) = from_user_id or (select auth.uid()) = to_user_id);
create trigger guard_friend_request before update on public.friend_requests
  for each row execute function private.guard_friend_request();
create trigger limit_friend_requests before insert on public.friend_requests
  for each row execute function private.limit_friend_requests();
alter publication supabase_realtime add table public.friend_requests;

-- Who may take which step; the row rules above see only one state at a time.
create function private.guard_friend_request() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := auth.uid();
begin
  if v_user is not null and not coalesce(case old.status || ' to ' || new.status
    when 'pending to accepted' then v_user = old.to_user_id
    when 'pending to declined' then v_user = old.to_user_id
    when 'pending to cancelled' then v_user = old.from_user_id
    when 'accepted to cancelled' then true
  end, false) then
    raise exception 'This request cannot be changed that way.' using errcode = '42501';
  end if;
  new.updated_at := app_now();
  return new;
end
$$;

create function private.limit_friend_requests() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Servers may do as they please, and the row rules refuse whoever asks in another's name: they learn nothing here.
  if auth.uid() is distinct from new.from_user_id then
    return new;
  end if;
  -- Requests that concern the same people are counted one after another, always in the same order.
  perform from profiles where auth_user_id in (new.from_user_id, new.to_user_id)
  order by auth_user_id for no key update;
  if 30 <= (
    select count(*) from friend_requests
    where from_user_id = new.from_user_id and created_at > app_now() - interval '1 hour')
  then
    raise exception 'You have sent many requests. Please wait an hour.' using errcode = '23514';
  elsif exists (
    select from friend_requests
    where from_user_id = new.from_user_id and to_user_id = new.to_user_id and status = 'declined'
      and updated_at > app_now() - interval '1 day')
  then
    raise exception 'This player has declined your request. Please wait a day.' using errcode = '23514';
  elsif 200 <= (select count(*) from friend_requests where to_user_id = new.to_user_id and status = 'pending') then
    raise exception 'This player has too many open requests.' using errcode = '23514';
  end if;
  return new;
end
$$;

-- Clubs ---------------------------------------------------------------------------------------------------------------

-- Clubs: one for each player, led by its founder.
create table public.clubs (
  id uuid default gen_random_uuid() primary key,
  slug text not null unique,
  name text not null,
  motto text,
  emblem_seed text not null,
  language_code text not null,
  join_policy text not null check (join_policy in ('open', 'invite_only')),
  member_count integer not null default 0,
  max_members integer not null default 50,
  -- Kept true by the memberships: when the owner's account goes, another member leads.
  owner_auth_user_id uuid not null,
  created_at timestamptz not null default app_now(),
  updated_at timestamptz not null default app_now()
);
create index on public.clubs (member_count desc, created_at desc);
grant select on public.clubs to anon, authenticated;
create policy "everyone sees clubs" on public.clubs for select
  using (true);

create table public.club_memberships (
  id uuid default gen_random_uuid() primary key,
  club_id uuid not null references clubs(id) on delete cascade,
  auth_user_id uuid not null references auth.users(id) on delete cascade unique,
  role text not null default 'member' check (role in ('owner', 'member')),
  joined_at timestamptz not null default app_now()
);
create index on public.club_memberships (club_id, joined_at);
grant select on public.club_memberships to anon, authenticated;
create policy "everyone sees members" on public.club_memberships for select
  using (true);
create trigger follow_memberships after insert or delete on public.club_memberships
  for each row execute function private.follow_memberships();

create function private.follow_memberships() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_club uuid := case tg_op when 'INSERT' then new.club_id else old.club_id end;
  v_heir uuid;
begin
  if tg_op = 'DELETE' and old.role = 'owner' then
    select auth_user_id into v_heir from club_memberships where club_id = v_club order by joined_at, id limit 1;
    if v_heir is null then
      delete from clubs where id = v_club;
      return null;
    end if;
    update club_memberships set role = 'owner' where auth_user_id = v_heir;
    update clubs set owner_auth_user_id = v_heir where id = v_club;
  end if;
  update clubs set
    member_count = (select count(*) from club_memberships where club_id = v_club),
    updated_at = app_now()
  where id = v_club;
  return null;
end
$$;

create function private.club_refusal(p_error text) returns jsonb
language sql immutable as $$ select jsonb_build_object('ok', false, 'error', p_error) $$;

create function private.create_club_v1(p_name text, p_motto text default null, p_emblem_seed text default null,
  p_language_code text default null, p_join_policy text default 'open')
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_name text := trim(p_name);
  v_motto text := nullif(trim(p_motto), '');
  v_base text;
  v_slug text;
  v_number integer := 1;
  v_club uuid;
begin
  -- Holding the profile keeps one player's simultaneous requests apart.
  perform from profiles where auth_user_id = v_user for update;
  if v_user is null then
    return private.club_refusal('unauthenticated');
  elsif exists (select from club_memberships where auth_user_id = v_user) then
    return private.club_refusal('already_in_a_club');
  elsif v_name is null or length(v_name) not between 3 and 32 then
    return private.club_refusal('invalid_name');
  elsif length(v_motto) > 120 then
    return private.club_refusal('invalid_motto');
  elsif p_join_policy is null or p_join_policy not in ('open', 'invite_only') then
    return private.club_refusal('invalid_join_policy');
  end if;
  v_base := coalesce(nullif(trim(both '-' from regexp_replace(lower(v_name), '[^a-z0-9]+', '-', 'g')), ''), 'club');
  v_slug := v_base;
  loop
    insert into clubs (slug, name, motto, emblem_seed, language_code, join_policy, owner_auth_user_id)
    values (v_slug, v_name, v_motto, coalesce(nullif(left(trim(p_emblem_seed), 100), ''), v_slug),
      coalesce(nullif(left(trim(p_language_code), 10), ''), 'en'), p_join_policy, v_user)
    on conflict (slug) do nothing
    returning id into v_club;
    exit when v_club is not null;
    v_number := v_number + 1;
    v_slug := v_base || '-' || v_number;
  end loop;
  insert into club_memberships (club_id, auth_user_id, role) values (v_club, v_user, 'owner');
  return jsonb_build_object('ok', true, 'club_id', v_club, 'slug', v_slug);
end
$$;
grant execute on function private.create_club_v1 to anon, authenticated;

create function public.get_my_club_v1() returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
begin
  if v_user is null then
    return private.club_refusal('unauthenticated');
  end if;
  return jsonb_build_object('ok', true, 'club', (
    select to_jsonb(c) || jsonb_build_object('my_role', m.role)
    from club_memberships m join clubs c on c.id = m.club_id where m.auth_user_id = v_user));
end
$$;
grant execute on function public.get_my_club_v1 to anon, authenticated;

create function public.join_club_v1(p_club_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_club clubs;
begin
  perform from profiles where auth_user_id = v_user for update;
  if v_user is null then
    return private.club_refusal('unauthenticated');
  elsif exists (select from club_memberships where auth_user_id = v_user) then
    return private.club_refusal('already_in_a_club');
  end if;
  select * into v_club from clubs where id = p_club_id for update;
  if not found then
    return private.club_refusal('club_not_found');
  elsif v_club.join_policy = 'invite_only' then
    return private.club_refusal('invite_only_join');
  elsif v_club.member_count >= v_club.max_members then
    return private.club_refusal('club_full');
  end if;
  insert into club_memberships (club_id, auth_user_id) values (p_club_id, v_user);
  return jsonb_build_object('ok', true);
end
$$;
grant execute on function public.join_club_v1 to anon, authenticated;

-- A founder can leave, too: the oldest member follows.
create function public.leave_club_v1() returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
begin
  if v_user is null then
    return private.club_refusal('unauthenticated');
  end if;
  perform from profiles where auth_user_id = v_user for update;
  -- The club is held too, so that nobody joins while its last member leaves.
  perform from clubs where id = (select club_id from club_memberships where auth_user_id = v_user) for update;
  delete from club_memberships where auth_user_id = v_user;
  if not found then
    return private.club_refusal('not_in_a_club');
  end if;
  return jsonb_build_object('ok', true);
end
$$;
grant execute on function public.leave_club_v1 to anon, authenticated;

-- The language is one: pages show it as a mark beside the club's name, where "OFFICIAL" could stand.
create function public.create_club_v1(p_name text, p_motto text default null, p_emblem_seed text default null,
  p_language_code text default null, p_join_policy text default 'open')
  returns jsonb
language sql security definer set search_path = public, pg_temp as $$
  select private.create_club_v1(
    private.visible_text(p_name), private.visible_text(p_motto), p_emblem_seed,
    case when p_language_code ~ '^[a-z]{2}(-[A-Z]{2})?$' then p_language_code end, p_join_policy)
$$;
grant execute on function public.create_club_v1 to anon, authenticated;

-- Rooms ---------------------------------------------------------------------------------------------------------------

-- A code is used once and never again: rooms keeps every one, and so a room names exactly one match.
create table public.rooms (
  id text primary key,
  room_code text not null unique check (room_code ~ '^[A-Z0-9]{6}$'),
  status text not null default 'lobby' check (status in ('lobby', 'playing', 'closed', 'abandoned')),
  host_profile_id uuid references profiles(id) on delete set null,
  visibility text not null default 'private' check (visibility = 'private'),
  max_players integer not null default 4 check (max_players >= 1 and max_players <= 4),
  ruleset_version text not null default 'VELMORA_304_STANDARD_V1' check (length(ruleset_version) <= 100) not valid,
  opened_at timestamptz,
  created_at timestamptz not null default app_now(),
  check (id = room_code)
);
create index on public.rooms (host_profile_id);
grant select on public.rooms to authenticated;
grant insert (id, room_code, status, host_profile_id, visibility, max_players,
    ruleset_version) on public.rooms to authenticated;
-- The host is compared directly, because a freshly inserted room must be readable before the statement ends.
create policy "players see rooms they host or sit in" on public.rooms for select to authenticated
  using (host_profile_id = (select private.my_profile()) or (id = any ((array(select private.rooms_sat_in()))));
create policy "a player opens a room as its host" on public.rooms for insert to authenticated
  with check (host_profile_id = (select private.my_profile()) and status = 'lobby');
create trigger guard_room_code before insert on public.rooms
  for each row execute function private.guard_room_code();

create table public.room_players (
  room_id text not null references rooms(id) on delete cascade,
  seat_id text not null check (seat_id in ('P1', 'P2', 'P3', 'P4')),
  profile_id uuid not null references profiles(id) on delete cascade,
  display_name text not null check (length(display_name) <= 60) not valid,
  team_id text not null,
  role text not null default 'player' check (role in ('host', 'player')),
  ready boolean not null default false,
  connected boolean not null default true,
  avatar_url text check (length(avatar_url) <= 2048) not valid,
  left_at timestamptz,
  last_seen_at timestamptz,
  check (team_id = case when seat_id in ('P1', 'P3') then 'A' else 'B' end)
);
create unique index on public.room_players (room_id, seat_id) where (left_at is null);
create index on public.room_players (profile_id);
create index on public.room_players (room_id);
grant insert, select on public.room_players to authenticated;
grant update (ready, connected, left_at, last_seen_at) on public.room_players to authenticated;
create policy "players see the seats of their rooms" on public.room_players for select to authenticated
  using (profile_id = (select private.my_profile()) or (room_id = any ((array( select private.rooms_hosted() as
    rooms_hosted union all select private.rooms_sat_in() as rooms_sat_in)))));
create policy "a player takes a seat before the match" on public.room_players for insert to authenticated
  with check (profile_id = (select private.my_profile()) and private.room_is_in_lobby(room_id)
    and (role = 'player' or private.hosts_room(room_id)));
create policy "a player changes the own seat" on public.room_players for update to authenticated
  using (profile_id = (select private.my_profile()))
  with check (profile_id = (select private.my_profile()));
create trigger limit_room_seats before insert on public.room_players
  for each row execute function private.limit_room_seats();

create table public.room_matches (
  room_id text primary key references rooms(id) on delete cascade,
  started_at timestamptz not null default app_now(),
  finished_at timestamptz,
  abandoned boolean not null default false,
  penalty_active boolean not null default false,
  hands_played integer not null default 0,
  winner_team text check (winner_team in ('A', 'B')),
  lifelines_a integer,
  lifelines_b integer
);

create table public.room_match_seats (
  room_id text references room_matches(room_id) on delete cascade,
  seat_id text check (seat_id in ('P1', 'P2', 'P3', 'P4')),
  -- The match stays on record for the others when one of them deletes the account.
  user_id uuid references auth.users(id) on delete set null,
  is_bot boolean not null default false,
  -- Whoever lost the line in the last moments of a match at a private table never saw its end,
    and so never asked for the
  -- reward. The game server names the seats whose people had not left for good; their pages ask here once they are
    back.
  stayed boolean not null default false,
  primary key (room_id, seat_id)
);
create index on public.room_match_seats (user_id);

-- Asked by the row rules below; it looks past them, since a rule may not read its own table.
create function private.hosts_room(p_room_id text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (
    select from rooms r join profiles p on p.id = r.host_profile_id
    where r.id = p_room_id and p.auth_user_id = auth.uid())
$$;
grant execute on function private.hosts_room to authenticated;

create function private.sits_in_room(p_room_id text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (
    select from room_players s join profiles p on p.id = s.profile_id
    where s.room_id = p_room_id and p.auth_user_id = auth.uid())
$$;
grant execute on function private.sits_in_room to authenticated;

-- At tables that the game server runs, it gives the seats.
create function private.room_is_in_lobby(p_room_id text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from rooms where id = p_room_id and status = 'lobby' and opened_at is null)
$$;
grant execute on function private.room_is_in_lobby to authenticated;

create function public.server_room_open_v1(p_room_id text, p_host_user_id uuid default null::uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  insert into rooms (id, room_code, host_profile_id, opened_at)
  values (p_room_id, p_room_id, (select id from profiles where auth_user_id = p_host_user_id), app_now())
  on conflict do nothing;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'taken');
  end if;
  return jsonb_build_object('ok', true);
end
$$;

create function public.server_room_claim_v1(p_room_id text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_host uuid;
begin
  update rooms set opened_at = app_now()
  where id = p_room_id and status = 'lobby' and opened_at is null and created_at > app_now() - interval '10 minutes'
  returning host_profile_id into v_host;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  return jsonb_build_object('ok', true,
    'host_user_id', (select auth_user_id from profiles where id = v_host));
end
$$;

-- p_seats: [{"seat_id": "P1", "user_id": "…" or null for a guest or a computer player, "is_bot": false}, …]
create function public.server_match_start_v1(p_room_id text, p_seats jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform from rooms where id = p_room_id and status in ('lobby', 'playing') for update;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  update rooms set status = 'playing' where id = p_room_id;
  insert into room_matches (room_id) values (p_room_id) on conflict do nothing;
  insert into room_match_seats (room_id, seat_id, user_id, is_bot)
  select p_room_id, s.seat_id, u.id, coalesce(s.is_bot, false)
  from jsonb_to_recordset(p_seats) as s (seat_id text, user_id uuid, is_bot boolean)
    left join auth.users u on u.id = s.user_id
  on conflict do nothing;
  return jsonb_build_object('ok', true);
end
$$;

create function public.server_match_phase_v1(p_room_id text, p_penalty_active boolean) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update room_matches set penalty_active = p_penalty_active where room_id = p_room_id and finished_at is null;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_running');
  end if;
  return jsonb_build_object('ok', true);
end
$$;

create function public.server_match_end_v1(p_room_id text, p_result jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_abandoned boolean := coalesce((p_result ->> 'abandoned')::boolean, false);
begin
  update room_matches set
    finished_at = app_now(),
    penalty_active = false,
    abandoned = v_abandoned,
    hands_played = coalesce((p_result ->> 'hands_played')::integer, 0),
    winner_team = p_result ->> 'winner_team',
    lifelines_a = (p_result ->> 'lifelines_a')::integer,
    lifelines_b = (p_result ->> 'lifelines_b')::integer
  where room_id = p_room_id and finished_at is null;
  if found then
    update rooms set status = case when v_abandoned then 'abandoned' else 'closed' end where id = p_room_id;
    update room_match_seats set stayed = true where room_id = p_room_id and p_result -> 'stayed' ? seat_id;
  elsif not exists (select from room_matches where room_id = p_room_id) then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  return jsonb_build_object('ok', true);
end
$$;

create function public.server_room_close_v1(p_room_id text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update rooms set status = 'closed' where id = p_room_id and status = 'lobby';
  if not found and not exists (select from rooms where id = p_room_id and status = 'closed') then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  return jsonb_build_object('ok', true);
end
$$;

create function public.get_seat_head_to_head_v1(p_room_id text, p_seat_id text)
  returns table (my_wins bigint, opponent_wins bigint, total bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_other uuid;
begin
  select theirs.user_id into v_other
  from room_match_seats mine join room_match_seats theirs using (room_id)
  where mine.room_id = p_room_id and mine.user_id = v_user
    and theirs.seat_id = p_seat_id and theirs.user_id <> v_user and not theirs.is_bot;
  if v_other is null then
    return;
  end if;
  return query
    select count(*) filter (where m.winner_team = private.team_of(mine.seat_id)),
      count(*) filter (where m.winner_team = private.team_of(theirs.seat_id)),
      count(*)
    from room_match_seats mine
      join room_match_seats theirs on theirs.room_id = mine.room_id and theirs.user_id = v_other
      join room_matches m on m.room_id = mine.room_id
    where mine.user_id = v_user
      and private.team_of(mine.seat_id) <> private.team_of(theirs.seat_id)
      and not m.abandoned
      and m.finished_at > app_now() - interval '30 days';
end
$$;
grant execute on function public.get_seat_head_to_head_v1 to anon, authenticated;

-- Nobody can join a table as a spectator yet.
create function public.get_spectator_count_v1(p_room_id text) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform private.require_user();
  return 0;
end
$$;
grant execute on function public.get_spectator_count_v1 to anon, authenticated;

create function private.rooms_sat_in() returns setof text
language sql stable security definer set search_path = public, pg_temp as $$
  select room_id from room_players where profile_id = private.my_profile()
$$;
grant execute on function private.rooms_sat_in to authenticated;

create function private.rooms_hosted() returns setof text
language sql stable security definer set search_path = public, pg_temp as $$
  select id from rooms where host_profile_id = private.my_profile()
$$;
grant execute on function private.rooms_hosted to authenticated;

create function private.guard_room_code() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if auth.uid() is null or new.host_profile_id is distinct from private.my_profile() then
    return new;
  elsif 20 <= (
    select count(*) from rooms where host_profile_id = new.host_profile_id and created_at > app_now() - interval '1 hour')
  then
    raise exception 'You have opened many tables. Please wait a little.' using errcode = '23514';
  end if;
  -- A refusal would say that people are playing there. The host reads the code from the row that was made.
  while exists (select from rooms where id = new.id and opened_at is not null and status in ('lobby', 'playing')) loop
    new.id := (
      select string_agg(substr('ABCDEFGHJKMNPQRSTUVWXYZ23456789', 1 + floor(31 * private.secure_random())::integer, 1), '')
      from generate_series(1, 6));
    new.room_code := new.id;
  end loop;
  return new;
end
$$;

-- People come and go at a table, but not for ever.
create function private.limit_room_seats() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if 50 <= (select count(*) from room_players where room_id = new.room_id) then
    raise exception 'This table has had too many players.' using errcode = '23514';
  end if;
  return new;
end
$$;

-- As a game server stops and as it starts, it names the tables that outlive it and those that it has lost; another server
-- may be running all others. Those whose server never comes back are over after a day, since no table lasts that long.
-- Nobody may be charged for leaving a lost table, or a kept one while there was no server.
create function public.server_rooms_lost_v1(p_kept jsonb default '[]', p_silent_seconds double precision default 0,
  p_lost jsonb default '[]')
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_kept text[] := array(select jsonb_array_elements_text(p_kept));
  v_silent_since timestamptz := app_now() - p_silent_seconds * interval '1 second';
  v_rooms text[];
  v_lost text[];
  v_paid record;
begin
  update room_matches set penalty_active = false where penalty_active and room_id = any (v_kept);

  with ended as (
    update rooms set status = case status when 'playing' then 'abandoned' else 'closed' end
    where (status = 'playing' or status = 'lobby' and opened_at is not null) and id <> all (v_kept)
      and (id in (select jsonb_array_elements_text(p_lost)) or opened_at < app_now() - interval '1 day')
    returning id
  )
  select coalesce(array_agg(id), '{}') into v_rooms from ended;
  with lost as (
    update room_matches set finished_at = app_now(), abandoned = true, penalty_active = false
    where finished_at is null and room_id = any (v_rooms)
    returning room_id
  )
  select coalesce(array_agg(room_id), '{}') into v_lost from lost;

  for v_paid in
    select l.user_id, l.ref, -l.delta as coins
    from room_match_seats s join wallet_ledger l on l.user_id = s.user_id and l.ref = s.room_id
    where (s.room_id = any (v_lost) or s.room_id = any (v_kept) and l.created_at > v_silent_since)
      and l.currency = 'coins' and l.delta < 0 and l.reason_code = 'PRIVATE_TABLE_ABANDON_PENALTY_COINS'
    order by l.user_id
  loop
    perform private.move_money(
      v_paid.user_id, 'coins', v_paid.coins, 'PRIVATE_TABLE_PENALTY_BACK_COINS', v_paid.ref, 'play');
  end loop;
  delete from guest_abandons
  where room_id = any (v_lost) or room_id = any (v_kept) and created_at > v_silent_since;
  return jsonb_build_object(
    'ok', true,
    'rooms', cardinality(v_rooms),
    'over', (select coalesce(jsonb_agg(id), '[]') from rooms where id = any (v_kept) and status in ('closed', 'abandoned')));
end
$$;

-- Leaving a match -----------------------------------------------------------------------------------------------------

-- Leaving a private match costs a player coins, and a guest's device some waiting.
create table public.guest_abandons (
  device_id text,
  room_id text references rooms(id) on delete cascade,
  created_at timestamptz not null default app_now(),
  primary key (device_id, room_id)
);
create index on public.guest_abandons (room_id);

-- Leaving hurts somebody only while a hand is being played and two people sit at the table. A seat that a
-- computer player took over keeps its person here.
create function private.leaving_counts(p_room_id text) returns boolean
language sql stable as $$
  select exists (
    select from public.room_matches m
    where m.room_id = p_room_id and m.finished_at is null and m.penalty_active
      and (select count(*) from public.room_match_seats s where s.room_id = m.room_id and not s.is_bot) >= 2)
$$;

create function private.take_leaving_penalty(p_user uuid, p_room_id text, p_still_counts boolean, out deducted bigint,
  out already boolean)
  returns record
language plpgsql as $$
declare
  v_coins bigint := (private.lock_wallet(p_user)).coins;
begin
  deducted := private.leaving_cost(p_user, p_room_id);
  already := deducted is not null;
  if already then
    return;
  end if;
  deducted := 0;
  if p_still_counts and exists (select from public.room_match_seats where room_id = p_room_id and user_id = p_user) then
    deducted := least(private.amount('leaving_penalty_coins'), v_coins);
    perform private.move_money(
      p_user, 'coins', -deducted, 'PRIVATE_TABLE_ABANDON_PENALTY_COINS', p_room_id, 'play');
  end if;
end
$$;

create function public.apply_private_table_abandon_penalty_v1(p_room_id text, p_match_id text default null)
  returns table (configured_penalty_coins bigint, deducted_coins bigint, already_applied boolean)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_room text := upper(trim(p_room_id));
begin
  return query
    select private.amount('leaving_penalty_coins'), p.deducted, p.already
    from private.take_leaving_penalty(v_user, v_room, private.leaving_counts(v_room)) p;
end
$$;
grant execute on function public.apply_private_table_abandon_penalty_v1 to anon, authenticated;

-- A drop of 30 seconds is leaving when it began during a hand. The hand may have ended since: the game server,
-- which saw the drop, is taken at its word.
create function public.server_seat_abandoned_v1(p_room_id text, p_user_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_counts boolean := exists (select from room_matches where room_id = p_room_id and finished_at is null)
    and (select count(*) from room_match_seats where room_id = p_room_id and not is_bot) >= 2;
begin
  if not exists (select from room_match_seats where room_id = p_room_id and user_id = p_user_id) then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  return (
    select jsonb_build_object('ok', true, 'deducted_coins', p.deducted, 'already_applied', p.already)
    from private.take_leaving_penalty(p_user_id, p_room_id, v_counts) p);
end
$$;

-- A guest's device names itself, too: no table has been left by more of them than people sat at it.
create function public.log_guest_device_abandon_v1(p_device_id text, p_room_id text, p_match_id text default null,
  p_ua_hash text default null)
  returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_device text := trim(p_device_id);
  v_room text := upper(trim(p_room_id));
begin
  if length(v_device) between 16 and 128 and private.leaving_counts(v_room)
    and (select count(*) from guest_abandons where room_id = v_room)
      < (select count(*) from room_match_seats where room_id = v_room and not is_bot)
  then
    insert into guest_abandons (device_id, room_id) values (v_device, v_room) on conflict do nothing;
  end if;
end
$$;
grant execute on function public.log_guest_device_abandon_v1 to anon, authenticated;

create function public.check_guest_device_cooldown_v1(p_device_id text)
  returns table (blocked boolean, cooldown_label text, unlock_at timestamptz)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_last timestamptz;
  v_count integer;
  v_label text;
  v_unlock timestamptz;
begin
  select max(created_at) into v_last from guest_abandons where device_id = trim(p_device_id);
  if v_last is null then
    return query select false, null::text, null::timestamptz;
    return;
  end if;
  select count(*) into v_count from guest_abandons
  where device_id = trim(p_device_id) and created_at > v_last - interval '24 hours';
  v_label := case v_count when 1 then 'cooldown_5m' when 2 then 'cooldown_1h' else 'cooldown_24h' end;
  v_unlock := v_last
    + case v_count when 1 then interval '5 minutes' when 2 then interval '1 hour' else interval '24 hours' end;
  return query
    select v_unlock > app_now(), case when v_unlock > app_now() then v_label else 'expired_' || v_label end, v_unlock;
end
$$;
grant execute on function public.check_guest_device_cooldown_v1 to anon, authenticated;

-- A device that is not used any more never says so.
create function private.forget_old_devices() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  delete from notification_tokens where user_id = new.user_id and id not in (
    select id from notification_tokens where user_id = new.user_id order by id desc limit 20);
  return null;
end
$$;

-- What leaving this match has cost the player, less what was given back; null for who never left it.
create function private.leaving_cost(p_user uuid, p_room_id text) returns bigint
language sql stable as $$
  select -sum(delta) from public.wallet_ledger
  where user_id = p_user and currency = 'coins' and ref = p_room_id
    and reason_code in ('PRIVATE_TABLE_ABANDON_PENALTY_COINS', 'PRIVATE_TABLE_PENALTY_BACK_COINS')
$$;

-- The game server takes the coins while the player is away, so nobody has told them. Pages ask once they are back.
create function public.get_my_leaving_cost_v1(p_room_id text) returns table (coins bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return query select coalesce(private.leaving_cost(private.require_user(), upper(trim(p_room_id))), 0);
end
$$;
grant execute on function public.get_my_leaving_cost_v1 to anon, authenticated;

-- Kestani 29 ----------------------------------------------------------------------------------------------------------

-- Matches of 29: opened and closed by the player's device, and the figures counted from them.
create table public.kestani29_matches (
  id uuid default gen_random_uuid() primary key,
  user_id uuid not null references auth.users(id) on delete cascade,
  created_at timestamptz not null default app_now(),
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
grant select on public.kestani29_matches to anon, authenticated;
create policy "a player sees the own matches" on public.kestani29_matches for select to authenticated
  using (user_id = (select auth.uid()));
create trigger limit_daily_rows before insert on public.kestani29_matches
  for each row execute function private.limit_daily_rows();

create table public.kestani29_user_stats (
  user_id uuid primary key references auth.users(id) on delete cascade,
  total_matches integer not null default 0,
  total_wins integer not null default 0,
  total_hands_played integer not null default 0,
  rating_mu double precision not null default 25,
  rating_sigma double precision not null default (25.0 / 3::numeric),
  updated_at timestamptz not null default app_now()
);
create index on public.kestani29_user_stats (total_wins desc, total_matches, updated_at, user_id);
grant select on public.kestani29_user_stats to anon, authenticated;
create policy "a player sees the own figures" on public.kestani29_user_stats for select to authenticated
  using (user_id = (select auth.uid()));

-- The player's list of open matches ends.
create function public.kestani29_open_match_v1(p_mode text, p_seed integer, p_client_version text default null,
  p_client_build text default null)
  returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_id uuid;
begin
  if p_mode is distinct from 'quick_match' or p_seed is null or p_seed not between 0 and 999999999 then
    raise exception 'This match cannot be opened.' using errcode = '22023';
  end if;
  insert into kestani29_matches (user_id, match_mode, seed, client_version, client_build)
  values (v_user, p_mode, p_seed, left(p_client_version, 100), left(p_client_build, 100))
  returning id into v_id;
  -- A page opens a match each time it is loaded; those that were never played out need not stay for ever.
  delete from kestani29_matches where user_id = v_user and finished_at is null and id not in (
    select id from kestani29_matches where user_id = v_user and finished_at is null
    order by created_at desc, id = v_id desc limit 50);
  return v_id;
end
$$;
grant execute on function public.kestani29_open_match_v1 to anon, authenticated;

-- A match of 29 takes a thousand hands at most, as matches of 304 do. One with two thousand million of them filled its
-- player's sum, and none of their later matches could be closed any more.
create function public.kestani29_close_match_v1(p_match_id text, p_winner_team text, p_hands_played integer,
  p_match_points_a integer, p_match_points_b integer)
  returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_id uuid := private.uuid_or_null(p_match_id);
  v_won boolean := p_winner_team = 'A';
begin
  if p_winner_team is null or p_winner_team not in ('A', 'B')
    or p_hands_played is null or p_hands_played not between 1 and 1000
    or p_match_points_a is null or p_match_points_a not between 0 and 10
    or p_match_points_b is null or p_match_points_b not between 0 and 10
  then
    raise exception 'This result is not valid.' using errcode = '22023';
  end if;
  update kestani29_matches set
    finished_at = app_now(),
    winner_team = p_winner_team,
    total_hands_played = p_hands_played,
    final_match_points_a = p_match_points_a,
    final_match_points_b = p_match_points_b
  where id = v_id and user_id = v_user and finished_at is null;
  if not found then
    if exists (select from kestani29_matches where id = v_id and user_id = v_user) then
      return;
    end if;
    raise exception 'This is not one of your matches.' using errcode = '42501';
  end if;
  insert into kestani29_user_stats (user_id) values (v_user) on conflict do nothing;
  -- The row is held: matches that end at the same time are counted one after another.
  perform from kestani29_user_stats where user_id = v_user for update;
  if 40 < (
    select count(*) from kestani29_matches
    where user_id = v_user and finished_at >= private.utc_midnight(private.today()))
  then
    return;
  end if;
  update kestani29_user_stats set
    total_matches = total_matches + 1,
    total_wins = total_wins + v_won::integer,
    total_hands_played = total_hands_played + p_hands_played,
    rating_mu = least(50, greatest(0, rating_mu
      + case when v_won then 0.15 * rating_sigma + 0.2 else -0.15 * rating_sigma end)),
    rating_sigma = greatest(1, 0.95 * rating_sigma),
    updated_at = app_now()
  where user_id = v_user;
end
$$;
grant execute on function public.kestani29_close_match_v1 to anon, authenticated;

create function public.kestani29_leaderboard_top_v1(p_limit integer default 10)
  returns table (rank bigint, user_id uuid, display_name text, total_wins integer, total_matches integer)
language sql stable security definer set search_path = public, pg_temp as $$
  select row_number() over (order by s.total_wins desc, s.total_matches, s.updated_at, s.user_id),
    s.user_id, coalesce(p.display_name, 'Player'), s.total_wins, s.total_matches
  from kestani29_user_stats s left join profiles p on p.auth_user_id = s.user_id
  where s.total_matches > 0
  order by s.total_wins desc, s.total_matches, s.updated_at, s.user_id
  limit least(greatest(coalesce(p_limit, 10), 1), 100)
$$;
grant execute on function public.kestani29_leaderboard_top_v1 to anon, authenticated;

-- Cups ----------------------------------------------------------------------------------------------------------------

-- Tournament events: an open round that anybody may enter, a cup of the best pairs, and a final table.
create table public.tournament_events (
  event_slug text,
  phase_key text check (phase_key in ('open', 'cup', 'final')),
  starts_at timestamptz not null,
  -- The last moment that still belongs to the phase.
  ends_at timestamptz not null,
  entry_coins bigint not null default 0,
  -- Null: the pool is 95 % of the entries.
  guaranteed_pool bigint,
  primary key (event_slug, phase_key)
);
insert into public.tournament_events values
  ('fathers-day', 'open', '2026-06-21T06:00:00.000Z', '2026-06-21T13:59:00.000Z', 2500, null),
  ('fathers-day', 'cup', '2026-06-21T15:00:00.000Z', '2026-06-21T17:59:00.000Z', 0, null),
  ('fathers-day', 'final', '2026-06-21T19:00:00.000Z', '2026-06-21T22:00:00.000Z', 0, null),
  ('grand-opening', 'open', '2026-06-13T00:00:00.000Z', '2026-06-17T23:59:00.000Z', 2500, 500000),
  ('grand-opening', 'cup', '2026-06-18T14:00:00.000Z', '2026-06-18T22:00:00.000Z', 0, 500000),
  ('grand-opening', 'final', '2026-06-19T18:00:00.000Z', '2026-06-19T22:00:00.000Z', 0, 500000),
  ('poson-heritage', 'open', '2026-06-29T06:00:00.000Z', '2026-06-29T13:59:00.000Z', 2500, null),
  ('poson-heritage', 'cup', '2026-06-29T15:00:00.000Z', '2026-06-29T17:59:00.000Z', 0, null),
  ('poson-heritage', 'final', '2026-06-29T19:00:00.000Z', '2026-06-29T22:00:00.000Z', 0, null);

create table public.tournament_entries (
  id uuid default gen_random_uuid() primary key,
  event_slug text not null,
  phase_key text not null,
  user_id uuid not null references auth.users(id) on delete cascade,
  partner_user_id uuid references auth.users(id) on delete set null,
  coins_paid bigint not null,
  entered_at timestamptz not null default app_now(),
  refunded_at timestamptz,
  foreign key (event_slug, phase_key) references tournament_events(event_slug, phase_key),
  unique (event_slug, phase_key, user_id)
);
create index on public.tournament_entries (user_id);
create index on public.tournament_entries (partner_user_id);
grant select on public.tournament_entries to authenticated;
create policy "players see their own entries" on public.tournament_entries for select to authenticated
  using (user_id = (select auth.uid()));

create table public.tournament_event_brackets (
  event_slug text,
  phase_key text,
  participant_count integer not null,
  total_rounds integer not null,
  status text not null,
  -- Of the whole event, on the row of its cup: prizes or fees have been paid.
  closed_at timestamptz,
  -- Known from the draw on, when nobody can enter any more; null while it is only projected.
  prize_pool bigint,
  primary key (event_slug, phase_key)
);
grant select on public.tournament_event_brackets to anon, authenticated;
create policy "everyone follows brackets" on public.tournament_event_brackets for select
  using (true);
alter publication supabase_realtime add table public.tournament_event_brackets;

create table public.tournament_event_matches (
  id uuid default gen_random_uuid() primary key,
  event_slug text not null,
  phase_key text not null,
  round_index integer not null,
  match_index integer not null,
  status text not null default 'scheduled' check (status in ('scheduled', 'live', 'completed', 'forfeited', 'bye')),
  winner_pair text check (winner_pair in ('p1', 'p2')),
  p1_user_id uuid references auth.users(id) on delete set null,
  p1_partner_user_id uuid references auth.users(id) on delete set null,
  p2_user_id uuid references auth.users(id) on delete set null,
  p2_partner_user_id uuid references auth.users(id) on delete set null,
  score_data jsonb,
  unique (event_slug, phase_key, round_index, match_index)
);
create index on public.tournament_event_matches (p1_user_id);
create index on public.tournament_event_matches (p1_partner_user_id);
create index on public.tournament_event_matches (p2_user_id);
create index on public.tournament_event_matches (p2_partner_user_id);
grant select on public.tournament_event_matches to anon, authenticated;
create policy "everyone follows matches" on public.tournament_event_matches for select
  using (true);
alter publication supabase_realtime add table public.tournament_event_matches;

create table public.tournament_event_leaderboards (
  event_slug text,
  phase_key text,
  user_id uuid references auth.users(id) on delete cascade,
  rank integer,
  score bigint not null default 0,
  matches_won integer not null default 0,
  matches_played integer not null default 0,
  primary key (event_slug, phase_key, user_id)
);
create index on public.tournament_event_leaderboards (user_id);
grant select on public.tournament_event_leaderboards to anon, authenticated;
create policy "everyone follows standings" on public.tournament_event_leaderboards for select
  using (true);
alter publication supabase_realtime add table public.tournament_event_leaderboards;

create function private.team_of(p_seat_id text) returns text
language sql immutable as $$ select case when p_seat_id in ('P1', 'P3') then 'A' else 'B' end $$;

create function public.tournament_enter_v1(p_event_slug text, p_phase_key text, p_entry_coins integer,
  p_partner_user_id uuid default null::uuid, p_idempotency_key text default null)
  returns table (reason_code text, event_slug text, phase_key text, entry_id text, entry_coins_paid bigint,
    coins_balance bigint, entered_at timestamptz)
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
grant execute on function public.tournament_enter_v1 to anon, authenticated;

create function private.refund_tournament_entry(p_entry tournament_entries) returns void
language plpgsql as $$
begin
  perform private.move_money(p_entry.user_id, 'coins', p_entry.coins_paid, 'TOURNAMENT_REFUND_COINS',
    p_entry.event_slug || ':' || p_entry.phase_key);
  update public.tournament_entries set refunded_at = public.app_now() where id = p_entry.id;
end
$$;

-- Seeds in the order of their places, so that the best two can meet only in the last match: 1 4 2 3 for four.
create function private.bracket_order(p_size integer) returns integer[]
language plpgsql immutable as $$
declare
  v_order integer[] := array[1];
begin
  while cardinality(v_order) < p_size loop
    select array_agg(seed order by place, side) into v_order
    from unnest(v_order) with ordinality as o (high, place)
      cross join lateral (values (1, high), (2, 2 * cardinality(v_order) + 1 - high)) as pair (side, seed);
  end loop;
  return v_order;
end
$$;

-- Puts a pair into its next match. p_place counts the sides of a round from 0: match 0 p1, match 0 p2, match 1 p1 …
create function private.place_pair(p_event_slug text, p_phase_key text, p_round integer, p_place integer, p_user uuid,
  p_partner uuid)
  returns void
language sql as $$
  update public.tournament_event_matches set
    p1_user_id = case when p_place % 2 = 0 then p_user else p1_user_id end,
    p1_partner_user_id = case when p_place % 2 = 0 then p_partner else p1_partner_user_id end,
    p2_user_id = case when p_place % 2 = 1 then p_user else p2_user_id end,
    p2_partner_user_id = case when p_place % 2 = 1 then p_partner else p2_partner_user_id end
  where event_slug = p_event_slug and phase_key = p_phase_key and round_index = p_round and match_index = p_place / 2
$$;

-- The winner of a cup match goes on, in the last round to the final table; there the losers play for third place.
create function private.advance_pair(p_match tournament_event_matches) returns void
language plpgsql as $$
declare
  v_p1_won boolean := p_match.winner_pair = 'p1';
  v_winner uuid := case when v_p1_won then p_match.p1_user_id else p_match.p2_user_id end;
  v_winner_partner uuid := case when v_p1_won then p_match.p1_partner_user_id else p_match.p2_partner_user_id end;
  v_loser uuid := case when v_p1_won then p_match.p2_user_id else p_match.p1_user_id end;
  v_loser_partner uuid := case when v_p1_won then p_match.p2_partner_user_id else p_match.p1_partner_user_id end;
  v_rounds integer := (select total_rounds from public.tournament_event_brackets
    where event_slug = p_match.event_slug and phase_key = p_match.phase_key);
begin
  if p_match.phase_key = 'cup' and p_match.round_index = v_rounds - 1 then
    perform private.place_pair(p_match.event_slug, 'final', 0, p_match.match_index, v_winner, v_winner_partner);
  elsif p_match.phase_key = 'cup' or p_match.round_index = 0 then
    perform private.place_pair(
      p_match.event_slug, p_match.phase_key, p_match.round_index + 1, p_match.match_index, v_winner, v_winner_partner);
    if p_match.phase_key = 'final' then
      perform private.place_pair(p_match.event_slug, 'final', 1, 2 + p_match.match_index, v_loser, v_loser_partner);
    end if;
  end if;
end
$$;

-- Closes the open round: standings, pairs, and the empty brackets of cup and final.
-- Only matches of 304 count for the standings.
create function private.server_tournament_seed_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_open tournament_events;
  v_entry tournament_entries;
  v_players uuid[];
  v_count integer;
  v_pairs integer;
  v_size integer := 4;
  v_rounds integer;
  v_order integer[];
  v_seed integer;
  v_match tournament_event_matches;
begin
  -- The row is held, so that two calls cannot seed the same event.
  select * into v_open from tournament_events where event_slug = p_event_slug and phase_key = 'open' for update;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  elsif app_now() <= v_open.ends_at then
    return jsonb_build_object('ok', false, 'reason', 'still_open');
  elsif exists (select from tournament_event_brackets where event_slug = p_event_slug and phase_key = 'cup') then
    return jsonb_build_object('ok', true, 'already', true);
  end if;

  -- 3 points for a won match, 1 for a lost one; equal players stand in the order of their entries.
  insert into tournament_event_leaderboards (event_slug, phase_key, user_id, rank, score, matches_won, matches_played)
  select p_event_slug, 'open', user_id, row_number() over (order by 3 * won + lost desc, won desc, entered_at, user_id),
    3 * won + lost, won, won + lost
  from (
    select e.user_id, e.entered_at,
      count(*) filter (where r.outcome = 'win') as won, count(*) filter (where r.outcome = 'loss') as lost
    from tournament_entries e
      left join match_results r on r.user_id = e.user_id and r.game = 'velmora304'
        and r.awarded_at between v_open.starts_at and v_open.ends_at
    where e.event_slug = p_event_slug and e.phase_key = 'open' and e.refunded_at is null
    group by e.user_id, e.entered_at) played;
  select coalesce(array_agg(user_id order by rank), '{}') into v_players
  from tournament_event_leaderboards where event_slug = p_event_slug and phase_key = 'open';
  v_count := cardinality(v_players);

  for v_entry in
    select * from tournament_entries
    where event_slug = p_event_slug and phase_key = 'open' and refunded_at is null
      and (v_count < 8 or (v_count % 2 = 1 and v_count < 128 and user_id = v_players[v_count]))
    order by user_id
  loop
    perform private.refund_tournament_entry(v_entry);
  end loop;
  if v_count < 8 then
    insert into tournament_event_brackets values (p_event_slug, 'cup', v_count, 0, 'cancelled');
    return jsonb_build_object('ok', true, 'cancelled', true, 'participants', v_count);
  end if;

  v_pairs := least(v_count / 2, 64);
  while v_size < v_pairs loop
    v_size := v_size * 2;
  end loop;
  v_rounds := round(log(2, v_size)) - 2;
  v_order := private.bracket_order(v_size);
  insert into tournament_event_brackets values
    (p_event_slug, 'cup', v_pairs * 2, v_rounds, case when v_rounds = 0 then 'completed' else 'scheduled' end),
    (p_event_slug, 'final', 8, 2, 'scheduled');
  insert into tournament_event_matches (event_slug, phase_key, round_index, match_index)
  select p_event_slug, 'cup', r, m
  from generate_series(0, v_rounds - 1) r cross join lateral generate_series(0, (v_size >> (r + 1)) - 1) m
  union all
  select p_event_slug, 'final', r, m from generate_series(0, 1) r cross join generate_series(0, 1) m;

  -- Pair n: the n-th of the standings with the n-th from their end.
  for v_place in 1 .. v_size loop
    v_seed := v_order[v_place];
    if v_seed <= v_pairs then
      perform private.place_pair(p_event_slug, case when v_rounds = 0 then 'final' else 'cup' end, 0, v_place - 1,
        v_players[v_seed], v_players[2 * v_pairs + 1 - v_seed]);
    end if;
  end loop;

  -- The first seeds have nobody to play against when the bracket is not full.
  for v_match in
    update tournament_event_matches set status = 'bye', winner_pair = 'p1'
    where event_slug = p_event_slug and phase_key = 'cup' and round_index = 0 and p2_user_id is null
    returning *
  loop
    perform private.advance_pair(v_match);
  end loop;
  return jsonb_build_object('ok', true, 'pairs', v_pairs, 'cup_rounds', v_rounds);
end
$$;

-- In the order of bracket and prizes: who had nobody to play against has won that round, and the grand final counts more
-- than the match for third place. Partners share their place, as they share its prize.
create function private.refresh_standings(p_event_slug text, p_phase_key text) returns void
language sql as $$
  insert into public.tournament_event_leaderboards as l
    (event_slug, phase_key, user_id, rank, score, matches_won, matches_played)
  select p_event_slug, p_phase_key, user_id, dense_rank() over (order by points desc), points, won, played
  from (
    select p.user_id, count(*) filter (where m.winner_pair = p.side) as won, count(*) as played,
      sum(case when m.winner_pair = p.side then 3 else 1 end
        + case when m.phase_key = 'final' and m.round_index = 1 and m.match_index = 0
          then case when m.winner_pair = p.side then 3 else 2 end else 0 end) as points
    from public.tournament_event_matches m cross join lateral (values
      ('p1', m.p1_user_id), ('p1', m.p1_partner_user_id), ('p2', m.p2_user_id), ('p2', m.p2_partner_user_id)
    ) as p (side, user_id)
    where m.event_slug = p_event_slug and m.phase_key = p_phase_key
      and m.status in ('completed', 'forfeited', 'bye') and p.user_id is not null
    group by p.user_id) results
  on conflict (event_slug, phase_key, user_id) do update set
    rank = excluded.rank, score = excluded.score,
    matches_won = excluded.matches_won, matches_played = excluded.matches_played
  where (l.rank, l.score, l.matches_won, l.matches_played)
    is distinct from (excluded.rank, excluded.score, excluded.matches_won, excluded.matches_played)
$$;

-- p_status 'live' shows a running match and its score; 'completed' and 'forfeited' decide it, once: the winner has gone on
-- to the next match since. Deserted matches decide themselves, and a cancelled event stays cancelled.
create function public.server_tournament_result_v1(p_match_id text, p_winner_pair text, p_score jsonb default null,
  p_status text default 'completed')
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid := private.uuid_or_null(p_match_id);
  v_slug text := (select event_slug from tournament_event_matches where id = v_id);
  v_match tournament_event_matches;
begin
  if v_slug is null then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  end if;
  -- Results of one event wait for each other here: standings and next matches are made from all of them.
  perform from tournament_event_brackets where event_slug = v_slug order by phase_key for update;
  if exists (select from tournament_event_brackets where event_slug = v_slug and status = 'cancelled') then
    return jsonb_build_object('ok', false, 'reason', 'cancelled');
  end if;
  perform private.forfeit_deserted_matches(v_slug);
  select * into v_match from tournament_event_matches where id = v_id;
  if v_match.status in ('completed', 'forfeited', 'bye') then
    if p_status is distinct from 'live' and p_winner_pair is distinct from v_match.winner_pair then
      return jsonb_build_object('ok', false, 'reason', 'match_already_decided', 'winner_pair', v_match.winner_pair);
    end if;
    return jsonb_build_object('ok', true, 'already', true);
  elsif coalesce(v_match.p1_user_id, v_match.p1_partner_user_id) is null
    or coalesce(v_match.p2_user_id, v_match.p2_partner_user_id) is null
  then
    return jsonb_build_object('ok', false, 'reason', 'pairs_missing');
  elsif p_status is null or p_status not in ('live', 'completed', 'forfeited')
    or p_status <> 'live' and (p_winner_pair is null or p_winner_pair not in ('p1', 'p2'))
  then
    return jsonb_build_object('ok', false, 'reason', 'invalid_result');
  end if;
  update tournament_event_brackets set status = 'live'
  where event_slug = v_slug and phase_key = v_match.phase_key;
  if p_status = 'live' then
    update tournament_event_matches set status = 'live', score_data = p_score where id = v_id;
  else
    perform private.decide_tournament_match(v_id, p_winner_pair, p_score, p_status);
    perform private.forfeit_deserted_matches(v_slug);
  end if;
  return jsonb_build_object('ok', true);
end
$$;

-- Pays the four pairs of the final table: 50, 25 and 15 percent of the pool, and the rest to the fourth. The pool is what
-- pages have promised since the draw, also when somebody who paid for it deletes the account.
create function public.server_tournament_settle_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_pool bigint;
  v_prize record;
  v_paid integer := 0;
begin
  select coalesce(prize_pool, private.prize_pool(p_event_slug)) into v_pool from tournament_event_brackets
  where event_slug = p_event_slug and phase_key = 'final' and status = 'completed' for update;
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_finished');
  end if;

  for v_prize in
    with places as (
      select 2 * m.match_index + case when pair.side = m.winner_pair then 1 else 2 end as place, pair.*
      from tournament_event_matches m cross join lateral (values
        ('p1', m.p1_user_id, m.p1_partner_user_id), ('p2', m.p2_user_id, m.p2_partner_user_id)
      ) as pair (side, first_user, second_user)
      where m.event_slug = p_event_slug and m.phase_key = 'final' and m.round_index = 1
    ), prizes as (
      select *, case when place < 4 then v_pool * percent / 100
        else v_pool - (
          select sum(v_pool * percent / 100)::bigint from private.prize_shares where place < 4) end as coins
      from places join private.prize_shares using (place)
    )
    -- An odd coin goes to the player named first.
    select p.user_id, p.coins from prizes cross join lateral (values
      (first_user, coins - coins / 2), (second_user, coins / 2)) as p (user_id, coins)
    where p.user_id is not null order by p.user_id
  loop
    if private.move_money(v_prize.user_id, 'coins', v_prize.coins, 'TOURNAMENT_PRIZE_COINS', p_event_slug) then
      v_paid := v_paid + 1;
    end if;
  end loop;
  return jsonb_build_object('ok', true, 'pool', v_pool, 'players_paid', v_paid);
end
$$;

-- Closes the open round: standings, pairs, and the empty brackets of cup and final.
-- Only matches of 304 count for the standings.
create function public.server_tournament_seed_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_answer jsonb := private.server_tournament_seed_v1(p_event_slug);
begin
  if v_answer ? 'pairs' then
    perform private.refresh_standings(p_event_slug, 'cup');
    update tournament_event_brackets set prize_pool = private.prize_pool(p_event_slug) where event_slug = p_event_slug;
  end if;
  return v_answer;
end
$$;

create function private.decide_tournament_match(p_match_id uuid, p_winner_pair text, p_score jsonb, p_status text)
  returns void
language plpgsql as $$
declare
  v_match public.tournament_event_matches;
begin
  update public.tournament_event_matches set status = p_status, score_data = p_score, winner_pair = p_winner_pair
  where id = p_match_id returning * into v_match;
  perform private.advance_pair(v_match);
  perform private.refresh_standings(v_match.event_slug, v_match.phase_key);
  update public.tournament_event_brackets b set status = 'completed'
  where b.event_slug = v_match.event_slug and b.phase_key = v_match.phase_key and not exists (
    select from public.tournament_event_matches m
    where m.event_slug = b.event_slug and m.phase_key = b.phase_key and m.status in ('scheduled', 'live'));
end
$$;

-- A side without players is either still to be found, by the matches before, or its players are gone. Then the other
-- side goes on without playing.
create function private.forfeit_deserted_matches(p_event_slug text) returns void
language plpgsql as $$
declare
  v_match public.tournament_event_matches;
begin
  loop
    select m.* into v_match from public.tournament_event_matches m
    where m.event_slug = p_event_slug and m.status in ('scheduled', 'live')
      and (coalesce(m.p1_user_id, m.p1_partner_user_id) is null or coalesce(m.p2_user_id, m.p2_partner_user_id) is null)
      and not exists (
        select from public.tournament_event_matches before
        where before.event_slug = m.event_slug and before.status in ('scheduled', 'live')
          and case
            when m.phase_key = 'final' and m.round_index = 1 then before.phase_key = 'final' and before.round_index = 0
            when m.phase_key = 'final' then before.phase_key = 'cup'
            else before.phase_key = 'cup' and before.round_index = m.round_index - 1
              and before.match_index / 2 = m.match_index
          end)
    order by m.phase_key, m.round_index, m.match_index limit 1;
    exit when not found;
    perform private.decide_tournament_match(v_match.id,
      case when coalesce(v_match.p1_user_id, v_match.p1_partner_user_id) is null then 'p2' else 'p1' end,
      null, 'forfeited');
  end loop;
end
$$;

-- After the final's window: pays the prizes when the final was played, and gives every fee back when it was not. A match
-- that is still being played, and a final whose pairs are known, have a day until their result is entered.
create function public.server_tournament_close_v1(p_event_slug text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_final tournament_events;
  v_answer jsonb;
  v_entry tournament_entries;
  v_refunded integer := 0;
begin
  select * into v_final from tournament_events where event_slug = p_event_slug and phase_key = 'final';
  if not found then
    return jsonb_build_object('ok', false, 'reason', 'not_found');
  elsif app_now() <= v_final.ends_at then
    return jsonb_build_object('ok', false, 'reason', 'still_open');
  end if;
  perform server_tournament_seed_v1(p_event_slug);
  perform from tournament_event_brackets where event_slug = p_event_slug order by phase_key for update;
  if exists (select from tournament_event_brackets where event_slug = p_event_slug and closed_at is not null) then
    return jsonb_build_object('ok', true, 'already', true);
  end if;
  perform private.forfeit_deserted_matches(p_event_slug);
  if app_now() <= v_final.ends_at + interval '1 day'
    and exists (
      select from tournament_event_matches
      where event_slug = p_event_slug and (status = 'live'
        or status = 'scheduled' and phase_key = 'final'
          and coalesce(p1_user_id, p1_partner_user_id) is not null
          and coalesce(p2_user_id, p2_partner_user_id) is not null))
  then
    return jsonb_build_object('ok', false, 'reason', 'still_playing');
  end if;

  v_answer := server_tournament_settle_v1(p_event_slug);
  if not (v_answer ->> 'ok')::boolean then
    for v_entry in
      select * from tournament_entries where event_slug = p_event_slug and refunded_at is null order by user_id
    loop
      perform private.refund_tournament_entry(v_entry);
      v_refunded := v_refunded + 1;
    end loop;
    update tournament_event_brackets set status = 'cancelled' where event_slug = p_event_slug;
    v_answer := jsonb_build_object('ok', true, 'cancelled', true, 'refunded', v_refunded);
  end if;
  update tournament_event_brackets set closed_at = app_now() where event_slug = p_event_slug and phase_key = 'cup';
  return v_answer;
end
$$;

-- What the signed-in player has entered, and the last match that their pair has in each cup. `pairs` are those that play
-- in that round; `has_won` is null until the match is decided.
create function public.get_my_cups_v1()
  returns table (event_slug text, is_refunded boolean, phase_key text, round_index integer, match_index integer,
    pairs integer, match_status text, has_won boolean, partner_name text, prize_coins bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
begin
  return query
    select e.event_slug, e.refunded_at is not null, m.phase_key, m.round_index, m.match_index,
      (select 2 * count(*)::integer from tournament_event_matches r
        where r.event_slug = m.event_slug and r.phase_key = m.phase_key and r.round_index = m.round_index),
      m.status, m.winner_pair = m.side, p.display_name,
      (select l.delta from wallet_ledger l
        where l.user_id = v_user and l.currency = 'coins' and l.reason_code = 'TOURNAMENT_PRIZE_COINS'
          and l.ref = e.event_slug)
    from tournament_entries e
      left join lateral (
        select t.*, pair.* from tournament_event_matches t cross join lateral (values
          ('p1', t.p1_user_id, t.p1_partner_user_id), ('p1', t.p1_partner_user_id, t.p1_user_id),
          ('p2', t.p2_user_id, t.p2_partner_user_id), ('p2', t.p2_partner_user_id, t.p2_user_id)
        ) as pair (side, player, partner)
        where t.event_slug = e.event_slug and pair.player = v_user
        order by t.phase_key = 'final' desc, t.round_index desc limit 1
      ) m on true
      left join profiles p on p.auth_user_id = m.partner
    where e.user_id = v_user and e.phase_key = 'open';
end
$$;
grant execute on function public.get_my_cups_v1 to anon, authenticated;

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

-- Advertisements ------------------------------------------------------------------------------------------------------

-- Coins for watched advertisements, the switches that stop them, and what became of each offer.
create table public.ad_serve_config (
  id boolean default true primary key check (id),
  kill_switch_global boolean not null default false,
  kill_switch_per_placement jsonb not null default '{}' check (jsonb_typeof(kill_switch_per_placement) = 'object'),
  holdout_percent integer not null default 0 check (holdout_percent >= 0 and holdout_percent <= 100),
  operator_notes text,
  updated_at timestamptz not null default app_now()
);

create table public.ad_serve_config_audit (
  id uuid default gen_random_uuid() primary key,
  operator_id uuid references auth.users(id) on delete set null,
  created_at timestamptz not null default app_now(),
  change_reason text,
  operator_notes text,
  old_values jsonb not null,
  new_values jsonb not null
);
create index on public.ad_serve_config_audit (operator_id);

create table public.ad_reward_grants (
  transaction_id text primary key,
  user_id uuid not null references auth.users(id) on delete cascade,
  placement_id text not null,
  -- 0 for a view that was answered but not paid.
  coins bigint not null,
  result jsonb not null,
  created_at timestamptz not null default app_now()
);
create index on public.ad_reward_grants (user_id, placement_id, created_at) where (coins > 0);
create index on public.ad_reward_grants (created_at);
create index on public.ad_reward_grants (user_id, created_at);
-- Views that were answered but not paid.
create trigger limit_daily_rows before insert on public.ad_reward_grants
  for each row when (new.coins = 0) execute function private.limit_daily_rows();

create table public.ad_funnel_events (
  id bigint generated always as identity primary key,
  user_id uuid references auth.users(id) on delete cascade,
  placement_id text not null,
  event_kind text not null,
  platform text not null,
  transaction_id text,
  coins_credited bigint not null default 0,
  metadata jsonb not null default '{}',
  created_at timestamptz not null default app_now()
);
create index on public.ad_funnel_events (created_at);
create index on public.ad_funnel_events (transaction_id);
create index on public.ad_funnel_events (user_id);
-- Paid views are the server's own word and always kept.
create trigger limit_reports before insert on public.ad_funnel_events
  for each row when (new.event_kind <> 'reward_granted') execute function private.limit_reports();
create trigger count_reports after insert on public.ad_funnel_events referencing new table as added
  for each statement execute function private.count_reports();

-- The same players belong to the group without advertisements as long as the percentage stands.
create function private.in_ad_holdout(p_user uuid, p_percent integer) returns boolean
language sql immutable as $$
  select ('x' || left(md5(p_user::text), 8))::bit(32)::bigint % 100 < p_percent
$$;

create function private.millis_from_base36(p_text text) returns numeric
language sql immutable as $$
  select sum((strpos('0123456789abcdefghijklmnopqrstuvwxyz', digit) - 1) * 36::numeric ^ (length(p_text) - place))
  from regexp_split_to_table(p_text, '') with ordinality as t (digit, place)
$$;

-- The device makes up its transaction id: cl:<start of user id>:<end of ad unit id>:<time in base 36>.
create function private.is_fresh_ad_transaction(p_user uuid, p_transaction_id text, p_ad_unit_id text) returns boolean
language sql stable as $$
  select case
    when p_transaction_id ~ '^cl:[0-9a-f]{8}:.{0,10}:[0-9a-z]{7,9}$'
      and starts_with(
        p_transaction_id, 'cl:' || left(p_user::text, 8) || ':' || right(coalesce(p_ad_unit_id, ''), 10) || ':')
    then abs(private.millis_from_base36(substring(p_transaction_id from '[0-9a-z]+$'))
      - extract(epoch from public.app_now()) * 1000) <= 600000
    else false end
$$;

-- Pays for one watched advertisement. Only the server function behind the page calls this, for the user of the
-- session. The id can be guessed: with a real advertising network, call it only after the network's signed word.
-- The pause between advertisements never lasts until a date that was only reached by a wrong clock.
-- Advertisements that are reported all at once are paid as if they came one after another.
-- A stopped placement is noted only where there is one, since operators read its name.
create function public.server_verify_rewarded_ad_v1(p_user_id uuid, p_transaction_id text, p_ad_unit_id text,
  p_placement_id text default null)
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_placement text := coalesce(nullif(trim(p_placement_id), ''), 'store');
  v_config ad_serve_config := (select c from ad_serve_config c);
  v_terms private.ad_placements;
  v_seen ad_reward_grants;
  v_platform text;
  v_today integer;
  v_last timestamptz;
  v_wait integer;
  v_status text := 'granted';
  v_result jsonb;
begin
  select e.platform into v_platform from ad_funnel_events e where e.transaction_id = p_transaction_id limit 1;
  v_platform := coalesce(v_platform, 'android');
  if v_config.kill_switch_global or v_config.kill_switch_per_placement -> v_placement = 'true' then
    insert into ad_funnel_events (user_id, placement_id, event_kind, platform, transaction_id)
    select p_user_id, placement_id, 'kill_switched', v_platform, left(p_transaction_id, 100)
    from private.ad_placements where placement_id = v_placement;
    return jsonb_build_object('status', 'killed', 'reason', 'killed');
  elsif private.in_ad_holdout(p_user_id, v_config.holdout_percent) then
    return jsonb_build_object('status', 'holdout', 'reason', 'holdout');
  end if;
  select * into v_terms from private.ad_placements where placement_id = v_placement;
  if not found then
    return jsonb_build_object('status', 'placement_not_live', 'reason', 'placement_not_live');
  end if;

  perform private.lock_wallet(p_user_id);
  select * into v_seen from ad_reward_grants where transaction_id = p_transaction_id and user_id = p_user_id;
  if found then
    return v_seen.result;
  elsif not coalesce(private.is_fresh_ad_transaction(p_user_id, p_transaction_id, p_ad_unit_id), false) then
    return jsonb_build_object('status', 'invalid_transaction', 'reason', 'invalid_transaction');
  end if;

  select count(*) filter (where created_at >= private.utc_midnight(private.today())), max(created_at)
  into v_today, v_last
  from ad_reward_grants
  -- After a clock that ran ahead was set right, nobody waits for what it called today. A request that waited for another
  -- one of this player began before it, so the last minute counts all the same.
  where user_id = p_user_id and placement_id = v_placement and coins > 0
    and created_at <= app_now() + interval '1 minute';
  v_wait := greatest(0, ceil(extract(epoch from v_last + v_terms.minutes_between * interval '1 minute' - app_now())));
  if v_today >= v_terms.daily_cap then
    v_status := 'daily_cap_reached';
    v_wait := greatest(v_wait, ceil(extract(epoch from private.utc_midnight(private.today() + 1) - app_now())));
  elsif v_wait > 0 then
    v_status := 'cooldown_active';
  else
    perform private.move_money(p_user_id, 'coins', v_terms.coins, 'REWARDED_AD_GRANT', p_transaction_id);
    v_today := v_today + 1;
    v_wait := v_terms.minutes_between * 60;
    insert into ad_funnel_events (user_id, placement_id, event_kind, platform, transaction_id, coins_credited)
    values (p_user_id, v_placement, 'reward_granted', v_platform, p_transaction_id, v_terms.coins);
  end if;
  v_result := jsonb_build_object(
    'status', v_status,
    'reason', v_status,
    'coins_credited', case v_status when 'granted' then v_terms.coins else 0 end,
    'grants_today', v_today,
    'daily_cap', v_terms.daily_cap,
    'coins_balance', (select coins from wallets where user_id = p_user_id),
    'cooldown_seconds_remaining', v_wait);
  insert into ad_reward_grants (transaction_id, user_id, placement_id, coins, result)
  values (p_transaction_id, p_user_id, v_placement, (v_result -> 'coins_credited')::bigint, v_result);
  return v_result;
end
$$;

-- Only of placements that there are: the operators' table shows them all, and visitors could write in it.
create function public.record_ad_funnel_event_v1(p_placement_id text, p_event_kind text, p_platform text,
  p_transaction_id text default null, p_coins_credited integer default null::integer, p_metadata jsonb default '{}')
  returns void
language sql security definer set search_path = public, pg_temp as $$
  -- What was paid is the server's to say, so the device's figure is not kept.
  insert into ad_funnel_events (user_id, placement_id, event_kind, platform, transaction_id, metadata)
  select private.signed_in_user(), p_placement_id, p_event_kind, p_platform, left(p_transaction_id, 100),
    case when length(p_metadata::text) <= 2000 then p_metadata else '{}' end
  where p_event_kind in ('impression', 'tap', 'ad_started', 'dismissed', 'failed')
    and p_platform in ('android', 'web')
    and p_placement_id in (select placement_id from private.ad_placements)
$$;
grant execute on function public.record_ad_funnel_event_v1 to anon, authenticated;

create function public.get_ad_serve_config_v1() returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return (
    select to_jsonb(c) - 'id' || jsonb_build_object(
      'in_holdout', private.in_ad_holdout(v_user, c.holdout_percent),
      'operator_notes',
      case when exists (select from internal_testers where user_id = v_user) then c.operator_notes end)
    from ad_serve_config c);
end
$$;
grant execute on function public.get_ad_serve_config_v1 to anon, authenticated;

-- Hosted platforms refuse to change or delete rows where no condition stands.
create function public.set_ad_serve_config_authd_v1(p_kill_switch_global boolean, p_kill_switch_per_placement jsonb,
  p_holdout_percent integer, p_operator_notes text, p_change_reason text)
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_internal_tester();
  v_old ad_serve_config;
  v_new ad_serve_config;
begin
  if p_holdout_percent not between 0 and 100 then
    raise exception 'The holdout must lie between 0 and 100 percent.' using errcode = '22023';
  elsif jsonb_typeof(p_kill_switch_per_placement) <> 'object'
    or exists (select from jsonb_each(p_kill_switch_per_placement) where jsonb_typeof(value) <> 'boolean')
  then
    raise exception 'The switches of the placements must each be on or off.' using errcode = '22023';
  end if;
  select * into v_old from ad_serve_config for update;
  update ad_serve_config set
    kill_switch_global = coalesce(p_kill_switch_global, kill_switch_global),
    -- The console sends only the placements it shows; the others keep their switch.
    kill_switch_per_placement = kill_switch_per_placement || coalesce(p_kill_switch_per_placement, '{}'),
    holdout_percent = coalesce(p_holdout_percent, holdout_percent),
    operator_notes = p_operator_notes,
    updated_at = app_now()
  where id
  returning * into v_new;
  insert into ad_serve_config_audit (operator_id, change_reason, operator_notes, old_values, new_values)
  values (v_user, p_change_reason, p_operator_notes, to_jsonb(v_old) - 'id', to_jsonb(v_new) - 'id');
  return get_ad_serve_config_v1();
end
$$;
grant execute on function public.set_ad_serve_config_authd_v1 to anon, authenticated;

create function public.get_ad_funnel_summary_authd_v1(p_window_hours integer default 24)
  returns table (placement_id text, event_kind text, platform text, events bigint, coins_granted bigint)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform private.require_internal_tester();
  return query
    select e.placement_id, e.event_kind, e.platform, count(*), sum(e.coins_credited)::bigint
    from ad_funnel_events e
    where e.created_at > app_now() - least(greatest(coalesce(p_window_hours, 24), 1), 720) * interval '1 hour'
    group by 1, 2, 3 order by 1, 2, 3;
end
$$;
grant execute on function public.get_ad_funnel_summary_authd_v1 to anon, authenticated;

-- A guest has no serving configuration, and sees full-screen ads all the same: the emergency stop is for them, too.
create function public.guest_ads_on_v1() returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select not kill_switch_global from ad_serve_config
$$;
grant execute on function public.guest_ads_on_v1 to anon, authenticated;

-- Notifications -------------------------------------------------------------------------------------------------------

-- Push messages: where they go, and what became of them.
create table public.notification_tokens (
  id bigint generated always as identity primary key,
  user_id uuid not null references auth.users(id) on delete cascade,
  platform text not null check (platform in ('apns-ios', 'fcm-android', 'fcm-web')),
  token text not null unique,
  device_label text,
  created_at timestamptz not null default app_now()
);
create index on public.notification_tokens (user_id);
create trigger forget_old_devices after insert on public.notification_tokens
  for each row execute function private.forget_old_devices();

create function public.register_notification_token_v1(p_platform text, p_token text, p_device_label text default null)
  returns table (id bigint, created boolean)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_user uuid := private.require_user();
begin
  if p_platform is null or p_platform not in ('apns-ios', 'fcm-android', 'fcm-web')
    or p_token is null or length(p_token) not between 1 and 2048
  then
    raise exception 'This device cannot be registered for messages.' using errcode = '22023';
  end if;
  -- A device has one player at a time: whoever signed in on it last.
  return query
    insert into notification_tokens as t (user_id, platform, token, device_label)
    values (v_user, p_platform, p_token, left(p_device_label, 100))
    on conflict (token) do update set
      user_id = excluded.user_id, platform = excluded.platform, device_label = excluded.device_label
    returning t.id, t.xmax = 0;
end
$$;
grant execute on function public.register_notification_token_v1 to anon, authenticated;

create function public.revoke_notification_token_v1(p_token text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  delete from notification_tokens where token = p_token and user_id = v_user;
end
$$;
grant execute on function public.revoke_notification_token_v1 to anon, authenticated;

-- Figures for operators -----------------------------------------------------------------------------------------------

-- What the devices report about their health, and the figures that operators read.
create table public.client_quality_events (
  id uuid default gen_random_uuid() primary key,
  created_at timestamptz not null default app_now(),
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
grant insert (session_id, user_id, event_kind, error_signature, error_message, latency_ms, app_version, platform,
    url_path, metadata) on public.client_quality_events to anon, authenticated;
create policy "every device reports" on public.client_quality_events for insert to anon, authenticated
  with check (true);
create trigger limit_quality_events before insert on public.client_quality_events
  for each row execute function private.limit_quality_events();
-- Comes after the limit of each session, which still stops a page caught in a loop.
create trigger limit_reports before insert on public.client_quality_events
  for each row execute function private.limit_reports();
create trigger count_reports after insert on public.client_quality_events referencing new table as added
  for each statement execute function private.count_reports();
create trigger begin_quality_batch before insert on public.client_quality_events
  for each statement execute function private.limit_quality_batch();
-- Comes before the triggers that look at the reports themselves.
create trigger a_quality_batch before insert on public.client_quality_events
  for each row execute function private.limit_quality_batch();

create table public.notification_outbox (
  id uuid default gen_random_uuid() primary key,
  user_id uuid not null references auth.users(id) on delete cascade,
  title text not null,
  body text not null,
  -- The device opens this path unchecked, so it may lead nowhere but into the application.
  deep_link text check (deep_link ~ '^/([^/\\]|$)'),
  status text not null default 'queued' check (status in ('queued', 'sent', 'failed')),
  created_at timestamptz not null default app_now(),
  sent_at timestamptz,
  opened_at timestamptz
);
create index on public.notification_outbox (created_at);
create index on public.notification_outbox (user_id);

-- The operators' figures are counted once a minute, however many consoles ask, and each table is read once for them:
-- players wait as long as that takes.
create table private.founder_figures (
  window_days integer primary key,
  counted_at timestamptz not null,
  figures jsonb not null
);
alter table private.founder_figures disable row level security;

-- A page caught in a loop of errors must not fill the table; what is over the limit is dropped quietly.
create function private.limit_quality_events() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if 600 <= (
    select count(*) from client_quality_events
    where session_id = new.session_id and created_at > app_now() - interval '1 hour'
  ) then
    return null;
  end if;
  return new;
end
$$;

create function private.percent(p_part numeric, p_whole numeric) returns numeric
language sql immutable as $$ select case when p_whole > 0 then round(100 * p_part / p_whole, 2) else 0 end $$;

create function private.per(p_amount numeric, p_count numeric) returns numeric
language sql immutable as $$ select case when p_count > 0 then round(p_amount / p_count, 2) else 0 end $$;

-- Whoever opens ten pages and sees one of them fail is one user with a crash, not nine tenths of a happy one. Only reports
-- that name their device can tell that: whoever refuses to be recognised is somebody new with each page. Without any such
-- report pages are counted. Operators read the signature of the most frequent crash, and visitors could write there: pages
-- make it of eight digits.
create function private.quality_figures(p_start timestamptz, p_active_users bigint) returns jsonb
language sql stable as $$
  with events as (
    select * from public.client_quality_events where created_at >= p_start
  ), users as (
    select bool_or(event_kind = 'uncaught_error') as has_crashed, bool_or(user_id is not null) as is_known
    from events group by coalesce(user_id, session_id)
  ), crash as (
    select error_signature, count(*) as times from events
    where event_kind = 'uncaught_error' and error_signature ~ '^[0-9a-f]{8}$'
    group by 1 order by 2 desc, 1 limit 1
  )
  select jsonb_build_object(
    'quality_telemetry_active', exists (select from public.client_quality_events),
    'quality_events_count', count(*),
    'cold_start_p95_ms', coalesce(round(
      percentile_cont(0.95) within group (order by latency_ms) filter (where event_kind = 'cold_start')), 0),
    'top_crash_signature', (select error_signature from crash),
    'top_crash_count', coalesce((select times from crash), 0),
    'crash_free_users_pct', (
      select 100 - private.percent(count(*) filter (where has_crashed), count(*)) from users
      where is_known = (select bool_or(is_known) from users)),
    'network_error_rate_pct', private.percent(
      count(*) filter (where event_kind in ('ws_drop', 'network_error')), p_active_users))
  from events
$$;

create function public.notification_delivery_funnel_v1()
  returns table (window_label text, enqueued bigint, sent bigint, failed bigint, opened bigint, open_rate numeric)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform private.require_internal_tester();
  return query
    select w.label, count(o.id), count(*) filter (where o.status = 'sent'), count(*) filter (where o.status = 'failed'),
      count(o.opened_at), private.percent(count(o.opened_at), count(*) filter (where o.status = 'sent'))
    from (values ('24h', interval '24 hours'), ('7d', interval '7 days')) as w (label, span)
      left join notification_outbox o on o.created_at > app_now() - w.span
    group by w.label, w.span order by w.span;
end
$$;
grant execute on function public.notification_delivery_funnel_v1 to anon, authenticated;

create function private.limit_quality_batch() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_reports integer := 0;
begin
  if tg_level = 'ROW' then
    v_reports := current_setting('app.reports_in_batch')::integer + 1;
    if v_reports > 32 then
      raise exception 'One request takes 32 reports.' using errcode = '23514';
    end if;
  end if;
  perform set_config('app.reports_in_batch', v_reports::text, true);
  return new;
end
$$;

create function public.founder_kpi_summary_v1(p_window_days integer default 7) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_days integer := least(greatest(coalesce(p_window_days, 7), 1), 90);
  v_now timestamptz := app_now();
  v_figures jsonb;
begin
  perform private.require_internal_tester();
  select figures into v_figures from private.founder_figures
  where window_days = v_days and counted_at > v_now - interval '1 minute' and counted_at <= v_now;
  if not found then
    v_figures := private.count_founder_figures(v_days);
    insert into private.founder_figures values (v_days, v_now, v_figures)
    on conflict (window_days) do update set counted_at = excluded.counted_at, figures = excluded.figures;
  end if;
  return v_figures;
end
$$;
grant execute on function public.founder_kpi_summary_v1 to anon, authenticated;

create function private.count_founder_figures(p_days integer) returns jsonb
language plpgsql stable set search_path = public, pg_temp as $$
declare
  v_now timestamptz := app_now();
  v_start timestamptz := v_now - p_days * interval '1 day';
  v_today date := private.today();
  v_active bigint;
  v_matches bigint;
  v_signups bigint;
  v_signups_active bigint;
  v_cohort bigint;
  v_retained bigint;
  v_ads bigint;
  v_ad_coins bigint;
  v_coins_in bigint;
  v_coins_out bigint;
begin
  -- Groups are counted several times faster than distinct values.
  select count(*) into v_active from (select from user_activity where last_at >= v_start group by user_id) players;
  -- Only those who met at a private table share a match.
  select coalesce(sum(case when room is null then results else 1 end), 0) into v_matches
  from (
    select case when mode = 'private' then match_id end as room, count(*) as results
    from match_results where awarded_at >= v_start group by 1) matches;
  -- Only players whose whole next day lies behind us can have come back on it, or not.
  select count(*), count(*) filter (where played), count(*) filter (where next_day < v_today),
    count(*) filter (where next_day < v_today and exists (
      select from user_activity a where a.user_id = u.id and a.day = next_day))
  into v_signups, v_signups_active, v_cohort, v_retained
  from (
    select id, private.utc_day(created_at) + 1 as next_day, exists (
      select from match_results r where r.user_id = users.id and r.awarded_at >= v_start) as played
    from auth.users where created_at >= v_start) u;
  select count(*), coalesce(sum(coins), 0) into v_ads, v_ad_coins
  from ad_reward_grants where created_at >= v_start and coins > 0;
  -- Coins given for testing are nobody's income, and what testers do with them is nobody's spending.
  select coalesce(sum(delta) filter (where delta > 0), 0), coalesce(-sum(delta) filter (where delta < 0), 0)
  into v_coins_in, v_coins_out
  from wallet_ledger
  where currency = 'coins' and source <> 'test' and created_at >= v_start
    and user_id not in (select user_id from internal_testers union all select user_id from closed_testers);

  return jsonb_build_object(
    'aggregator_version', 'v5',
    'window_days', p_days,
    'window_start', v_start,
    'window_end', v_now,
    'generated_at', v_now,
    'dau_count', v_active,
    'new_signups', v_signups,
    'signups_who_became_active', v_signups_active,
    'signin_conversion_pct', private.percent(v_signups_active, v_signups),
    'matches_completed', v_matches,
    'matches_per_dau', private.per(v_matches, v_active),
    'private_tables_created', (select count(*) from rooms where opened_at >= v_start),
    'd1_retention_cohort_size', v_cohort,
    'd1_retention_retained', v_retained,
    'd1_retention_pct', private.percent(v_retained, v_cohort),
    'd1_retention_low_confidence', v_cohort < 10,
    'ad_grants', v_ads,
    'rewarded_coins_credited', v_ad_coins,
    'ads_per_dau', private.per(v_ads, v_active),
    'coin_source_total', v_coins_in,
    'coin_sink_total', v_coins_out
  ) || jsonb_build_object(
    -- Nothing is for sale yet.
    'iap_attempts_ledger', 0, 'iap_successes', 0, 'iap_attempt_rate_pct', 0, 'iap_grants', 0,
    'paying_users', 0, 'top_pack_product_id', null, 'top_pack_count', 0,
    'revenue_usd_cents_total', 0, 'revenue_usd_cents_top_pack', 0, 'revenue_by_product', '{}'::jsonb,
    'revenue_unknown_sku_receipts', 0, 'revenue_known_coverage_pct', 100, 'arpdau_usd_cents', 0
  ) || private.quality_figures(v_start, v_active);
end
$$;

-- Testers -------------------------------------------------------------------------------------------------------------

-- Internal testers run the game and see its figures; closed testers try it before the others.
create table public.internal_testers (
  user_id uuid primary key references auth.users(id) on delete cascade,
  added_at timestamptz not null default app_now(),
  note text
);

create table public.closed_testers (
  user_id uuid primary key references auth.users(id) on delete cascade,
  added_at timestamptz not null default app_now(),
  note text
);

create function private.require_internal_tester() returns uuid
language plpgsql stable as $$
declare
  v_user uuid := private.require_user();
begin
  if not exists (select from public.internal_testers where user_id = v_user) then
    raise exception 'not allowed' using errcode = '42501';
  end if;
  return v_user;
end
$$;

create function public.is_internal_tester_v1() returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return exists (select from internal_testers where user_id = v_user);
end
$$;
grant execute on function public.is_internal_tester_v1 to anon, authenticated;

create function public.is_closed_tester_v1() returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return exists (select from closed_testers where user_id = v_user);
end
$$;
grant execute on function public.is_closed_tester_v1 to anon, authenticated;

-- Operators try every table tier, so their coins are filled up to what the dearest one asks for.
create function public.ensure_internal_tester_wallet_v1()
  returns table (user_id uuid, is_tester boolean, coins_balance bigint, gems_balance bigint, xp_total bigint,
    target_coins bigint, grant_applied boolean, coins_granted bigint, balance_before bigint, balance_after bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_internal_tester();
  v_before bigint := (private.lock_wallet(v_user)).coins;
  v_missing bigint := greatest(0, 100000 - v_before);
begin
  if v_missing > 0 then
    perform private.move_money(v_user, 'coins', v_missing, 'TEST_ONLY', 'top-up ' || gen_random_uuid(), 'test');
  end if;
  return query
    select v_user, true, b.coins, b.gems, b.xp, 100000::bigint, v_missing > 0, v_missing, v_before, b.coins
    from private.balances(v_user) b;
end
$$;
grant execute on function public.ensure_internal_tester_wallet_v1 to anon, authenticated;

create function public.claim_closed_test_grant_v1()
  returns table (user_id uuid, is_tester boolean, grant_applied boolean, coins_granted bigint, coins_balance bigint,
    balance_before bigint, balance_after bigint, granted_at timestamptz, audit_label text)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
  v_before bigint;
  v_now boolean;
begin
  if not exists (select from closed_testers t where t.user_id = v_user) then
    raise exception 'not allowed' using errcode = '42501';
  end if;
  v_before := (private.lock_wallet(v_user)).coins;
  v_now := private.move_money(v_user, 'coins', 20000, 'TEST_ONLY', 'CLOSED_TEST_GRANT', 'test');
  return query
    select v_user, true, v_now, case when v_now then 20000::bigint else 0 end, w.coins, v_before, w.coins,
      l.created_at, l.ref
    from wallets w
      join wallet_ledger l on l.user_id = w.user_id and l.currency = 'coins'
        and l.reason_code = 'TEST_ONLY' and l.ref = 'CLOSED_TEST_GRANT'
    where w.user_id = v_user;
end
$$;
grant execute on function public.claim_closed_test_grant_v1 to anon, authenticated;

create function public.closed_testing_cohort_v1(p_window_days integer default 14) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_days integer := least(greatest(coalesce(p_window_days, 14), 1), 90);
  v_now timestamptz := app_now();
  v_today date := private.today();
  v_first date := coalesce((select private.utc_day(min(added_at)) from closed_testers), v_today);
  -- The test runs in fixed periods from the first tester's day, so that the days left count down.
  v_start date := v_first + greatest(0, v_today - v_first) / v_days * v_days;
  v_roster jsonb;
  v_size bigint;
  v_active bigint;
begin
  perform private.require_internal_tester();
  select coalesce(jsonb_agg(jsonb_build_object(
      'user_id', t.user_id,
      'email', coalesce(u.email, ''),
      'signed_up_on', private.utc_day(u.created_at),
      'last_active_at', a.last_at,
      'last_active_day', a.day,
      'matches_completed', (select count(*) from match_results r where r.user_id = t.user_id),
      'economy_events', (select count(*) from wallet_ledger l where l.user_id = t.user_id),
      'provider', u.raw_app_meta_data ->> 'provider') order by a.last_at desc nulls last, u.email), '[]'),
    count(*), count(*) filter (where a.last_at > v_now - interval '24 hours')
  into v_roster, v_size, v_active
  from closed_testers t join auth.users u on u.id = t.user_id
    left join lateral (
      select last_at, day from user_activity where user_id = t.user_id order by day desc limit 1) a on true;
  return jsonb_build_object(
    'window_days', v_days,
    'window_start', private.utc_midnight(v_start),
    'window_end', private.utc_midnight(v_start + v_days),
    'generated_at', v_now,
    'min_cohort', 12,
    'cohort_size', v_size,
    'active_today_count', v_active,
    'at_risk_count', v_size - v_active,
    'verdict', case when v_size = 0 then 'no_cohort' when v_active = 0 then 'below_quota'
      when v_active < v_size then 'at_risk' else 'healthy' end,
    'roster', v_roster,
    'day_grid', (
      select jsonb_agg(jsonb_build_object(
        'day', v_today - back,
        'active_user_ids', array(
          select a.user_id from user_activity a join closed_testers t using (user_id)
          where a.day = v_today - back order by a.user_id)) order by back desc)
      from generate_series(0, 13) back));
end
$$;
grant execute on function public.closed_testing_cohort_v1 to anon, authenticated;

-- Called by scripts/addTester.ts. 'internal' opens the consoles, 'closed' joins the group that tries the game early.
create function public.server_add_tester_v1(p_email text, p_group text default 'internal') returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := (select id from auth.users where email = lower(trim(p_email)));
begin
  if v_user is null then
    return jsonb_build_object('ok', false, 'reason', 'no_account');
  elsif p_group = 'internal' then
    insert into internal_testers (user_id) values (v_user) on conflict do nothing;
  elsif p_group = 'closed' then
    insert into closed_testers (user_id) values (v_user) on conflict do nothing;
  else
    return jsonb_build_object('ok', false, 'reason', 'no_such_group');
  end if;
  return jsonb_build_object('ok', true);
end
$$;
