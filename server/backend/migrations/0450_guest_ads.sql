-- A guest has no serving configuration, and sees full-screen ads all the same: the emergency stop is for them, too.
create function public.guest_ads_on_v1() returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select not kill_switch_global from ad_serve_config
$$;
revoke all on function public.guest_ads_on_v1() from public;
grant execute on function public.guest_ads_on_v1() to anon, authenticated;
