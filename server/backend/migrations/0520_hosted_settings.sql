-- Hosted platforms let nobody but themselves set parameters of the database, so what a deployment has to say stands in a
-- table: public_storage_url is the address at which the platform serves files.
create table private.settings (name text primary key, value text not null);
alter table private.settings enable row level security;

-- Any site can have a folder of that name, and whoever sees the picture calls there. `app.photo_hosts` names the hosts
-- that are this backend's own, with blanks between them; where it is not set, public_storage_url pins the address, as a
-- row of private.settings or as the parameter `app.public_storage_url`.
-- The folder stands right below that of all photos: one inside a helper's folder is the helper's, who could put another
-- picture there once the first had been approved.
create or replace function private.is_own_photo(p_user uuid, p_url text) returns boolean language sql stable as $$
  select length(p_url) <= 2048
    and p_url ~ ('^https?://[^/?#@\s]+/((?!avatars/)[A-Za-z0-9_-]+/)*avatars/' || p_user || '/[A-Za-z0-9_.-]+(\?[^#\s]*)?$')
    and starts_with(p_url, coalesce(current_setting('app.public_storage_url', true), ''))
    and not exists (
      select from private.settings
      where name = 'public_storage_url' and not starts_with(p_url, rtrim(value, '/') || '/'))
    and (coalesce(current_setting('app.photo_hosts', true), '') = ''
      or lower(regexp_replace(p_url, '^https?://\[?([^/\]]+?)\]?(:[0-9]+)?/.*$', '\1'))
        = any (string_to_array(current_setting('app.photo_hosts', true), ' ')))
$$;

-- Hosted platforms refuse to change or delete rows where no condition stands.
create or replace function public.set_ad_serve_config_authd_v1(
  p_kill_switch_global boolean, p_kill_switch_per_placement jsonb, p_holdout_percent integer, p_operator_notes text,
  p_change_reason text)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.require_internal_tester();
  v_old ad_serve_config;
  v_new ad_serve_config;
begin
  if p_holdout_percent not between 0 and 100 then
    raise exception 'The holdout must lie between 0 and 100 percent.' using errcode = '22023';
  elsif jsonb_typeof(p_kill_switch_per_placement) <> 'object'
    or exists (select from jsonb_each(p_kill_switch_per_placement) where jsonb_typeof(value) <> 'boolean')
  then
    raise exception 'The switches of the placements must each be on or off.' using errcode = '22023';
  end if;
  select * into v_old from ad_serve_config for update;
  update ad_serve_config set
    kill_switch_global = coalesce(p_kill_switch_global, kill_switch_global),
    -- The console sends only the placements it shows; the others keep their switch.
    kill_switch_per_placement = kill_switch_per_placement || coalesce(p_kill_switch_per_placement, '{}'),
    holdout_percent = coalesce(p_holdout_percent, holdout_percent),
    operator_notes = p_operator_notes,
    updated_at = app_now()
  where id
  returning * into v_new;
  insert into ad_serve_config_audit (operator_id, change_reason, operator_notes, old_values, new_values)
  values (v_user, p_change_reason, p_operator_notes, to_jsonb(v_old) - 'id', to_jsonb(v_new) - 'id');
  return get_ad_serve_config_v1();
end
$$;
