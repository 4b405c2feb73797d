-- Everybody who may join a private channel can read it. Players can therefore only join their own channel for
-- invitations.
create policy "players hear who is there, and what is meant for them" on realtime.messages for select to authenticated
  using (realtime.topic() in ('velmora-presence-v1', 'v304-inv-' || (select auth.uid())));
create policy "players say that they are there" on realtime.messages for insert to authenticated
  with check (extension = 'presence' and realtime.topic() = 'velmora-presence-v1');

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
  delete from private.invite_messages where user_id = v_user and sent_at <= app_now() - interval '1 minute';
  if 10 <= (select count(*) from private.invite_messages where user_id = v_user) then
    return jsonb_build_object('ok', false, 'reason', 'rate_limited');
  end if;
  insert into private.invite_messages values (v_user, app_now());
  perform realtime.send(
    p_payload || jsonb_build_object('sender_id', v_user), p_event, 'v304-inv-' || v_receiver, true)
  -- The answer to an invitation also goes to the player's own devices, which then hide the invitation.
  from unnest(case p_event when 'invite' then array[p_to_user_id] else array[p_to_user_id, v_user] end) v_receiver;
  return jsonb_build_object('ok', true);
end
$$;
grant execute on function public.send_invite_message_v1(uuid, text, jsonb) to anon, authenticated;
