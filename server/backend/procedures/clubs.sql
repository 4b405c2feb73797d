create function private.club_refusal(p_error text) returns jsonb
language sql immutable as $$ select jsonb_build_object('ok', false, 'error', p_error) $$;

-- The language must be a language code, because pages show it as a badge next to the name of the club. The maximum
-- lengths apply to the typed texts, like in the form, because some letters become longer when they are stored.
create function public.create_club_v1(p_name text, p_motto text default null, p_emblem_seed text default null,
  p_language_code text default null, p_join_policy text default 'open')
  returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_name text := private.visible_text(p_name);
  v_motto text := nullif(private.visible_text(p_motto), '');
  v_language text := case when p_language_code ~ '^[a-z]{2}(-[A-Z]{2})?$' then p_language_code else 'en' end;
  v_base text;
  v_slug text;
  v_number integer := 1;
  v_club uuid;
begin
  -- Simultaneous requests of the same player wait for each other here.
  perform from profiles where auth_user_id = v_user for update;
  if v_user is null then
    return private.club_refusal('unauthenticated');
  elsif exists (select from club_memberships where auth_user_id = v_user) then
    return private.club_refusal('already_in_a_club');
  elsif v_name is null or length(v_name) < 3 or length(trim(p_name)) > 32 then
    return private.club_refusal('invalid_name');
  elsif length(trim(p_motto)) > 120 then
    return private.club_refusal('invalid_motto');
  elsif p_join_policy is null or p_join_policy not in ('open', 'invite_only') then
    return private.club_refusal('invalid_join_policy');
  end if;
  v_base := coalesce(nullif(trim(both '-' from regexp_replace(lower(v_name), '[^a-z0-9]+', '-', 'g')), ''), 'club');
  v_slug := v_base;
  loop
    insert into clubs (slug, name, motto, emblem_seed, language_code, join_policy, owner_auth_user_id)
    values (v_slug, v_name, v_motto, coalesce(nullif(left(trim(p_emblem_seed), 100), ''), v_slug),
      v_language, p_join_policy, v_user)
    on conflict (slug) do nothing
    returning id into v_club;
    exit when v_club is not null;
    v_number := v_number + 1;
    v_slug := v_base || '-' || v_number;
  end loop;
  insert into club_memberships (club_id, auth_user_id, role) values (v_club, v_user, 'owner');
  return jsonb_build_object('ok', true, 'club_id', v_club, 'slug', v_slug);
end
$$;
grant execute on function public.create_club_v1 to anon, authenticated;

create function public.get_my_club_v1() returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
begin
  if v_user is null then
    return private.club_refusal('unauthenticated');
  end if;
  return jsonb_build_object('ok', true, 'club', (
    select to_jsonb(c) || jsonb_build_object('my_role', m.role)
    from club_memberships m join clubs c on c.id = m.club_id where m.auth_user_id = v_user));
end
$$;
grant execute on function public.get_my_club_v1 to anon, authenticated;

create function public.join_club_v1(p_club_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
  v_club clubs;
begin
  perform from profiles where auth_user_id = v_user for update;
  if v_user is null then
    return private.club_refusal('unauthenticated');
  elsif exists (select from club_memberships where auth_user_id = v_user) then
    return private.club_refusal('already_in_a_club');
  end if;
  select * into v_club from clubs where id = p_club_id for update;
  if not found then
    return private.club_refusal('club_not_found');
  elsif v_club.join_policy = 'invite_only' then
    return private.club_refusal('invite_only_join');
  elsif v_club.member_count >= v_club.max_members then
    return private.club_refusal('club_full');
  end if;
  insert into club_memberships (club_id, auth_user_id) values (p_club_id, v_user);
  return jsonb_build_object('ok', true);
end
$$;
grant execute on function public.join_club_v1 to anon, authenticated;

-- If the owner leaves, the member who joined first becomes the owner. With an id, players leave only this club, because
-- they may have joined another one since the page was loaded.
create function public.leave_club_v1(p_club_id uuid default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := private.signed_in_user();
begin
  if v_user is null then
    return private.club_refusal('unauthenticated');
  end if;
  perform from profiles where auth_user_id = v_user for update;
  -- The club is locked as well, so that nobody can join while its last member leaves.
  perform from clubs where id = (select club_id from club_memberships where auth_user_id = v_user) for update;
  delete from club_memberships where auth_user_id = v_user and club_id = coalesce(p_club_id, club_id);
  if not found then
    return private.club_refusal('not_in_a_club');
  end if;
  return jsonb_build_object('ok', true);
end
$$;
grant execute on function public.leave_club_v1 to anon, authenticated;

create function private.follow_memberships() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_club uuid := case tg_op when 'INSERT' then new.club_id else old.club_id end;
  v_heir uuid;
begin
  if tg_op = 'DELETE' and old.role = 'owner' then
    select auth_user_id into v_heir from club_memberships where club_id = v_club order by joined_at, id limit 1;
    if v_heir is null then
      delete from clubs where id = v_club;
      return null;
    end if;
    update club_memberships set role = 'owner' where auth_user_id = v_heir;
    update clubs set owner_auth_user_id = v_heir where id = v_club;
  end if;
  update clubs set
    member_count = (select count(*) from club_memberships where club_id = v_club),
    updated_at = app_now()
  where id = v_club;
  return null;
end
$$;

create trigger follow_memberships after insert or delete on public.club_memberships
  for each row execute function private.follow_memberships();

grant select on public.clubs to anon, authenticated;
create policy "everyone sees clubs" on public.clubs for select using (true);

grant select on public.club_memberships to anon, authenticated;
create policy "everyone sees members" on public.club_memberships for select using (true);
