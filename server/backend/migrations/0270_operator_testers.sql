-- Who may read the operators' figures is named by an e-mail address; and the figures leave out coins given for testing.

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

alter function public.founder_kpi_summary_v1(integer) set schema private;
create function public.founder_kpi_summary_v1(p_window_days integer default 7) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select figures || jsonb_build_object('coin_source_total', coins_in, 'coin_sink_total', coins_out)
  from private.founder_kpi_summary_v1(p_window_days) figures
    cross join lateral (
      select coalesce(sum(delta) filter (where delta > 0), 0) as coins_in,
        coalesce(-sum(delta) filter (where delta < 0), 0) as coins_out
      from wallet_ledger
      where currency = 'coins' and source <> 'test' and created_at >= (figures ->> 'window_start')::timestamptz
    ) coins
$$;
grant execute on function public.founder_kpi_summary_v1(integer) to anon, authenticated;
