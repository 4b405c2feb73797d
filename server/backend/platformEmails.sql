-- What hosted platforms store about each account that has to confirm its e-mail address.
alter table auth.users add column confirmation_sent_at timestamptz;
