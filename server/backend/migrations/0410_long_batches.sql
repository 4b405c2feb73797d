-- As before, a request takes 32 reports; but the 33rd ends it, so that nobody keeps the database busy with thousands.
drop trigger limit_quality_batch on public.client_quality_events;

create or replace function private.limit_quality_batch() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_reports integer := 0;
begin
  if tg_level = 'ROW' then
    v_reports := current_setting('app.reports_in_batch')::integer + 1;
    if v_reports > 32 then
      raise exception 'One request takes 32 reports.' using errcode = '23514';
    end if;
  end if;
  perform set_config('app.reports_in_batch', v_reports::text, true);
  return new;
end
$$;
create trigger begin_quality_batch before insert on public.client_quality_events
  for each statement execute function private.limit_quality_batch();
-- Comes before the triggers that look at the reports themselves.
create trigger a_quality_batch before insert on public.client_quality_events
  for each row execute function private.limit_quality_batch();
