-- Names that were chosen before letters had a limit of accents are held to it as well. The profile's own trigger does it.
update public.profiles set display_name = display_name where display_name <> private.visible_text(display_name);
update public.clubs set name = private.visible_text(name), motto = private.visible_text(motto)
where name <> private.visible_text(name) or motto <> private.visible_text(motto);
