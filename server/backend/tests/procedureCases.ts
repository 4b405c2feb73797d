// Every procedure that the game's pages and servers call, with its arguments and the fields of its result. The tests
// call the procedures in this order.

/** One row, a list of rows, one object, a single value, or no result. */
type ResultKind = 'row' | 'rows' | 'object' | 'value' | 'nothing'
/**
 * A procedure, the kind and the fields of its result, and its arguments. In the arguments, "$ann" stands for the user
 * id of Ann.
 */
export type ProcedureCase = [name: string, answer: ResultKind, fields: string, args?: Record<string, unknown>]

/**
 * Joined into claim, spin and the case of init_signed_in_wallet_v1, so an edit here changes the
 * expected fields of five cases. It uses the notation of the field lists: a name, a space and a
 * type, with a comma and a space between fields. There is no comma at either end, so the template
 * around it has to supply one. Lists that hold only some of these balances, such as reward, spell
 * them out themselves.
 */
const balances = 'coins_balance number, gems_balance number, xp_total number, trophies_balance number'
/**
 * Shared by the status case and the claiming case, so both must return the same state of the
 * bonus. These are 8 fields of its own plus the 4 balances, 12 in all; claim_daily_bonus_v1
 * appends claimed_now as the 13th. The date has the type "day", unlike the moments in other lists,
 * which have the type "time".
 */
const claim = `user_id uuid, claim_date_utc day, can_claim boolean, already_claimed_today boolean, current_streak_day number, next_streak_day number, coins_available number, xp_available number, ${balances}`
/**
 * Works like claim, for the wheel: 11 fields of its own plus the 4 balances make 15, and
 * spin_daily_wheel_v1 appends spun_now as the 16th. Among the fields about the last spin, only
 * last_slot_index has a question mark; the coins, experience and multiplier are declared as plain
 * numbers even for the status case, which comes before the spin.
 */
const spin = `user_id uuid, spin_date_utc day, can_spin boolean, already_spun_today boolean, last_slot_index number?, last_base_coins number, last_base_xp number, last_multiplier number, last_awarded_coins number, last_awarded_xp number, streak_day number, ${balances}`
/**
 * Shared by the four cases that read, advance, complete and reset the lesson. They run in that
 * order, so one list has to fit a lesson in progress, a completed one and one that was just reset.
 * That is why completed_at and skipped_at have a question mark while updated_at has none. The
 * grant for completing the lesson returns other fields and does not use this list.
 */
const lesson =
  'user_id uuid, current_step_id text, step_index number, total_steps number, total_elapsed_ms number, completed_at time?, skipped_at time?, reward_granted boolean, has_seen boolean, updated_at time'
/**
 * Shared by both versions of grant_match_reward, so the second version may take one more argument,
 * p_table_tier, but must return the same fields as the first. The balances are written out because
 * gems_balance is not among them; inserting the shared balances here would demand a field that
 * this list does not have.
 */
const reward =
  'user_id uuid, match_id text, reason_code text, already_granted boolean, granted_now boolean, coins_awarded number, xp_awarded number, trophies_delta number, coins_balance number, xp_total number, trophies_balance number, awarded_at time?'
/**
 * The first seven cases follow one room, ROOM01, through its life: open, claim, start, phase,
 * abandoned seat, end and close. Keep that order, because the later calls refer to the room and
 * seats that the earlier ones set up. Bob leaves seat P2 before the end, so the result names only
 * P1 in stayed. Besides "$ann" there is "$bob", and both also occur inside the list p_seats, so
 * replacing them only at the top level of the arguments is not enough. The tournament cases name
 * an event or match that need not exist; their results have a reason next to ok.
 */
export const forServers: ProcedureCase[] = [
  ['server_room_open_v1', 'object', 'ok boolean', { p_room_id: 'ROOM01', p_host_user_id: '$ann' }],
  ['server_room_claim_v1', 'object', 'ok boolean, reason text', { p_room_id: 'ROOM01' }],
  [
    'server_match_start_v1',
    'object',
    'ok boolean',
    {
      p_room_id: 'ROOM01',
      p_seats: [
        { seat_id: 'P1', user_id: '$ann', is_bot: false },
        { seat_id: 'P2', user_id: '$bob', is_bot: false },
      ],
    },
  ],
  ['server_match_phase_v1', 'object', 'ok boolean', { p_room_id: 'ROOM01', p_penalty_active: true }],
  [
    'server_seat_abandoned_v1',
    'object',
    'ok boolean, deducted_coins number, already_applied boolean',
    { p_room_id: 'ROOM01', p_user_id: '$bob' },
  ],
  [
    'server_match_end_v1',
    'object',
    'ok boolean',
    {
      p_room_id: 'ROOM01',
      p_result: { abandoned: false, hands_played: 9, winner_team: 'A', lifelines_a: 3, lifelines_b: 0, stayed: ['P1'] },
    },
  ],
  ['server_room_close_v1', 'object', 'ok boolean', { p_room_id: 'ROOM01' }],
  ['server_tournament_seed_v1', 'object', 'ok boolean, reason text', { p_event_slug: 'no-such-event' }],
  [
    'server_tournament_result_v1',
    'object',
    'ok boolean, reason text',
    { p_match_id: 'none', p_winner_pair: 'p1', p_score: null, p_status: 'completed' },
  ],
  ['server_tournament_settle_v1', 'object', 'ok boolean, reason text', { p_event_slug: 'no-such-event' }],
  ['server_tournament_close_v1', 'object', 'ok boolean, reason text', { p_event_slug: 'no-such-event' }],
  ['server_find_account_v1', 'object', 'user_id uuid, photos list', { p_contact: 'ann@example.com' }],
  ['server_delete_account_v1', 'value', 'boolean', { p_user_id: '00000000-0000-4000-8000-000000000000' }],
  ['server_add_tester_v1', 'object', 'ok boolean, reason text', { p_email: 'nobody@example.com' }],
]

/**
 * Some cases build on their neighbours. The closing of a kestani29 match takes "$match29" and
 * directly follows the opening, whose result is a single uuid. The statistics are recorded for
 * qp-1-abcdefgh, the match that the first reward case names, while the second reward case has a
 * match id of its own. "$match29" and "$invite" are further placeholders besides the user ids. For
 * a "value" result, the third element is just a type without a field name, and for "nothing" it is
 * empty. A case without arguments leaves out the fourth element; a null argument, in contrast, is
 * passed explicitly.
 */
export const forPlayers: ProcedureCase[] = [
  ['init_signed_in_wallet_v1', 'row', `user_id uuid, ${balances}, grant_applied_now boolean`],
  ['get_onboarding_status_v1', 'row', lesson],
  ['update_onboarding_step_v1', 'row', lesson, { p_step_id: 'first_bid', p_step_index: 2, p_elapsed_ms_delta: 900 }],
  ['complete_onboarding_v1', 'row', lesson, { p_skipped: false }],
  ['reset_onboarding_state_v1', 'row', lesson],
  ['grant_onboarding_completion_v1', 'row', 'reason text, coins_balance_after number, xp_total_after number'],
  ['get_daily_claim_status_v1', 'row', claim],
  ['claim_daily_bonus_v1', 'row', `${claim}, claimed_now boolean`],
  ['get_daily_spin_status_v1', 'row', spin],
  ['spin_daily_wheel_v1', 'row', `${spin}, spun_now boolean`],
  [
    'grant_match_reward_v1',
    'row',
    reward,
    {
      p_match_id: 'qp-1-abcdefgh',
      p_mode: 'quickplay',
      p_outcome: 'win',
      p_match_type: 'COMPLETED',
      p_hands_played: 1.5,
    },
  ],
  [
    'grant_match_reward_v2',
    'row',
    reward,
    {
      p_match_id: 'qp-2-abcdefgh',
      p_mode: 'quickplay',
      p_outcome: 'win',
      p_match_type: 'COMPLETED',
      p_hands_played: 1.5,
      p_table_tier: 'classic_felt',
    },
  ],
  [
    'record_player_stats_v1',
    'row',
    'match_id text, already_recorded boolean, games_played number, games_won number, games_lost number',
    {
      p_match_id: 'qp-1-abcdefgh',
      p_outcome: 'win',
      p_hands_played: 1,
      p_card_points_for: 0,
      p_card_points_against: 0,
    },
  ],
  [
    'get_public_profile_v1',
    'object',
    'auth_user_id uuid, display_name text, avatar_url text?, updated_at time, profile_level number, xp_total number, games_played number, games_won number, games_lost number, coins_balance number',
    { p_target_user_id: '$ann' },
  ],
  [
    'kestani29_open_match_v1',
    'value',
    'uuid',
    { p_mode: 'quick_match', p_seed: 304, p_client_version: null, p_client_build: null },
  ],
  [
    'kestani29_close_match_v1',
    'nothing',
    '',
    { p_match_id: '$match29', p_winner_team: 'A', p_hands_played: 9, p_match_points_a: 6, p_match_points_b: 2 },
  ],
  ['kestani29_count_hands_v1', 'nothing', '', { p_hands: 12 }],
  [
    'get_seat_head_to_head_v1',
    'rows',
    'my_wins number, opponent_wins number, total number',
    { p_room_id: 'ROOM01', p_seat_id: 'P2' },
  ],
  ['get_spectator_count_v1', 'value', 'number', { p_room_id: 'ROOM01' }],
  [
    'apply_private_table_abandon_penalty_v1',
    'row',
    'configured_penalty_coins number, deducted_coins number, already_applied boolean',
    { p_room_id: 'ROOM01', p_match_id: 'ROOM01' },
  ],
  ['get_my_leaving_cost_v1', 'row', 'coins number', { p_room_id: 'ROOM01' }],
  [
    'get_my_unclaimed_matches_v1',
    'rows',
    'match_id text, seat_id text, hands_played number, lifelines_a number, lifelines_b number, finished_at time',
  ],
  [
    'send_invite_message_v1',
    'object',
    'ok boolean',
    { p_to_user_id: '$ann', p_event: 'invite', p_payload: { inviteId: '1', roomId: 'ROOM02' } },
  ],
  ['get_open_invites_v1', 'rows', 'invite object, seconds_left number'],
  ['is_internal_tester_v1', 'value', 'boolean'],
  ['is_closed_tester_v1', 'value', 'boolean'],
  ['get_referral_stats_v1', 'row', 'referral_code text, total_invited number, total_coins_earned number'],
  ['find_player_by_invite_v1', 'rows', 'auth_user_id uuid, display_name text, avatar_url text?', { p_code: '$invite' }],
  ['find_players_by_name_v1', 'rows', 'auth_user_id uuid, display_name text, avatar_url text?', { p_text: 'bo' }],
  ['get_my_card_backs', 'row', 'owned_ids list, equipped_id text?'],
  ['get_my_decks_v1', 'row', 'owned_ids list'],
  ['get_my_progress_claims_v1', 'row', 'claims list'],
  ['get_my_profile_v1', 'object', 'display_name text, avatar_url text?'],
  ['get_my_career_v1', 'rows', 'game text, matches_played number, matches_won number, hands_played number'],
  ['claim_progress_xp_v1', 'row', 'xp_awarded number, xp_total number', { p_claim: 'season/s1/free/1' }],
  [
    'unlock_deck_v1',
    'row',
    'ok boolean, reason text, coins_balance_after number',
    { p_deck_id: 'emerald_gold', p_expected_price: 0 },
  ],
  [
    'get_ad_serve_config_v1',
    'object',
    'kill_switch_global boolean, kill_switch_per_placement object, holdout_percent number, operator_notes text?, updated_at time, in_holdout boolean',
  ],
  [
    'tournament_enter_v1',
    'row',
    'reason_code text, event_slug text, phase_key text, entry_id text?, entry_coins_paid number, coins_balance number, entered_at time?',
    {
      p_event_slug: 'poson-heritage',
      p_phase_key: 'open',
      p_entry_coins: 2500,
      p_partner_user_id: null,
      p_idempotency_key: null,
    },
  ],
  [
    'get_my_cups_v1',
    'rows',
    'event_slug text, is_refunded boolean, is_seeded boolean, phase_key text?, round_index number?, match_index number?, pairs number?, match_status text?, has_won boolean?, place number?, partner_name text?, prize_coins number?',
  ],
  [
    'register_notification_token_v1',
    'row',
    'id number, created boolean',
    { p_platform: 'fcm-web', p_token: 'https://push.example/1', p_device_label: 'web' },
  ],
  ['revoke_notification_token_v1', 'nothing', '', { p_token: 'none' }],
]

/**
 * The two guest device cases have the same p_device_id, and the abandoned match is logged before
 * the cooldown is read, so the order decides what the second call can find. Unlike the lookup by
 * "$invite" among the player cases, apply_referral_v1 gets a literal code. The unlocking and the
 * equipping name different card backs, so the second case does not ask for the back of the first.
 * For nested results such as season, the list gives only the type "object"; a change inside the
 * season does not show up in these fields.
 */
export const forEveryone: ProcedureCase[] = [
  ['guest_ads_on_v1', 'value', 'boolean'],
  [
    'kestani29_leaderboard_top_v1',
    'rows',
    'rank number, user_id uuid, display_name text, total_wins number, total_matches number',
    { p_limit: 10 },
  ],
  [
    'log_guest_device_abandon_v1',
    'nothing',
    '',
    { p_device_id: 'dddddddddddddddddddd', p_room_id: 'ROOM01', p_match_id: 'ROOM01', p_ua_hash: null },
  ],
  [
    'check_guest_device_cooldown_v1',
    'row',
    'blocked boolean, cooldown_label text?, unlock_at time?',
    { p_device_id: 'dddddddddddddddddddd' },
  ],
  [
    'apply_referral_v1',
    'row',
    'status text, invitee_coins_delta number, invitee_coins_balance_after number',
    { p_code: 'ABCDEFGH' },
  ],
  [
    'unlock_card_back_v1',
    'row',
    'ok boolean, reason text, coins_balance_after number',
    { p_back_id: 'back_royal', p_expected_price: 2000, p_idempotency_key: 'cardback:back_royal:1:0a1b2c3d' },
  ],
  ['equip_card_back_v1', 'row', 'ok boolean, reason text', { p_back_id: 'back_emerald' }],
  [
    'record_ad_funnel_event_v1',
    'nothing',
    '',
    {
      p_placement_id: 'store',
      p_event_kind: 'impression',
      p_platform: 'web',
      p_transaction_id: null,
      p_coins_credited: null,
      p_metadata: { adapter_status: 'none' },
    },
  ],
  ['get_active_ranked_season_v1', 'object', 'ok boolean, season object'],
  [
    'get_ranked_leaderboard_v1',
    'rows',
    'user_id uuid, display_name text, avatar_url text?, rating number, rating_peak number, games_played number, games_won number, rank number',
    { p_limit: 100 },
  ],
  ['get_cup_names_v1', 'rows', 'auth_user_id uuid, display_name text', { p_event_slug: 'fathers-day' }],
]

/**
 * The club cases form a sequence: create a club, read it, try to join, then leave. Moving the
 * creation to the end would change what the reading and leaving cases meet. The case of
 * join_club_v1 passes a user id as the club id: it has the form of a uuid but does not come from
 * create_club_v1. Its list accordingly has an error text next to ok, where the creation has
 * club_id and slug.
 */
export const forAnonymousToo: ProcedureCase[] = [
  ['get_my_rank_v1', 'object', 'ok boolean, rank object'],
  [
    'create_club_v1',
    'object',
    'ok boolean, club_id uuid, slug text',
    { p_name: 'Galle Fort', p_motto: '', p_emblem_seed: 'emerald-brass', p_language_code: 'en', p_join_policy: 'open' },
  ],
  ['get_my_club_v1', 'object', 'ok boolean, club object'],
  ['join_club_v1', 'object', 'ok boolean, error text', { p_club_id: '$ann' }],
  ['leave_club_v1', 'object', 'ok boolean'],
]

/**
 * The two grant cases look alike but differ: only the first returns target_coins, gems_balance and
 * xp_total, and only the second returns granted_at and audit_label. The field list of
 * set_ad_serve_config_authd_v1 equals that of get_ad_serve_config_v1 among the player cases, so
 * change both together. The values it writes match those that empty() in testDatabase.ts restores,
 * except for the store key. In the long list of founder_kpi_summary_v1, only top_pack_product_id
 * and top_crash_signature have a question mark; rates and percentages are declared as plain
 * numbers. The windows are given in hours for the ad funnel, but in days for the two summaries
 * after it.
 */
export const forTesters: ProcedureCase[] = [
  [
    'ensure_internal_tester_wallet_v1',
    'row',
    'user_id uuid, is_tester boolean, coins_balance number, gems_balance number, xp_total number, target_coins number, grant_applied boolean, coins_granted number, balance_before number, balance_after number',
  ],
  [
    'claim_closed_test_grant_v1',
    'row',
    'user_id uuid, is_tester boolean, grant_applied boolean, coins_granted number, coins_balance number, balance_before number, balance_after number, granted_at time, audit_label text',
  ],
  [
    'set_ad_serve_config_authd_v1',
    'object',
    'kill_switch_global boolean, kill_switch_per_placement object, holdout_percent number, operator_notes text?, updated_at time, in_holdout boolean',
    {
      p_kill_switch_global: false,
      p_kill_switch_per_placement: { store: false },
      p_holdout_percent: 0,
      p_operator_notes: null,
      p_change_reason: 'test',
    },
  ],
  [
    'get_ad_funnel_summary_authd_v1',
    'rows',
    'placement_id text, event_kind text, platform text, events number, coins_granted number',
    { p_window_hours: 24 },
  ],
  [
    'founder_kpi_summary_v1',
    'object',
    'window_days number, window_start time, window_end time, generated_at time, dau_count number, new_signups number, signups_who_became_active number, matches_completed number, matches_per_dau number, iap_attempts_ledger number, iap_successes number, iap_attempt_rate_pct number, ad_grants number, private_tables_created number, signin_conversion_pct number, d1_retention_cohort_size number, d1_retention_retained number, d1_retention_pct number, aggregator_version text, d1_retention_low_confidence boolean, iap_grants number, paying_users number, top_pack_count number, revenue_usd_cents_total number, revenue_usd_cents_top_pack number, revenue_unknown_sku_receipts number, arpdau_usd_cents number, top_pack_product_id text?, revenue_by_product object, revenue_known_coverage_pct number, rewarded_coins_credited number, ads_per_dau number, coin_source_total number, coin_sink_total number, quality_telemetry_active boolean, quality_events_count number, quality_devices_count number, cold_start_p95_ms number, top_crash_signature text?, top_crash_count number, crash_free_users_pct number, network_error_rate_pct number',
    { p_window_days: 7 },
  ],
  [
    'closed_testing_cohort_v1',
    'object',
    'window_days number, window_start time, window_end time, generated_at time, min_cohort number, cohort_size number, active_today_count number, at_risk_count number, verdict text, roster list, day_grid list',
    { p_window_days: 14 },
  ],
  [
    'notification_delivery_funnel_v1',
    'rows',
    'window_label text, enqueued number, sent number, failed number, opened number, open_rate number',
  ],
]
