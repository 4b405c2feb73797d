-- Counts the photos of each player that had to be checked. The operator may pay for each check.
create table private.photo_submissions (
  user_id uuid not null references auth.users on delete cascade,
  file text not null,
  submitted_at timestamptz not null
);
create index on private.photo_submissions (user_id, submitted_at);
alter table private.photo_submissions enable row level security;
