-- A streak depends on the hours since the last claim, not on the UTC date. Earlier claims count as made at the end of
-- their day, so that nobody loses a streak.
alter table public.daily_claims add column claimed_at timestamptz not null default public.app_now();
alter table public.daily_spins add column spun_at timestamptz not null default public.app_now();
update public.daily_claims
set claimed_at = least(public.app_now(), (claim_date + 1)::timestamp at time zone 'UTC');
update public.daily_spins
set spun_at = least(public.app_now(), (spin_date + 1)::timestamp at time zone 'UTC');
