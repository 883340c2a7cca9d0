-- Children's accounts: nobody else gets a name of their kind, and a school can create all that it needs.

-- What a kid account's name looks like without its blanks and hyphens.
create function private.kid_name_form() returns text
language sql stable set search_path = '' as $$
  select '^(' || string_agg(id, '|') filter (where kind = 'kid_adjectives') || ')('
    || string_agg(id, '|') filter (where kind = 'kid_animals') || ')[1-9][0-9]{3}$'
  from private.catalog
$$;

-- Why a cleaned name is refused, or null.
create or replace function private.name_problem(p_name text) returns text
language plpgsql stable set search_path = '' as $$
declare
  v_letters text := regexp_replace(translate(lower(p_name), '013457@$!', 'oieastasi'), '[^a-z]', '', 'g');
begin
  if length(p_name) < 2 then
    return 'Name needs at least 2 characters.';
  elsif length(p_name) > 16 then
    return 'Name can be at most 16 characters.';
  elsif p_name ~ private.name_signs() then
    return 'Only letters, numbers, spaces, _ . and - are allowed.';
  elsif exists (select from private.catalog where kind = 'blocked' and position(id in v_letters) > 0) then
    return 'That name isn''t allowed in Quillmoor.';
  elsif exists (select from private.catalog where kind = 'reserved'
    and (id = v_letters or id = any (regexp_split_to_array(lower(p_name), '[ _.-]+')))) then
    return 'Names that look like staff or system accounts aren''t allowed.';
  -- Children see each other's names as they are, and sign in with them.
  elsif regexp_replace(p_name, '[ _.-]+', '', 'g') ~* private.kid_name_form() then
    return 'Names like this one are for children''s accounts.';
  end if;
  return null;
end $$;

-- Enough for three school classes behind one router within an hour, and for thirty schools at the same time.
create or replace function public.kid_signup_gate(p_address text) returns text
language plpgsql security definer set search_path = '' as $$
begin
  if not private.hit('kid:' || encode(sha256(convert_to(p_address, 'UTF8')), 'hex'), 100, 3600) then
    return 'rate_limited';
  elsif not private.hit('kid', 3000, 3600) then
    return 'busy';
  end if;
  return 'ok';
end $$;

select private.open_calls();
