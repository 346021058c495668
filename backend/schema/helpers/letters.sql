create schema if not exists internal;

/* Small letters without what languages put above, below or through Latin ones: "Łódź" is "lodz". `plainLetters` says the same to pages. */
create or replace function internal.plain_letters(words text) returns text language sql immutable as $$
  select normalize(translate(replace(replace(replace(replace(regexp_replace(lower(normalize(words, nfkd)), '[\u0300-\u036f]', '', 'g'),
    'æ', 'ae'), 'œ', 'oe'), 'ß', 'ss'), 'þ', 'th'), 'øłđðı', 'olddi'), nfc)
$$;

/* What a search looks at: small letters as they are written and, where that differs, as people type them who lack the keys. */
create or replace function internal.found_as(words text) returns text language sql immutable as $$
  select case when internal.plain_letters(words) = lower(words) then lower(words) else lower(words) || ' ' || internal.plain_letters(words) end
$$;
