-- What a few hundred players report in an hour. A house with more of them raises the setting reports_an_hour, or the
-- operators' figures lack what came after.
create or replace function private.limit_reports() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if octet_length(new.metadata::text) > 2048 then
    new.metadata := '{}';
  end if;
  if coalesce((select value::integer from private.settings where name = 'reports_an_hour'), 2000) <= (
    select reports from private.report_counts
    where table_name = tg_table_name and hour = date_trunc('hour', app_now()))
  then
    return null;
  end if;
  return new;
end
$$;
