-- Without characters that show nothing or turn the direction of the text after them. Joiners make Sinhala letters and
-- many emoji; after Latin letters they only make two names look the same.
-- Without control characters; blanks of every kind and new lines become plain blanks, so that a name made
-- of them is an empty one.
-- Only the beginning of an endless text is looked at: no name comes near it, and others would wait.
-- No letter carries more than four accents, as at the tables: a pile of them covers the lines above and below.
create or replace function private.visible_text(p_text text) returns text
language sql immutable as $$
  select trim(regexp_replace(
    regexp_replace(
      regexp_replace(
        regexp_replace(
          regexp_replace(left(p_text, 1000), '[\u0009-\u000D\u0020\u0085\u00A0\u1680\u2000-\u200A\u2028\u2029\u202F\u205F\u3000]+', ' ', 'g'),
          '[\u0001-\u001F\u007F-\u009F\u00AD\u034F\u061C\u115F\u1160\u17B4\u17B5\u180B-\u180F\u200B\u200E\u200F\u202A-\u202E\u2060-\u206F\u2800\u3164\uFE00-\uFE0E\uFEFF\uFFA0\uFFF0-\uFFFB\U000E0000-\U000E0FFF]',
          '', 'g'),
        '(^|[\u0001-\u024F])[\u200C\u200D\uFE0F]+', '\1', 'g'),
      '([\u0300-\u036F\u1AB0-\u1AFF\u1DC0-\u1DFF\u20D0-\u20FF]{4})[\u0300-\u036F\u1AB0-\u1AFF\u1DC0-\u1DFF\u20D0-\u20FF]+', '\1', 'g'),
    ' +', ' ', 'g'))
$$;
