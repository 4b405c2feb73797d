-- The invitations and answers of the last minutes. Pages that were disconnected read the invitations that they have missed.
alter table private.invite_messages
  add column to_user_id uuid references auth.users on delete cascade,
  add column event text,
  add column payload jsonb;
create index invite_messages_to_user_id_idx on private.invite_messages (to_user_id);
create index invite_messages_sent_at_idx on private.invite_messages (sent_at);
