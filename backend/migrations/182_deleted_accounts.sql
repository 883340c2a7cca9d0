-- A token outlives its deleted account by up to an hour. It opens no channel, and what it tries to add is
-- refused in a sentence, before a foreign key refuses it in the database's words.

create function private.is_deleted(p_user uuid) returns boolean
language sql stable set search_path = '' as $$
  select p_user is not null and not exists (select from auth.users where id = p_user)
$$;

create function private.need_account() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.is_deleted(auth.uid()) then
    raise exception 'Account not ready';
  end if;
  return null;
end $$;

do $$
declare
  v_table regclass;
begin
  for v_table in
    select distinct c.conrelid from pg_constraint c
    where c.confrelid = 'auth.users'::regclass and c.connamespace in ('public'::regnamespace, 'private'::regnamespace)
  loop
    execute format('create trigger need_account before insert on %s
      for each statement execute function private.need_account()', v_table);
  end loop;
end $$;

-- Who may join a private channel, and write to it. Kinds: "broadcast" and "presence".
create or replace function private.channel_allowed(p_topic text, p_kind text, p_write boolean) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  v_uid uuid := auth.uid();
  v_run text;
begin
  if private.is_deleted(v_uid) then
    return false;
  end if;
  if p_topic ~ '^quillmoor-(io|aon|aoncamp)-[a-z0-9]+-2$' then
    -- Menus count the players of a world before anybody signs in.
    return v_uid is not null or (p_kind = 'presence' and not p_write);
  end if;
  if v_uid is null then
    return false;
  end if;
  if p_topic ~ '^quillmoor-heroes-h[0-9]+$' or p_topic ~ '^quillmoor-match-[0-9a-f-]{36}$' then
    return true;
  end if;
  v_run := substring(p_topic from '^quillmoor-bossrush-([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})(?:-m)?$');
  return v_run is not null
    and exists (select from private.boss_members where run_id = v_run::uuid and user_id = v_uid);
end $$;

select private.open_calls();
