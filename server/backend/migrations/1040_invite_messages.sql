-- Counts the invitations of each player. Earlier versions of the local backend had no such table.
create table if not exists private.invite_messages (
  user_id uuid not null references auth.users on delete cascade,
  sent_at timestamptz not null
);
create index if not exists invite_messages_user_id_sent_at_idx on private.invite_messages (user_id, sent_at);
alter table private.invite_messages enable row level security;
