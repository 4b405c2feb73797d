-- Live messages ------------------------------------------------------------------------------------------------------

-- Policies on this table decide who may join a private channel, and who may be shown as online there.
create table realtime.messages (
  id bigint generated always as identity primary key,
  topic text not null,
  extension text not null check (extension in ('broadcast', 'presence')),
  event text,
  payload jsonb,
  private boolean not null default true
);
alter table realtime.messages enable row level security;
grant usage on schema realtime to anon, authenticated, service_role;
grant select, insert on realtime.messages to anon, authenticated, service_role;

create function realtime.topic() returns text language sql stable as $$
  select nullif(current_setting('realtime.topic', true), '')
$$;

-- Sends an event to everybody on a channel.
create function realtime.send(payload jsonb, event text, topic text, private boolean default true) returns void
language sql as $$
  insert into realtime.messages (payload, event, topic, private, extension) values ($1, $2, $3, $4, 'broadcast');
  select pg_notify('live_messages', '');
$$;

-- Messages without an event are samples, which only exist while the rights on a channel are checked.
create function realtime.add_sample(p_topic text) returns void language sql security definer set search_path = '' as $$
  insert into realtime.messages (topic, extension) values (p_topic, 'broadcast')
$$;

create function realtime.delete_samples() returns void language sql security definer set search_path = '' as $$
  delete from realtime.messages where event is null
$$;

-- Returns whether the caller may read a private channel, and be shown as online there.
create function realtime.channel_rights(p_topic text) returns jsonb language plpgsql as $$
declare
  v_reads boolean;
  v_tracks boolean := true;
begin
  perform set_config('realtime.topic', p_topic, true), realtime.add_sample(p_topic);
  v_reads := exists (select from realtime.messages where topic = p_topic and event is null);
  begin
    insert into realtime.messages (topic, extension) values (p_topic, 'presence');
  exception when insufficient_privilege then
    v_tracks := false;
  end;
  perform realtime.delete_samples();
  return jsonb_build_object('reads', v_reads, 'tracks', v_tracks);
end
$$;

grant execute on function realtime.topic(), realtime.add_sample(text), realtime.delete_samples(),
  realtime.channel_rights(text) to anon, authenticated, service_role;
