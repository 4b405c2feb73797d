-- What the player has claimed of the missions of the last days and of the season, on whichever device: the others must
-- not offer it again.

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

revoke all on function public.get_my_progress_claims_v1() from public;
grant execute on function public.get_my_progress_claims_v1() to anon, authenticated;
