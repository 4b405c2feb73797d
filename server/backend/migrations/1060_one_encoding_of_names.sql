-- Some letters have two encodings that look the same, for example in Bengali, Hindi and Sinhala. New names are stored in
-- the encoding that searches use. This migration converts the earlier names.
update public.profiles set display_name = normalize(display_name, NFC) where display_name is not nfc normalized;
update public.clubs
set name = normalize(name, NFC), motto = normalize(motto, NFC)
where name is not nfc normalized or motto is not nfc normalized;
