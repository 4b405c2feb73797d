/*
 * Compares the structure of the test database with what other code relies on. One test turns a
 * compact list of tables and columns into expected types and looks each of them up in the catalog;
 * the other searches for foreign keys without a suitable index. Both read the catalogs as the
 * owner, change nothing and expect an empty list of problems. Columns that exist in the database
 * but not in the list are not reported.
 */
import { expect, it } from 'vitest'
import { openTestDatabase } from './testDatabase'

/** A type is only given where `typeByName` cannot derive it from the column's name. */
const tables: Record<string, string> = {
  profiles:
    'id, auth_user_id, display_name, avatar_url, avatar_moderation_status, equipped_card_back, created_at, updated_at',
  onboarding_state:
    'user_id, current_step_id, step_index integer, total_elapsed_ms bigint, completed_at, skipped_at, bundle_granted_at, updated_at',
  wallets: 'user_id, coins bigint, gems bigint, xp bigint, trophies bigint',
  wallet_ledger: 'id, user_id, currency, delta bigint, balance_after bigint, reason_code, source, ref, created_at',
  daily_claims: 'user_id, claim_date, streak_day integer, coins bigint, xp bigint',
  daily_spins: 'user_id, spin_date, streak_day integer, slot_index integer',
  match_results:
    'user_id, match_id, mode, outcome, match_type, hands_played integer, table_tier, reason_code, coins bigint, xp bigint, trophies bigint, awarded_at, stats_at',
  player_stats: 'user_id, games_played integer, games_won integer, games_lost integer, hands_played integer',
  kestani29_matches:
    'id, user_id, created_at, finished_at, match_mode, seed integer, winner_team, total_hands_played integer, final_match_points_a integer, final_match_points_b integer',
  kestani29_user_stats:
    'user_id, total_matches integer, total_wins integer, total_hands_played integer, rating_mu double precision, rating_sigma double precision',
  rooms:
    'id text, room_code, status, host_profile_id, visibility, max_players integer, ruleset_version, opened_at, created_at',
  room_players:
    'room_id, seat_id, profile_id, display_name, team_id, role, ready boolean, connected boolean, avatar_url, left_at, last_seen_at',
  room_matches:
    'room_id, started_at, finished_at, abandoned boolean, penalty_active boolean, hands_played integer, winner_team, lifelines_a integer, lifelines_b integer',
  room_match_seats: 'room_id, seat_id, user_id, is_bot',
  guest_abandons: 'device_id, room_id, created_at',
  internal_testers: 'user_id, added_at, note',
  closed_testers: 'user_id, added_at, note',
  referral_codes: 'user_id, code',
  referral_redemptions: 'invitee_id, inviter_id, coins bigint, created_at',
  card_back_ownership: 'user_id, back_id, price_paid bigint, idempotency_key, created_at',
  deck_ownership: 'user_id, deck_id, price_paid bigint, created_at',
  ad_serve_config:
    'kill_switch_global boolean, kill_switch_per_placement jsonb, holdout_percent integer, operator_notes, updated_at',
  ad_serve_config_audit:
    'id, operator_id, created_at, change_reason, operator_notes, old_values jsonb, new_values jsonb',
  ad_reward_grants: 'transaction_id, user_id, placement_id, coins bigint, result jsonb, created_at',
  ad_funnel_events: 'placement_id, event_kind, platform',
  friend_requests: 'id, from_user_id, to_user_id, status, created_at, updated_at',
  clubs:
    'id, slug, name, motto, emblem_seed, language_code, join_policy, member_count integer, max_members integer, owner_auth_user_id, created_at, updated_at',
  club_memberships: 'id, club_id, auth_user_id, role, joined_at',
  ranked_seasons: 'id, slug, display_name, subtitle, starts_at, ends_at, is_active',
  ranked_ratings:
    'season_id, user_id, rating integer, rating_peak integer, games_played integer, games_won integer, updated_at',
  tournament_events: 'event_slug, phase_key',
  tournament_entries: 'id, event_slug, phase_key, user_id, partner_user_id, coins_paid bigint, entered_at, refunded_at',
  tournament_event_brackets: 'event_slug, phase_key, participant_count integer, total_rounds integer, status',
  tournament_event_matches:
    'id, event_slug, phase_key, round_index integer, match_index integer, status, winner_pair, p1_user_id, p1_partner_user_id, p2_user_id, p2_partner_user_id, score_data jsonb',
  tournament_event_leaderboards:
    'event_slug, phase_key, user_id, rank integer, score bigint, matches_won integer, matches_played integer',
  client_quality_events:
    'id, created_at, session_id, user_id text, event_kind, error_signature, error_message, latency_ms integer, app_version, platform, url_path, metadata jsonb',
  user_activity: 'user_id, day, last_at',
  notification_tokens: 'id bigint, user_id, platform, token, device_label, created_at',
  notification_outbox: 'id, user_id, title, body, deep_link, status, created_at, sent_at, opened_at',
}

/**
 * The first matching pattern wins, so the catch-all for text must stay last. For example,
 * `host_profile_id` ends in `_profile_id` and becomes a uuid, whereas `room_id` and `device_id`
 * match none of the id patterns and fall through to text. A column that departs from these rules
 * needs its type in the list, as `rooms` does with `id text`.
 */
const typeByName: [RegExp, string][] = [
  [/^(id|user_id|profile_id|club_id|season_id|inviter_id|invitee_id|operator_id)$|_(user|profile)_id$/, 'uuid'],
  [/_at$/, 'timestamp with time zone'],
  [/_date$|^day$/, 'date'],
  [/^is_/, 'boolean'],
  [/./, 'text'],
]

it('has the column types that pages and scripts expect', async () => {
  const world = await openTestDatabase()
  // Columns with a number above 0 are the declared ones; system columns have negative numbers.
  // `format_type` returns the full SQL name including any length limit, so a column of type
  // `character varying(20)` would not pass as text. The types in the list must therefore be
  // spelled in this long form, such as `timestamp with time zone`.
  const existingColumns = await world.asOwner(`
    select c.relname || '.' || a.attname as name, format_type(a.atttypid, a.atttypmod) as type
    from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0
    where c.relnamespace = 'public'::regnamespace`)
  const types = new Map(existingColumns.map(({ name, type }) => [name, type]))
  const wrongColumns = Object.entries(tables).flatMap(([table, columns]) =>
    columns.split(', ').flatMap((column) => {
      // The first word is the name and the rest is the type, which may have several words:
      // 'rating_mu double precision' gives `rating_mu` and 'double precision'. The list is split
      // at a comma plus one space, so this separator has to be kept exactly.
      const [name = '', ...words] = column.split(' ')
      // Without further words the joined text is empty, and the type comes from the name:
      // `claim_date` gives 'date'.
      const expected = words.join(' ') || typeByName.find(([form]) => form.test(name))?.[1]
      const type = types.get(`${table}.${name}`)
      // A missing table or column has the type undefined, which never equals the expected text, so
      // it is reported in the same way as a wrong type.
      return type === expected ? [] : [`${table}.${name} is ${type}, not ${expected}`]
    }),
  )
  expect(wrongColumns).toEqual([])
})

it('has an index for each foreign key that is followed when a row is deleted', async () => {
  const world = await openTestDatabase()
  // Only keys that cascade ('c') or set null ('n') on deletion are checked. For these PostgreSQL
  // has to find the referencing rows, and without an index it scans the whole table for each
  // deleted row. `conkey` counts from 1 and `indkey` from 0, so both expressions mean the first
  // column. An index that has the key's column in second place doesn't help this lookup, and a
  // partial index may leave rows out, so neither is accepted.
  const missingIndexes = await world.asOwner(`
    select c.conrelid::regclass || '.' || a.attname as column
    from pg_constraint c join pg_attribute a on a.attrelid = c.conrelid and a.attnum = c.conkey[1]
    where c.contype = 'f' and c.confdeltype in ('c', 'n')
      and c.connamespace in ('public'::regnamespace, 'private'::regnamespace)
      and not exists (
        select from pg_index i where i.indrelid = c.conrelid and i.indkey[0] = c.conkey[1] and i.indpred is null)`)
  expect(missingIndexes).toEqual([])
})
