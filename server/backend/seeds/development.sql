-- Example players, clubs and matches for a development backend. Never run this on a backend with real players.
-- The players have no passwords: request a reset link to sign in as one of them. Running it again changes nothing.

do $$
declare
  v_names text[] := array['Nimali', 'Ruwan', 'Ishara', 'Kavindu', 'Dilani', 'Suresh', 'Tharushi', 'Nuwan',
    'Priya', 'Janaka', 'Meena', 'Asanka', 'Hiruni', 'Farhan', 'Selvi', 'Chamara'];
  v_clubs text[] := array['Galle Fort', 'Kandy Lake', 'Ella Ridge', 'Jaffna Palms', 'Colombo Lights', 'Negombo Sails',
    'Sigiriya Rock', 'Trinco Bay', 'Mirissa Waves', 'Matara Stars', 'Nuwara Mist', 'Badulla Falls', 'Bentota River'];
  v_users uuid[] := '{}';
  v_user uuid;
  v_now timestamptz := public.app_now();
  v_match text;
  v_won boolean;
  v_view text;
  v_ad private.ad_placements;
  v_open public.tournament_events;
begin
  if exists (select from auth.users where email = 'nimali@example.com') then
    return;
  end if;

  for i in 1 .. 16 loop
    v_user := gen_random_uuid();
    v_users := v_users || v_user;
    insert into auth.users (id, email, raw_user_meta_data, raw_app_meta_data, created_at)
    values (v_user, lower(v_names[i]) || '@example.com', jsonb_build_object('chosen_name', v_names[i]),
      '{"provider": "email", "providers": ["email"]}', v_now - i * interval '1 day');
    -- The following procedures run as this player.
    perform set_config('request.jwt.claims', jsonb_build_object('sub', v_user, 'role', 'authenticated')::text, true);
    perform public.init_signed_in_wallet_v1();

    for n in 1 .. 1 + i % 5 loop
      v_match := gen_random_uuid();
      v_won := (i + n) % 3 <> 0;
      perform public.grant_match_reward_v1(
        v_match, 'quickplay', case when v_won then 'win' else 'loss' end, 'completed', 6 + n);
      perform public.record_player_stats_v1(v_match);
    end loop;

    if i <= 10 then
      for n in 1 .. (array[6, 4, 3, 3, 2, 2, 2, 1, 1, 1])[i] loop
        v_match := public.kestani29_open_match_v1('quick_match', 1000 * i + n);
        v_won := (i * n) % 3 <> 0;
        -- The first player left the newest match open.
        if not (i = 1 and n = 6) then
          perform public.kestani29_close_match_v1(v_match, case when v_won then 'A' else 'B' end, 8 + n,
            case when v_won then 6 else n % 6 end, case when v_won then n % 6 else 6 end);
        end if;
        update public.kestani29_matches set
          created_at = v_now - (10 - n) * interval '3 hours',
          finished_at = finished_at - (10 - n) * interval '3 hours' + interval '11 minutes'
        where id = v_match::uuid;
      end loop;
    end if;

    if i <= 13 then
      perform public.create_club_v1(v_clubs[i],
        case when i <> 4 then 'Cards on the table at ' || v_clubs[i] end, lower(v_names[i]),
        (array['en', 'si', 'ta'])[1 + i % 3], case when i % 4 = 0 then 'invite_only' else 'open' end);
    else
      perform public.join_club_v1((select id from public.clubs where slug = 'galle-fort'));
    end if;

    if i between 2 and 10 then
      insert into public.closed_testers (user_id, added_at, note) values (v_user, v_now - interval '5 days', 'seed');
      insert into public.user_activity (user_id, day, last_at)
      select v_user, private.utc_day(v_now) - back, v_now - back * interval '1 day'
      from generate_series(1, 4) back where (i + back) % 3 <> 0;
      -- Some testers have not been active today.
      delete from public.user_activity where user_id = v_user and day = private.utc_day(v_now) and i % 4 = 0;
    end if;

    -- Players who watched the whole advertisement get their reward.
    for v_ad in select * from private.ad_placements where placement_id in ('post_match_coin_boost', 'store') loop
      insert into public.ad_funnel_events (user_id, placement_id, event_kind, platform, coins_credited, created_at)
      select v_user, v_ad.placement_id, kind, 'android', case kind when 'reward_granted' then v_ad.coins else 0 end,
        v_now - i * interval '1 hour'
      from unnest(array['impression', 'tap', 'ad_started', 'reward_granted']) with ordinality as k (kind, place)
      where place <= 1 + i % 4;
      if i % 4 = 3 then
        v_view := 'seed:' || v_ad.placement_id || ':' || i;
        perform private.move_money(v_user, 'coins', v_ad.coins, 'REWARDED_AD_GRANT', v_view);
        insert into public.ad_reward_grants (transaction_id, user_id, placement_id, coins, result, created_at)
        values (v_view, v_user, v_ad.placement_id, v_ad.coins, '{}', v_now - i * interval '1 hour');
      end if;
    end loop;

    insert into public.notification_outbox (user_id, title, body, deep_link, status, created_at, sent_at, opened_at)
    select v_user, 'Your daily bonus is ready', 'Come back and keep your streak.', '/lobby',
      case when i % 5 = 0 then 'failed' else 'sent' end, at,
      case when i % 5 <> 0 then at end, case when i % 3 = 0 and i % 5 <> 0 then at + interval '20 minutes' end
    from (select v_now - (i * 9) * interval '1 hour' as at) as sending;
  end loop;
  perform set_config('request.jwt.claims', '', true);

  insert into public.internal_testers (user_id, note) values (v_users[1], 'seed');
  insert into public.client_quality_events (session_id, event_kind, latency_ms, app_version, platform, url_path)
  values ('seed', 'cold_start', 1240, '0.1.0', 'web', '/lobby');

  -- A cup of eight pairs, which is only created if the clock is set to a time after its open round.
  select * into v_open from public.tournament_events where event_slug = 'grand-opening' and phase_key = 'open';
  if v_now > v_open.ends_at then
    foreach v_user in array v_users loop
      perform private.move_money(v_user, 'coins', -2500, 'TOURNAMENT_ENTRY_COINS', 'grand-opening:open', 'play');
      insert into public.tournament_entries (event_slug, phase_key, user_id, coins_paid, entered_at)
      values ('grand-opening', 'open', v_user, 2500, v_open.starts_at + interval '1 hour');
    end loop;
    perform public.server_tournament_seed_v1('grand-opening');
  end if;
end
$$;
