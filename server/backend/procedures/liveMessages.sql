-- Everybody who may join a private channel can read it. Players can therefore only join their own channel for
-- invitations.
create policy "players hear who is there, and what is meant for them" on realtime.messages for select to authenticated
  using (realtime.topic() in ('velmora-presence-v1', 'v304-inv-' || (select auth.uid())));
create policy "players say that they are there" on realtime.messages for insert to authenticated
  with check (extension = 'presence' and realtime.topic() = 'velmora-presence-v1');

-- The time in which an invitation can be accepted. A test compares it with the one in the pages.
create function private.invite_lifetime() returns interval
language sql immutable as $$ select interval '60 seconds' $$;

-- Sends an invitation, or the answer to an invitation. The message contains the user id of the real sender.
create function public.send_invite_message_v1(p_to_user_id uuid, p_event text, p_payload jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  if p_to_user_id is null or p_event is null or p_event not in ('invite', 'invite_response')
    or coalesce(jsonb_typeof(p_payload), '') <> 'object' or octet_length(p_payload::text) > 4096
  then
    raise exception 'This message cannot be sent.' using errcode = '22023';
  end if;
  perform from profiles where auth_user_id = v_user for no key update;
  -- Everybody deletes the old messages of all players. Simultaneous requests would wait for each other, even for ever.
  delete from private.invite_messages where ctid = any (array(
    select ctid from private.invite_messages where sent_at <= app_now() - interval '2 minutes' for update skip locked));
  if 10 <= (
    select count(*) from private.invite_messages where user_id = v_user and sent_at > app_now() - interval '1 minute')
  then
    return jsonb_build_object('ok', false, 'reason', 'rate_limited');
  end if;
  insert into private.invite_messages (user_id, sent_at, to_user_id, event, payload)
  values (v_user, app_now(), (select id from auth.users where id = p_to_user_id), p_event, p_payload);
  perform realtime.send(
    p_payload || jsonb_build_object('sender_id', v_user), p_event, 'v304-inv-' || v_receiver, true)
  -- The answer to an invitation also goes to the player's own devices, which then hide the invitation.
  from unnest(case p_event when 'invite' then array[p_to_user_id] else array[p_to_user_id, v_user] end) v_receiver;
  return jsonb_build_object('ok', true);
end
$$;
grant execute on function public.send_invite_message_v1(uuid, text, jsonb) to anon, authenticated;

-- The invitations that the player can still accept. Pages call this when they were disconnected.
create function public.get_open_invites_v1() returns table (invite jsonb, seconds_left double precision)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_user();
begin
  return query
    select m.payload || jsonb_build_object('sender_id', m.user_id),
      extract(epoch from m.sent_at + private.invite_lifetime() - app_now())::double precision
    from private.invite_messages m
    where m.to_user_id = v_user and m.event = 'invite' and m.sent_at > app_now() - private.invite_lifetime()
      and not exists (select from rooms where id = m.payload ->> 'roomId' and status <> 'lobby')
      and not exists (
        select from private.invite_messages answer
        where answer.user_id = v_user and answer.event = 'invite_response'
          and answer.payload -> 'inviteId' = m.payload -> 'inviteId')
      -- A new invitation to the same table replaces the earlier one.
      and not exists (
        select from private.invite_messages newer
        where newer.user_id = m.user_id and newer.to_user_id = v_user and newer.event = 'invite'
          and newer.payload -> 'roomId' = m.payload -> 'roomId' and newer.sent_at > m.sent_at)
    order by m.sent_at;
end
$$;
grant execute on function public.get_open_invites_v1 to anon, authenticated;

-- Hides the invitations to a table that has closed or started.
create function private.withdraw_invites() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform realtime.send(
    jsonb_build_object('inviteId', payload -> 'inviteId', 'sender_id', user_id),
    'invite_withdrawn', 'v304-inv-' || to_user_id, true)
  from private.invite_messages
  where event = 'invite' and payload ->> 'roomId' = new.id and sent_at > app_now() - private.invite_lifetime();
  return null;
end
$$;

create trigger withdraw_invites after update of status on public.rooms
  for each row when (old.status = 'lobby' and new.status <> 'lobby') execute function private.withdraw_invites();
