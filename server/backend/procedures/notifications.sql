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
  -- A device belongs to the player who signed in last.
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

-- Keeps the newest 20 devices, because devices are not removed when they are no longer used.
create function private.forget_old_devices() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  delete from notification_tokens where user_id = new.user_id and id not in (
    select id from notification_tokens where user_id = new.user_id order by id desc limit 20);
  return null;
end
$$;

create trigger forget_old_devices after insert on public.notification_tokens
  for each row execute function private.forget_old_devices();

create function public.notification_delivery_funnel_v1()
  returns table (window_label text, enqueued bigint, sent bigint, failed bigint, opened bigint, open_rate numeric)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform private.require_internal_tester();
  return query
    select w.label, count(o.id), count(*) filter (where o.status = 'sent'), count(*) filter (where o.status = 'failed'),
      count(o.opened_at), private.percent(count(o.opened_at), count(*) filter (where o.status = 'sent'))
    from (values ('24h', interval '24 hours'), ('7d', interval '7 days')) as w (label, span)
      left join notification_outbox o
        on o.created_at > app_now() - w.span and o.user_id not in (select private.testers())
    group by w.label, w.span order by w.span;
end
$$;
grant execute on function public.notification_delivery_funnel_v1 to anon, authenticated;
