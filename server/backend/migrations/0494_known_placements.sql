-- As before, but only of placements that there are: the operators' table shows them all, and visitors could write in it.
create or replace function public.record_ad_funnel_event_v1(
  p_placement_id text, p_event_kind text, p_platform text, p_transaction_id text default null,
  p_coins_credited integer default null, p_metadata jsonb default '{}'
) returns void
language sql security definer set search_path = public, pg_temp as $$
  -- What was paid is the server's to say, so the device's figure is not kept.
  insert into ad_funnel_events (user_id, placement_id, event_kind, platform, transaction_id, metadata)
  select private.signed_in_user(), p_placement_id, p_event_kind, p_platform, left(p_transaction_id, 100),
    case when length(p_metadata::text) <= 2000 then p_metadata else '{}' end
  where p_event_kind in ('impression', 'tap', 'ad_started', 'dismissed', 'failed')
    and p_platform in ('android', 'web')
    and p_placement_id in (select placement_id from private.ad_placements)
$$;
